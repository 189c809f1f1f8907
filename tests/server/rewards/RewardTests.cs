using System.Text.Json.Nodes;

namespace Tests.Server;

public sealed class RewardTests : OperationsTest
{
    /// <summary>Rewards in the settings that the server can't give yet. Remove an entry when its feature has been built.</summary>
    static readonly string[] unsupportedRewards = ["STATUS NET_WORTH"];

    [Fact]
    public void Rewards_in_the_settings_can_be_granted_with_known_exceptions()
    {
        var missing = new SortedSet<string>();
        foreach (var file in Directory.EnumerateFiles(Path.Combine(AppContext.BaseDirectory, "content", "settings"), "*.json", SearchOption.AllDirectories))
            Search(JsonNode.Parse(File.ReadAllText(file)));
        Assert.Equal(string.Join(" ", unsupportedRewards), string.Join(" ", missing));

        void Search(JsonNode? node)
        {
            if (node is JsonObject record && record["rewardType"] is not null
                && GameJson.Deserialize<RewardValueDataWithString>(node.ToJsonString()) is { } reward && RewardHandler.FindHandler(reward) is null)
                missing.Add(reward.rewardType is EnumType.CURRENCY or EnumType.STATUS
                    ? $"{reward.rewardType} {reward.rewardSubType}"
                    : reward.rewardType.ToString());
            foreach (var part in (IEnumerable<JsonNode?>)(node switch
            {
                JsonObject json => json.Select(static member => member.Value),
                JsonArray list => list,
                _ => [],
            }))
                Search(part);
        }
    }

    [Fact]
    public void Mystery_box_grants_its_listed_rewards_even_if_the_inventory_is_full()
    {
        Player.Inventory.itemsLimitCount = 0;
        var (coins, items) = (Player.Wallet.sc, Player.Inventory.itemsData.Count);
        RewardValueDataWithString[] rewards =
        [
            new() { rewardType = EnumType.BUFF, rewardSubType = "unheard", value = 1 },
            new() { rewardType = EnumType.MYSTERY_BOX, rewardSubType = "gold_box", value = 2 },
        ];
        Player.GiveRewards(rewards, settings, Now);
        Assert.Equal(2, Player.OpenedMysteryBoxes.Count);
        var content = Player.OpenedMysteryBoxes.SelectMany(static box => box.rewards).ToArray();
        Assert.Equal(coins + content.Where(static reward => reward.rewardSubType == "SC").Sum(static reward => reward.value), Player.Wallet.sc);
        var found = Player.Inventory.itemsData[items..];
        Assert.Equal(content.Where(static reward => reward.rewardType == EnumType.ITEM).Select(static reward => reward.rewardSubType),
            found.Select(static item => item.itemConfigId));
        Assert.All(found, static item => Assert.True(item is { isNew: true, state: ItemState.NORMAL, price: > 0, playerItemId.Length: > 0 }));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Level_rewards_are_stored_even_if_the_response_cannot_contain_them(bool canCarryRewards)
    {
        var next = Player.Status.level + 1;
        var response = new LevelRewardMiddleware(settings).RunOperationAndAddLevelRewards(Player, () =>
        {
            Player.Status.level++;
            return canCarryRewards ? new GameResponseBase() : "";
        });
        Assert.Contains(next, Player.Get<UncollectedLevelRewardsRecord>().levels);
        Assert.Equal(canCarryRewards, response is GameResponseBase { rewardsData.Count: > 0 });
    }

    [Fact]
    public void Skin_received_twice_is_unlocked_only_once()
    {
        foreach (var day in (int[])[0, 1])
            Player.GiveRewards([new RewardValueDataWithString { rewardType = EnumType.SKIN, rewardSubType = "skin_winter_town", value = 1 }],
                settings, Now.AddDays(day));
        var skin = Assert.Single(Player.Get<PlayerSkinsData>().unlocked);
        Assert.Equal(("skin_winter_town", Now), (skin.skinConfigId, skin.acquisitionDate));
    }

    [Fact]
    public void Repaired_item_regains_its_full_price_and_net_worth()
    {
        var radio = ItemFactory.InitializeNewItem(new() { itemConfigId = "tin_robot", state = ItemState.BROKEN }, settings, Now);
        var broken = (radio.price, radio.networth);
        radio.state = ItemState.NORMAL;
        settings.Get<DatabaseItemsScriptable>().UpdateValue(radio);
        Assert.True(radio.price > broken.price && radio.networth > broken.networth);
        Assert.Equal(radio.itemConfig!.Data.price, radio.price);
    }

    [Fact]
    public void Item_catalog_counts_new_items_but_not_returned_ones()
    {
        var item = Player.Inventory.itemsData[0];
        var kindCount = Player.Inventory.itemsData.Select(static ownItem => ownItem.itemConfigId).Distinct().Count();
        Assert.Equal((kindCount, 1), (Player.DiscoveredItemCatalog.kinds.Count, Player.DiscoveredItemCatalog.kinds[item.itemConfigId].numLore));
        Player.ReturnItemToStorage(Player.RemoveItem(item.playerItemId));
        Assert.Equal(1, Player.DiscoveredItemCatalog.kinds[item.itemConfigId].numLore);
        Player.AddNewItem(ItemFactory.InitializeNewItem(new() { itemConfigId = item.itemConfigId }, settings, Now), Now);
        Player.AddNewItem(ItemFactory.InitializeNewItem(new() { itemConfigId = "tin_robot" }, settings, Now), Now);
        Assert.Equal((kindCount + 1, 2), (Player.DiscoveredItemCatalog.kinds.Count, Player.DiscoveredItemCatalog.kinds[item.itemConfigId].numLore));

        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count;
        Player.RemoveItem(item.playerItemId);
        Player.ReturnItemToStorage(item);
        Assert.Throws<ApiException>(() => Player.ReturnItemToStorage(new()));
        Assert.Throws<ApiException>(() => Player.RemoveItem("somebody else's"));
    }

    [Fact]
    public void Two_player_records_with_the_same_name_throw_an_exception() =>
        Assert.Contains("Progress",
            Assert.Throws<InvalidOperationException>(static () => StoredRecordTypes.MapTypesToStoredNames([typeof(Progress), typeof(OtherProgress)])).Message);

    [PlayerRecord("Progress")]
    sealed class Progress;

    [PlayerRecord("Progress")]
    sealed class OtherProgress;
}
