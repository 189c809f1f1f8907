using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests the laundry, the college and the repair shop on the server.</summary>
public sealed class WorkshopOperationsTests : OperationsTest
{
    const string UnappraisedItemId = "tin_robot", ChairId = "wing_armchair";

    /// <summary>Returns whether the item is in the storage. Throws an exception if it is there more than once.</summary>
    bool IsInStorage(RuntimeItemData item) => Player.Inventory.itemsData.SingleOrDefault(owned => owned.playerItemId == item.playerItemId) is not null;

    /// <summary>The building of each workshop, the state of the items that it accepts, and its operations.</summary>
    public static TheoryData<string, ItemState, EndpointType, EndpointType, EndpointType, EndpointType> Workshops => new()
    {
        { "cleaning_path", ItemState.DIRTY, PostAddItemCleaning, PostHurryUpCleaning, PostCollectCleaning, PostBuySlotCleaning },
        { "college_path", ItemState.NORMAL, PostItemToCollege, PostCollegeHurryUpItem, PostCollegeCollectItem, PostBuySlotCollege },
        { "repairshop_path", ItemState.BROKEN, PostItemToRepairShop, PostRepairHurryUpItem, PostRepairResult, PostBuySlotRepairShop },
    };

    [Theory]
    [MemberData(nameof(Workshops))]
    public void Workshop_takes_the_item_from_the_inventory_and_charges_each_step_once(string buildingConfigId,
        ItemState state, EndpointType add, EndpointType hurry, EndpointType finish, EndpointType buySlot)
    {
        MarkAllAdsWatched();
        GiveLevelAndMoney();
        var item = GiveItem(UnappraisedItemId, state);
        var otherItem = GiveItem(UnappraisedItemId, state);
        var building = GetBuilding(buildingConfigId);

        // all operations accept this body; the id names the chance of success that the player buys in the repair shop
        var request = new { building.playerBuildingId, slotNumber = 1, item.playerItemId, id = "coins", boughtHC = true };

        AssertRefused(add, request); // the building is still a ruin
        OpenBuilding(buildingConfigId);
        SendRequest<object>(add, request);
        Assert.False(IsInStorage(item));

        // none of these requests must cost anything
        var walletBefore = GameJson.Serialize(Player.Wallet);
        SendRequest<object>(add, request); // the item is already there
        AssertRefused(add, new { building.playerBuildingId, slotNumber = 1, otherItem.playerItemId, request.id }); // the slot is taken
        AssertRefused(add, new { building.playerBuildingId, slotNumber = 3, otherItem.playerItemId, request.id }); // the slot isn't bought yet
        AssertRefused(hurry, new { building.playerBuildingId, slotNumber = 1, boughtAD = true }); // the player has watched all ads
        AssertRefused(finish, request); // the work isn't finished
        Assert.Equal(walletBefore, GameJson.Serialize(Player.Wallet));

        // gems end the work at once; the repeated request must not cost any
        var gemsBefore = Player.Wallet.Gems;
        SendRequest<object>(hurry, request);
        var remainingGems = Player.Wallet.Gems;
        Assert.True(remainingGems < gemsBefore);
        SendRequest<object>(hurry, request);
        Assert.Equal(remainingGems, Player.Wallet.Gems);
        SendRequest<object>(finish, request);

        // the player can buy one slot for coins, but only at level 2
        AssertRefused(buySlot, request);
        building.level = 2;
        var coinsBefore = Player.Wallet.Coins;
        SendRequest<object>(buySlot, request);
        Assert.True(Player.Wallet.Coins < coinsBefore);
        Assert.Equal(remainingGems, Player.Wallet.Gems);
        AssertRefused(buySlot, request);

        // the other item can be put into the new slot
        SendRequest<object>(add, new { building.playerBuildingId, slotNumber = 3, otherItem.playerItemId, request.id });
    }

