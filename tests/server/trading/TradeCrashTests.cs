using Vantor.UI;

using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class TradeCrashTests : ServerCrashTest
{
    static readonly string[] tradingPathIds = ["dumpster_path", "fleamarket_path", "globalmarket_path"];

    PlayerData player = null!;

    string GetBuildingId(string path) => player.playerCity.buildingsData.Find(building => building.buildingConfigId == path)!.playerBuildingId;

    async Task PreparePlayer()
    {
        player = await SignInNewPlayer();
        (player.playerStatus.level, player.playerWallet.sc, player.playerWallet.hc) = (20, 10_000, 100);
        player.playerWallet.materialsWallet.materialsLimitCount = 100;
        foreach (var building in player.playerCity.buildingsData.Where(static savedBuilding => tradingPathIds.Contains(savedBuilding.buildingConfigId)))
            building.cityBuildingStatus = BuildingStatus.NORMAL;
        player.playerInventory.itemsData = [.. ((string[])["pocket_watch", "top_hat", "teddy_bear"]).Select(static kind =>
            new RuntimeItemData { playerItemId = kind, itemConfigId = kind, price = 100, appraisalStatus = AppraisalStatus.UNAPPRAISABLE })];
        await SavePlayer(player);
    }

    Task<PlayerData> GetState() => GetResponse<PlayerData>(GetPlayerGameState);

    [Fact]
    public async Task Dumpster_searches_and_bargains_take_effect_once_if_the_server_restarts()
    {
        await PreparePlayer();

        // opens a bin of the dumpster
        await GetResponse<ResponseDumpsterGetInfo>(GetPlayerDumpster);
        var yard = (await SendWithServerCrash<ResponseDumpsterCollect>("POST", PostCollectDumpsterReward,
            new { attempt = 1, currencyType = "CURRENCY", currencySubType = "FREE" })).playerDumpster!;
        Assert.Equal(2, yard.GetCurrentAttempts());

        // buys a glass at the flea market, for a hat and coins
        var state = await GetState();
        var (coins, glass) = (state.playerWallet.sc, state.playerWallet.GetAmountMaterial(CurrencyType.GLASS));
        var market = (await GetResponse<ResponseFleaMarket>(GetFleaMarketFair, ("playerBuildingId", GetBuildingId("fleamarket_path")))).playerFleaMarket!;
        var bargain = new object[] { new { bargainType = "CURRENCY", bargainSubType = "SC", amount = 80 },
            new { bargainType = "ITEM", bargainSubType = "top_hat", amount = 1 } };
        Assert.Equal(BargainState.SUCCESS, (await SendWithServerCrash<ResponseBargainFleaMarket>("POST", PostFleaMarketAttemptBargain,
            new { market.playerBuildingId, market.slots[0].offerId, bargain })).bargainResult);

        // offers a watch on the global market, and takes the offer back
        var hall = GetBuildingId("globalmarket_path");
        var deal = (await SendWithServerCrash<ResponsePostAddMarketNegotiation>("POST", PostAddMarketNegotiation, new
        {
            playerBuildingId = hall, negotiationType = 0, slotNumber = 1, playerItemId = "pocket_watch",
            itemConfigId = "pocket_watch", negotiationValue = new { currencyType = "CURRENCY", currencySubType = "SC", price = 100 },
        })).marketNegotiation!;
        Assert.DoesNotContain("pocket_watch", (await GetState()).playerInventory.itemsData.Select(static item => item.playerItemId));
        await SendWithServerCrash<ResponsePostRemoveMarketNegotiation>("POST", PostRemoveMarketNegotiation,
            new { playerBuildingId = hall, deal.negotiationId });

        // starts an exchange of an item with the scout
        await SendWithServerCrash<ResponseScoutItemExchange>("POST", PostScoutStartExchange, new { playerItemId = "teddy_bear" });

        var after = await GetState();
        Assert.Equal((coins - 80, glass + 1), (after.playerWallet.sc, after.playerWallet.GetAmountMaterial(CurrencyType.GLASS)));
        Assert.Single(after.playerInventory.itemsData, static item => item.playerItemId == "pocket_watch");
        Assert.DoesNotContain(after.playerInventory.itemsData, static item => item.playerItemId is "top_hat" or "teddy_bear");
        Assert.Equal("teddy_bear", after.playerScout.playerExchangeRequest!.itemConfigId);
    }
    [Fact]
    public async Task Market_purchases_and_scout_exchanges_take_effect_once_if_the_server_restarts()
    {
        await PreparePlayer();
        var hall = GetBuildingId("globalmarket_path");
        Task<ResponsePostAcceptNegotiation> Accept(NegotiationSaveData deal, string item) =>
            SendWithServerCrash<ResponsePostAcceptNegotiation>("POST", PostAcceptMarketNegotiation,
                new { playerBuildingId = hall, negotiationUserId = deal.userId, deal.negotiationId, playerItemId = item });

        async Task<NegotiationSaveData[]> List(TypeNegotiation type) =>
            (await SendWithServerCrash<ResponseGetGlobalMarketTypeNegotiationsList>("POST", PostGlobalMarketTypeNegotiationList,
                new { playerBuildingId = hall, negotiationType = (int)type, filters = Array.Empty<object>() })).negotiationsList;

        // buys an item on the global market, and sells it there to a trader who wants one
        var before = await GetState();
        var deal = (await List(TypeNegotiation.OFFER)).MinBy(static candidate => candidate.negotiationValue!.price)!;
        var bought = (await Accept(deal, "")).itemData!;
        var after = await GetState();
        Assert.Equal(before.playerWallet.sc - deal.negotiationValue!.price, after.playerWallet.sc);
        Assert.Equal([bought.playerItemId], after.playerInventory.itemsData.Select(static item => item.playerItemId)
            .Except(before.playerInventory.itemsData.Select(static item => item.playerItemId)));
        var wish = (await List(TypeNegotiation.REQUISITION))[0];
        player = after;
        player.playerInventory.itemsData.Add(new()
        {
            playerItemId = "asked for",
            itemConfigId = wish.itemData!.itemConfigId,
            state = wish.itemData.state,
            appraisalStatus = wish.itemData.appraisalStatus,
            price = 1,
        });
        await SavePlayer(player);
        await Accept(wish, "asked for");
        after = await GetState();
        Assert.Equal(player.playerWallet.sc + wish.negotiationValue!.price, after.playerWallet.sc);
        Assert.DoesNotContain(after.playerInventory.itemsData, static item => item.playerItemId == "asked for");

        // offers a watch, and collects the money for it a day later
        var ownDeal = (await SendWithServerCrash<ResponsePostAddMarketNegotiation>("POST", PostAddMarketNegotiation, new
        {
            playerBuildingId = hall, negotiationType = 0, slotNumber = 1, playerItemId = "pocket_watch",
            itemConfigId = "pocket_watch", negotiationValue = new { currencyType = "CURRENCY", currencySubType = "SC", price = 100 },
        })).marketNegotiation!;
        await PassTimeAndSignIn(TimeSpan.FromDays(1.5));
        var coins = (await GetState()).playerWallet.sc;
        await SendWithServerCrash<ResponsePostCollectNegotiation>("POST", PostCollectMarketNegotiation, new { playerBuildingId = hall, ownDeal.negotiationId });
        Assert.Equal(coins + ownDeal.GetValueWithTax(), (await GetState()).playerWallet.sc);

        // trades at a stall of the flea market, and calls new traders when all have left
        var fair = GetBuildingId("fleamarket_path");
        var market = (await GetResponse<ResponseFleaMarket>(GetFleaMarketFair, ("playerBuildingId", fair))).playerFleaMarket!;
        for (var times = 0; times < 3; times++)
            await SendWithServerCrash<ResponseBargainFleaMarket>("POST", PostFleaMarketAttemptBargain, new
            {
                playerBuildingId = fair,
                market.slots[0].offerId,
                bargain = new[] { new { bargainType = "CURRENCY", bargainSubType = "SC", amount = 1 } },
            });
        var gems = (await GetState()).playerWallet.hc;
        await SendWithServerCrash<ResponseFleaMarket>("POST", PostFleaMarketPurchaseExtraBargain, new { playerBuildingId = fair, market.slots[0].offerId });
        foreach (var stall in market.slots)
            await SendWithServerCrash<ResponseFleaMarket>("POST", PostFleaMarketDiscardOffer, new { playerBuildingId = fair, stall.offerId });
        var renewed = (await SendWithServerCrash<ResponseFleaMarket>("POST", PostFleaMarketResetOffers, new { playerBuildingId = fair })).playerFleaMarket!;
        Assert.Equal((1, market.slots.Count), (renewed.dailyResets, renewed.slots.Count(static stall => stall.IsOpen)));
        Assert.Equal(gems - 1 - 10, (await GetState()).playerWallet.hc);

        // pays for a search of the scout, and for an exchange that is finished early and collected
        await SendWithServerCrash<ResponseBuyScoutCollector>("POST", PostPurchaseScout, new { scoutType = ScoutType.CATEGORY, scoutSubType = "technology" });
        Assert.Equal(gems - 11 - 10, (await GetState()).playerWallet.hc);
        await SendWithServerCrash<ResponseScoutItemExchange>("POST", PostScoutStartExchange, new { playerItemId = "teddy_bear" });
        await SendWithServerCrash<ResponseScoutItemExchange>("POST", PostScoutHurryRetry, new { currencySubType = "HC" });
        before = await GetState();
        var parcel =
            (await SendWithServerCrash<ResponseScoutItemExchange>("POST", PostScoutHurryRetry, new { currencySubType = "NONE" })).playerItemExchangeRequest!;
        Assert.Equal(1, parcel.retriesAmount);
        await SendWithServerCrash<GameResponseBase>("POST", PostScoutFinishExchange, new { });
        after = await GetState();
        Assert.True(after.playerWallet.hc < before.playerWallet.hc);
        Assert.Equal([parcel.newItemConfigId], after.playerInventory.itemsData
            .ExceptBy(before.playerInventory.itemsData.Select(static item => item.playerItemId), static item => item.playerItemId)
            .Select(static item => item.itemConfigId));
    }
}
