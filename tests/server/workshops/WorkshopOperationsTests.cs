using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests the laundry, the college and the repair shop on the server.</summary>
public sealed class WorkshopOperationsTests : OperationsTest
{
    const string UnappraisedItemId = "tin_robot", ChairId = "wing_armchair";

    RuntimeItemData[] FindOwnedItems(string itemId) => [.. Player.Inventory.itemsData.Where(item => item.playerItemId == itemId)];

    public static TheoryData<string, ItemState, EndpointType, EndpointType, EndpointType, EndpointType> Workshops => new()
    {
        { "cleaning_path", ItemState.DIRTY, PostAddItemCleaning, PostHurryUpCleaning, PostCollectCleaning, PostBuySlotCleaning },
        { "college_path", ItemState.NORMAL, PostItemToCollege, PostCollegeHurryUpItem, PostCollegeCollectItem, PostBuySlotCollege },
        { "repairshop_path", ItemState.BROKEN, PostItemToRepairShop, PostRepairHurryUpItem, PostRepairResult, PostBuySlotRepairShop },
    };

    [Theory]
    [MemberData(nameof(Workshops))]
    public void Workshop_takes_the_item_from_the_inventory_and_charges_each_step_once(string buildingConfigId,
        ItemState state, EndpointType add, EndpointType hurry, EndpointType finish, EndpointType buy)
    {
        MarkAllAdsWatched();
        GiveLevelAndMoney();
        var (item, other) = (GiveItem(UnappraisedItemId, state), GiveItem(UnappraisedItemId, state));
        var request = new { GetBuilding(buildingConfigId).playerBuildingId, slotNumber = 1, item.playerItemId, id = "coins", boughtHC = true };
        AssertRefused(add, request);
        OpenBuilding(buildingConfigId);
        SendRequest<object>(add, request);
        Assert.Empty(FindOwnedItems(item.playerItemId));
        var paid = GameJson.Serialize(Player.Wallet);
        SendRequest<object>(add, request);
        AssertRefused(add, new { request.playerBuildingId, slotNumber = 1, other.playerItemId, request.id });
        AssertRefused(add, new { request.playerBuildingId, slotNumber = 3, other.playerItemId, request.id });
        AssertRefused(hurry, new { request.playerBuildingId, slotNumber = 1, boughtAD = true });
        AssertRefused(finish, request);
        Assert.Equal(paid, GameJson.Serialize(Player.Wallet));

        SendRequest<object>(hurry, request);
        var gems = Player.Wallet.hc;
        Assert.True(gems < 100_000);
        SendRequest<object>(hurry, request);
        Assert.Equal(gems, Player.Wallet.hc);
        SendRequest<object>(finish, request);

        // tries to buy a slot, which is only possible when the building has a sufficient level
        AssertRefused(buy, request);
        GetBuilding(buildingConfigId).level = 2;
        var coins = Player.Wallet.sc;
        SendRequest<object>(buy, request);
        Assert.True(Player.Wallet.sc < coins && Player.Wallet.hc == gems);
        AssertRefused(buy, request);
        SendRequest<object>(add, new { request.playerBuildingId, slotNumber = 3, other.playerItemId, request.id });
    }

    [Fact]
    public void Workshops_refuse_items_that_they_cannot_process()
    {
        GiveLevelAndMoney();
        var (cleaning, college, repair) = (OpenBuilding("cleaning_path"), OpenBuilding("college_path"), OpenBuilding("repairshop_path"));
        foreach (var (building, endpoint, kind, state) in ((string, EndpointType, string, ItemState)[])
            [(cleaning, PostAddItemCleaning, ChairId, ItemState.BROKEN), (college, PostItemToCollege, ChairId, ItemState.NORMAL),
                (repair, PostItemToRepairShop, ChairId, ItemState.DIRTY)])
            AssertRefused(endpoint, new { playerBuildingId = building, slotNumber = 1, GiveItem(kind, state).playerItemId, id = "basic" });
        Player.Wallet.sc = 14;
        AssertRefused(PostAddItemCleaning, new { playerBuildingId = cleaning, slotNumber = 1, GiveItem(ChairId, ItemState.DIRTY).playerItemId });
    }

