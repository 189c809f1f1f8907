using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class TradeCrashTests : CrashTest
{
    static readonly string[] paths = ["dumpster_path", "fleamarket_path", "globalmarket_path"];

    [Fact]
    public async Task A_server_that_ends_during_a_trade_leaves_each_find_and_each_coin_once()
    {
        var player = await Begin();
        (player.playerStatus.level, player.playerWallet.sc, player.playerWallet.hc) = (20, 10_000, 100);
        player.playerWallet.materialsWallet.materialsLimitCount = 100;
        foreach (var building in player.playerCity.buildingsData.Where(static one => paths.Contains(one.buildingConfigId)))
            building.cityBuildingStatus = BuildingStatus.NORMAL;
        player.playerInventory.itemsData = [.. ((string[])["pocket_watch", "top_hat", "teddy_bear"]).Select(static kind => new RuntimeItemData { playerItemId = kind, itemConfigId = kind, price = 100, appraisalStatus = AppraisalStatus.UNAPPRAISABLE })];
        await Save(player);
        string IdOf(string path) => player.playerCity.buildingsData.Find(one => one.buildingConfigId == path)!.playerBuildingId;

        // a dig
        await Get<ResponseDumpsterGetInfo>(GetPlayerDumpster);
        var yard = (await Interrupted<ResponseDumpsterCollect>("POST", PostCollectDumpsterReward, new { attempt = 1, currencyType = "CURRENCY", currencySubType = "FREE" })).playerDumpster!;
        Assert.Equal(2, yard.GetCurrentAttempts());

        // a glass for a hat and coins
        var state = await Get<PlayerData>(GetPlayerGameState);
        var (coins, glass) = (state.playerWallet.sc, state.playerWallet.GetAmountMaterial(CurrencyType.GLASS));
        var market = (await Get<ResponseFleaMarket>(GetFleaMarketFair, ("playerBuildingId", IdOf("fleamarket_path")))).playerFleaMarket!;
        var bargain = new object[] { new { bargainType = "CURRENCY", bargainSubType = "SC", amount = 80 }, new { bargainType = "ITEM", bargainSubType = "top_hat", amount = 1 } };
        Assert.Equal(BargainState.SUCCESS, (await Interrupted<ResponseBargainFleaMarket>("POST", PostFleaMarketAttemptBargain, new { market.playerBuildingId, market.slots[0].offerId, bargain })).bargainResult);

        // a watch goes on the market, and comes back
        var hall = IdOf("globalmarket_path");
        var deal = (await Interrupted<ResponsePostAddMarketNegotiation>("POST", PostAddMarketNegotiation, new
        {
            playerBuildingId = hall, negotiationType = 0, slotNumber = 1, playerItemId = "pocket_watch", itemConfigId = "pocket_watch", negotiationValue = new { currencyType = "CURRENCY", currencySubType = "SC", price = 100 },
        })).marketNegotiation!;
        Assert.DoesNotContain("pocket_watch", (await Get<PlayerData>(GetPlayerGameState)).playerInventory.itemsData.Select(static item => item.playerItemId));
        await Interrupted<ResponsePostRemoveMarketNegotiation>("POST", PostRemoveMarketNegotiation, new { playerBuildingId = hall, deal.negotiationId });

        // and a bear into the suitcase
        await Interrupted<ResponseScoutItemExchange>("POST", PostScoutStartExchange, new { playerItemId = "teddy_bear" });

        var after = await Get<PlayerData>(GetPlayerGameState);
        Assert.Equal((coins - 80, glass + 1), (after.playerWallet.sc, after.playerWallet.GetAmountMaterial(CurrencyType.GLASS)));
        Assert.Single(after.playerInventory.itemsData, static item => item.playerItemId == "pocket_watch");
        Assert.DoesNotContain(after.playerInventory.itemsData, static item => item.playerItemId is "top_hat" or "teddy_bear");
        Assert.Equal("teddy_bear", after.playerScout.playerExchangeRequest!.itemConfigId);
    }
}
