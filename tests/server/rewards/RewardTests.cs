using System.Text.Json.Nodes;

namespace Tests.Server;

public sealed class RewardTests : OperationsTest
{
    /// <summary>Rewards in the settings that the server can't give yet. Remove an entry when its feature has been built.</summary>
    static readonly string[] knownUnsupportedRewards = ["STATUS NET_WORTH"];

    [Fact]
    public void Rewards_in_the_settings_can_be_granted_with_known_exceptions()
    {
        var rewardsWithoutHandler = new SortedSet<string>();
        var settingsFolder = Path.Combine(AppContext.BaseDirectory, "content", "settings");
        foreach (var file in Directory.EnumerateFiles(settingsFolder, "*.json", SearchOption.AllDirectories))
            foreach (var reward in FindRewards(JsonNode.Parse(File.ReadAllText(file))))
                if (RewardHandler.FindHandler(reward) is null)
                    rewardsWithoutHandler.Add(DescribeReward(reward));
        Assert.Equal(knownUnsupportedRewards, rewardsWithoutHandler);
    }

    /// <summary>Returns all rewards in a JSON tree. These are the objects with a type of reward.</summary>
    static IEnumerable<RewardValueDataWithString> FindRewards(JsonNode? node)
    {
        switch (node)
        {
            case JsonArray entries:
                return entries.SelectMany(FindRewards);
            case JsonObject members:
                var innerRewards = members.SelectMany(static member => FindRewards(member.Value));
                var isReward = members["rewardType"] is not null;
                if (!isReward)
                    return innerRewards;

                var reward = GameJson.Deserialize<RewardValueDataWithString>(members.ToJsonString())!;
                return innerRewards.Append(reward);
            default:
                return [];
        }
    }

    static string DescribeReward(RewardValueDataWithString reward) => reward.rewardType is EnumType.CURRENCY or EnumType.STATUS
        ? $"{reward.rewardType} {reward.rewardSubType}"
        : $"{reward.rewardType}";