    [Fact]
    public void Cleaned_item_regains_its_full_price()
    {
        var item = GiveItem(ChairId, ItemState.DIRTY);
        var request = new { playerBuildingId = OpenBuilding("cleaning_path"), slotNumber = 1, item.playerItemId };
        var end = SendRequest<CleaningSlotResponse>(PostAddItemCleaning, request).cleaningSlot.endTime!.Value;
        var experience = Player.Status.experience;
        Now = end.AddSeconds(-0.9);
        var response = SendRequest<CleaningCollectSlotResponse>(PostCollectCleaning, request);
        Assert.Equal((ItemState.NORMAL, settings.Get<DatabaseItemsScriptable>().GetItemById(ChairId)!.Data.price),
            (response.collectedItem.state, response.collectedItem.price));
        Assert.True(Player.Status.experience > experience && !response.playerCleaning.HasAnyItem());
        Assert.Single(FindOwnedItems(item.playerItemId));
    }

    [Fact]
    public void Failed_repair_destroys_the_item_unless_the_player_pays_gems()
    {
        GiveLevelAndMoney();
        var playerBuildingId = OpenBuilding("repairshop_path");
        var (mended, kept, lost) = (0, 0, 0);
        for (var round = 0; round < 60; round++)
        {
            var item = GiveItem(ChairId, ItemState.BROKEN);
            var request = new { playerBuildingId, slotNumber = 1, item.playerItemId, id = "basic", boughtHC = true, payToCollect = round % 2 == 0 };
            SendRequest<object>(PostItemToRepairShop, request);
            SendRequest<object>(PostRepairHurryUpItem, request);
            AssertRefused(PostRepairCollectItem, request);
            if (round == 0)
                Player.Get<RepairShopsRecord>().places[0].slots[0].chance = 0;
            var state = SendRequest<ResponseRepairResult>(PostRepairResult, request).repairshopSlot.item!.state;
            Assert.True(round > 0 || state == ItemState.NORMAL, "the first repair of a player has failed");
            Assert.Equal(state, SendRequest<ResponseRepairResult>(PostRepairResult, request).repairshopSlot.item!.state);
            var gems = Player.Wallet.hc;
            SendRequest<ResponseCollectItem>(PostRepairCollectItem, request);
            var isPaid = state == ItemState.BROKEN && request.payToCollect;
            Assert.Equal(isPaid ? 15 : 0, gems - Player.Wallet.hc);
            Assert.Equal(state == ItemState.NORMAL || isPaid ? 1 : 0, FindOwnedItems(item.playerItemId).Length);
            (mended, kept, lost) = (mended + (state == ItemState.NORMAL ? 1 : 0),
                kept + (isPaid ? 1 : 0), lost + (state == ItemState.BROKEN && !isPaid ? 1 : 0));
            Player.Inventory.itemsData.Clear();
        }
        Assert.InRange(mended, 30, 48);
        Assert.True(kept > 0 && lost > 0);
    }

    [Fact]
    public void Appraisal_can_be_retried_once_if_the_item_is_a_replica()
    {
        GiveLevelAndMoney();
        var playerBuildingId = OpenBuilding("college_path");
        var statuses = new HashSet<AppraisalStatus>();
        for (var round = 0; round < 40; round++)
        {
            var item = GiveItem(UnappraisedItemId);
            var stories = Player.DiscoveredItemCatalog.kinds[UnappraisedItemId].numLore;
            var request = new { playerBuildingId, slotNumber = 1, item.playerItemId, boughtHC = true };
            var result = SendRequest<ResponsePostItemToCollege>(PostItemToCollege, request).collegeSlot.appraisalResult!.finalStatus;
            SendRequest<object>(PostCollegeHurryUpItem, request);
            if (result != AppraisalStatus.REPLICA)
                AssertRefused(PostCollegeRetry, request);
            else
            {
                var gems = Player.Wallet.hc;
                result = SendRequest<ResponseRetryCollegeItem>(PostCollegeRetry, request).collegeSlot.appraisalResult!.finalStatus;
                Assert.Equal(result, SendRequest<ResponseRetryCollegeItem>(PostCollegeRetry, request).collegeSlot.appraisalResult!.finalStatus);
                Assert.Equal(25, gems - Player.Wallet.hc);
            }
            var collected = SendRequest<ResponseCollectCollegeItem>(PostCollegeCollectItem, request).collectedItem;
            Assert.Equal(result, collected.appraisalStatus);
            Assert.Equal(result == AppraisalStatus.REPLICA, collected.price < item.itemConfig!.Data.price);
            Assert.Equal(result == AppraisalStatus.REPLICA ? stories : Math.Min(stories + 1, item.itemConfig!.Data.numLore),
                Player.DiscoveredItemCatalog.kinds[UnappraisedItemId].numLore);
            statuses.Add(result);
            Player.Inventory.itemsData.Clear();
        }
        Assert.Equal(3, statuses.Count);
    }
}