    [Fact]
    public void Workshops_refuse_items_that_they_cannot_process()
    {
        // the laundry refuses a broken item, the college a common one, and the repair shop a dirty one
        GiveLevelAndMoney();
        AssertItemRefused("cleaning_path", PostAddItemCleaning, ItemState.BROKEN);
        AssertItemRefused("college_path", PostItemToCollege, ItemState.NORMAL);
        AssertItemRefused("repairshop_path", PostItemToRepairShop, ItemState.DIRTY);

        // the laundry accepts dirty items, but the player has one coin too little
        const int cleaningPrice = 15;
        Player.Wallet.Coins = cleaningPrice - 1;
        AssertItemRefused("cleaning_path", PostAddItemCleaning, ItemState.DIRTY);

        void AssertItemRefused(string buildingConfigId, EndpointType add, ItemState state) => AssertRefused(add, new
        {
            playerBuildingId = OpenBuilding(buildingConfigId),
            slotNumber = 1,
            GiveItem(ChairId, state).playerItemId,
            id = "basic", // the chance of success that the player buys in the repair shop
        });
    }

    [Fact]
    public void Cleaned_item_regains_its_full_price()
    {
        var chair = GiveItem(ChairId, ItemState.DIRTY);
        var request = new { playerBuildingId = OpenBuilding("cleaning_path"), slotNumber = 1, chair.playerItemId };
        var cleaningEnd = SendRequest<CleaningSlotResponse>(PostAddItemCleaning, request).cleaningSlot.endTime!.Value;

        // the server accepts the request almost a second too early, because the clocks of client and server may differ
        Now = cleaningEnd.AddSeconds(-0.9);
        var experienceBefore = Player.Status.experience;
        var response = SendRequest<CleaningCollectSlotResponse>(PostCollectCleaning, request);
        Assert.Equal(ItemState.NORMAL, response.collectedItem.state);
        Assert.Equal(settings.Get<DatabaseItemsScriptable>().GetItemById(ChairId)!.Data.price, response.collectedItem.price);
        Assert.True(Player.Status.experience > experienceBefore);
        Assert.False(response.playerCleaning.HasAnyItem());
        Assert.True(IsInStorage(chair));
    }

    /// <summary>Lets the repair shop repair a broken chair, and collects it.
    /// Checks that the player pays only to keep a chair whose repair has failed.</summary>
    /// <param name="paysForFailure">Whether the player pays gems to keep the chair if the repair fails.</param>
    /// <param name="successProbability">The probability that the repair succeeds; null for the usual one.</param>
    /// <returns>Whether the repair has succeeded.</returns>
    bool RepairAndCheckChair(bool paysForFailure, float? successProbability = null)
    {
        const int keepingPrice = 15;

        var chair = GiveItem(ChairId, ItemState.BROKEN);
        var request = new
        {
            playerBuildingId = OpenBuilding("repairshop_path"),
            slotNumber = 1,
            chair.playerItemId,
            id = "basic",
            boughtHC = true,
            payToCollect = paysForFailure,
        };
        SendRequest<object>(PostItemToRepairShop, request);
        SendRequest<object>(PostRepairHurryUpItem, request);
        AssertRefused(PostRepairCollectItem, request); // the player must see the result first
        if (successProbability is { } probability)
            Player.Get<RepairShopsRecord>().places[0].slots[0].chance = probability;

        // a repeated request must return the same result
        var state = GetStateAfterRepair();
        Assert.Equal(state, GetStateAfterRepair());

        // after a failure, the player either pays gems or loses the chair
        var gemsBefore = Player.Wallet.Gems;
        SendRequest<ResponseCollectItem>(PostRepairCollectItem, request);
        var hasSucceeded = state == ItemState.NORMAL;
        var hasPaid = !hasSucceeded && paysForFailure;
        Assert.Equal(hasPaid ? gemsBefore - keepingPrice : gemsBefore, Player.Wallet.Gems);
        Assert.Equal(hasSucceeded || hasPaid, IsInStorage(chair));

        Player.Inventory.itemsData.Clear(); // makes room for the next chair
        return hasSucceeded;

        ItemState GetStateAfterRepair() => SendRequest<ResponseRepairResult>(PostRepairResult, request).repairshopSlot.item!.state;
    }