    [Fact]
    public void Mystery_box_grants_its_listed_rewards_even_if_the_inventory_is_full()
    {
        Player.Inventory.itemsLimitCount = 0;
        var coinsBefore = Player.Wallet.Coins;
        var itemCountBefore = Player.Inventory.itemsData.Count;
        Player.GiveRewards(
        [
            // this reward doesn't exist, but the player must still get the next one
            new RewardValueDataWithString { rewardType = EnumType.BUFF, rewardSubType = "unheard", value = 1 },
            new RewardValueDataWithString { rewardType = EnumType.MYSTERY_BOX, rewardSubType = "gold_box", value = 2 },
        ], settings, Now);

        // the player must have the coins of both boxes
        Assert.Equal(2, Player.OpenedMysteryBoxes.Count);
        var boxRewards = Player.OpenedMysteryBoxes.SelectMany(static box => box.rewards).ToArray();
        var rewardedCoins = boxRewards.Where(static reward => reward.rewardSubType == "SC").Sum(static reward => reward.value);
        Assert.Equal(coinsBefore + rewardedCoins, Player.Wallet.Coins);

        // the player must have the items of both boxes, although there is no room for them
        var receivedItems = Player.Inventory.itemsData[itemCountBefore..];
        var rewardedItemIds = boxRewards.Where(static reward => reward.rewardType == EnumType.ITEM).Select(static reward => reward.rewardSubType);
        Assert.Equal(rewardedItemIds, receivedItems.Select(static item => item.itemConfigId));
        Assert.All(receivedItems, static item =>
        {
            Assert.True(item.isNew);
            Assert.Equal(ItemState.NORMAL, item.state);
            Assert.True(item.price > 0);
            Assert.NotEmpty(item.playerItemId);
        });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the response is only a text
    public void Level_rewards_are_stored_even_if_the_response_cannot_contain_them(bool canContainRewards)
    {
        object initialResponse = canContainRewards ? new GameResponseBase() : "";

        // the player reaches a new level during an operation
        var newLevel = Player.Status.level + 1;
        var response = new LevelRewardMiddleware(settings).RunOperationAndAddLevelRewards(Player, () =>
        {
            Player.Status.level = newLevel;
            return initialResponse;
        });
        Assert.Contains(newLevel, Player.Get<UncollectedLevelRewardsRecord>().levels);

        var containsRewards = response is GameResponseBase { rewardsData.Count: > 0 };
        Assert.Equal(canContainRewards, containsRewards);
    }

    [Fact]
    public void Skin_received_twice_is_unlocked_only_once()
    {
        GiveSkin(Now);
        GiveSkin(Now.AddDays(1));
        var skin = Assert.Single(Player.Get<PlayerSkinsData>().unlocked);
        Assert.Equal("skin_winter_town", skin.skinConfigId);
        Assert.Equal(Now, skin.acquisitionDate); // the date of the first one

        void GiveSkin(DateTime time) => Player.GiveRewards(
            [new RewardValueDataWithString { rewardType = EnumType.SKIN, rewardSubType = "skin_winter_town", value = 1 }], settings, time);
    }

    [Fact]
    public void Repaired_item_regains_its_full_price_and_net_worth()
    {
        var robot = ItemFactory.InitializeNewItem(new() { itemConfigId = "tin_robot", state = ItemState.BROKEN }, settings, Now);
        var brokenPrice = robot.price;
        var brokenNetWorth = robot.networth;

        // repairs the robot, and calculates its price and net worth again
        robot.state = ItemState.NORMAL;
        settings.Get<DatabaseItemsScriptable>().UpdateValue(robot);
        Assert.True(robot.price > brokenPrice);
        Assert.True(robot.networth > brokenNetWorth);
        var fullPrice = robot.itemConfig!.Data.price;
        Assert.Equal(fullPrice, robot.price);
    }

    [Fact]
    public void Item_catalog_counts_new_items_but_not_returned_ones()
    {
        // the catalog contains all kinds of items that the player owns, and one story about the first item
        var item = Player.Inventory.itemsData[0];
        var kindCount = Player.Inventory.itemsData.DistinctBy(static ownItem => ownItem.itemConfigId).Count();
        AssertCatalog(expectedKinds: kindCount, expectedStories: 1);

        // when the item leaves the storage and returns, it adds no other story
        Player.ReturnItemToStorage(Player.RemoveItem(item.playerItemId));
        AssertCatalog(expectedKinds: kindCount, expectedStories: 1);

        // another item of this kind adds a second story, and the robot is a new kind
        GiveItem(item.itemConfigId);
        GiveItem("tin_robot");
        AssertCatalog(expectedKinds: kindCount + 1, expectedStories: 2);

        void AssertCatalog(int expectedKinds, int expectedStories)
        {
            Assert.Equal(expectedKinds, Player.DiscoveredItemCatalog.kinds.Count);
            Assert.Equal(expectedStories, Player.DiscoveredItemCatalog.kinds[item.itemConfigId].numLore);
        }
    }

    [Fact]
    public void Item_can_return_to_the_storage_only_while_there_is_room()
    {
        // the player takes an item out of the full storage, and can put it back
        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count;
        var item = Player.RemoveItem(Player.Inventory.itemsData[0].playerItemId);
        Player.ReturnItemToStorage(item);

        // the storage is full again, so no other item can be put there
        Assert.Throws<ApiException>(() => Player.ReturnItemToStorage(new()));

        // an item that the player doesn't have can't be taken out
        Assert.Throws<ApiException>(() => Player.RemoveItem("somebody else's"));
    }

    [Fact]
    public void Two_player_records_with_the_same_name_throw_an_exception()
    {
        var exception = Assert.Throws<InvalidOperationException>(
            static () => StoredRecordTypes.MapTypesToStoredNames([typeof(Progress), typeof(OtherProgress)]));
        Assert.Contains("Progress", exception.Message);
    }

    [PlayerRecord("Progress")]
    sealed class Progress;

    [PlayerRecord("Progress")]
    sealed class OtherProgress;
}