    [Fact]
    public void Failed_repair_destroys_the_item_unless_the_player_pays_gems()
    {
        GiveLevelAndMoney();
        var successCount = 0;
        var paidFailureCount = 0;
        var unpaidFailureCount = 0;
        for (var time = 0; time < 60; time++)
        {
            // this also checks that the chair is lost only if its repair fails and the player doesn't pay
            var paysForFailure = time % 2 == 0;
            if (RepairAndCheckChair(paysForFailure))
                successCount++;
            else if (paysForFailure)
                paidFailureCount++;
            else
                unpaidFailureCount++;
        }

        // a repair succeeds with a probability of 60 %
        Assert.InRange(successCount, 30, 48);
        Assert.True(paidFailureCount > 0);
        Assert.True(unpaidFailureCount > 0);
    }

    [Fact]
    public void First_repair_of_a_player_always_succeeds()
    {
        // the first repair must succeed even with a probability of 0, but the second one must not
        GiveLevelAndMoney();
        Assert.True(RepairAndCheckChair(paysForFailure: false, successProbability: 0));
        Assert.False(RepairAndCheckChair(paysForFailure: false, successProbability: 0));
    }

    [Fact]
    public void Appraisal_can_be_retried_once_if_the_item_is_a_replica()
    {
        GiveLevelAndMoney();
        var lastResults = new HashSet<AppraisalStatus>();
        for (var time = 0; time < 40; time++)
        {
            // a second appraisal must be possible only for a replica
            var lastResult = AppraiseRobotAndCheckRetry();
            lastResults.Add(lastResult);
            Player.Inventory.itemsData.Clear(); // makes room for the next robot
        }

        // each result occurs, and some robots are still replicas after the second appraisal
        Assert.Equal([AppraisalStatus.REPLICA, AppraisalStatus.AUTHENTIC, AppraisalStatus.SPECIAL_EDITION], lastResults.Order());
    }

    /// <summary>Lets the college appraise a robot. If it is a replica, pays for a second appraisal, and otherwise checks that this is refused. Returns the last
    /// result.</summary>
    AppraisalStatus AppraiseRobotAndCheckRetry()
    {
        const int retryPrice = 25;

        var robot = GiveItem(UnappraisedItemId);
        var catalogEntry = Player.DiscoveredItemCatalog.kinds[UnappraisedItemId];
        var storyCountBefore = catalogEntry.numLore;
        var request = new { playerBuildingId = OpenBuilding("college_path"), slotNumber = 1, robot.playerItemId, boughtHC = true };
        var result = SendRequest<ResponsePostItemToCollege>(PostItemToCollege, request).collegeSlot.appraisalResult!.finalStatus;
        SendRequest<object>(PostCollegeHurryUpItem, request);
        if (result == AppraisalStatus.REPLICA)
        {
            // the repeated request must return the same result, and cost nothing
            var gemsBefore = Player.Wallet.Gems;
            result = Retry();
            Assert.Equal(result, Retry());
            Assert.Equal(gemsBefore - retryPrice, Player.Wallet.Gems);
        }
        else
            AssertRefused(PostCollegeRetry, request);

        var collectedItem = SendRequest<ResponseCollectCollegeItem>(PostCollegeCollectItem, request).collectedItem;
        Assert.Equal(result, collectedItem.appraisalStatus);

        // a replica is worth less than other robots, and adds no story to the catalog
        var robotSettings = robot.itemConfig!.Data;
        var isReplica = result == AppraisalStatus.REPLICA;
        Assert.Equal(isReplica, collectedItem.price < robotSettings.price);
        var expectedStoryCount = isReplica ? storyCountBefore : Math.Min(storyCountBefore + 1, robotSettings.numLore);
        Assert.Equal(expectedStoryCount, catalogEntry.numLore);
        return result;

        AppraisalStatus Retry() => SendRequest<ResponseRetryCollegeItem>(PostCollegeRetry, request).collegeSlot.appraisalResult!.finalStatus;
    }
}
