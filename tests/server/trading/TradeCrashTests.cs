using Vantor.UI;

using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class TradeCrashTests : ServerCrashTest
{
    string fleaMarketId = "";
    string globalMarketId = "";

    /// <summary>Signs in a player who can use all trading buildings, and who has a watch, a hat and a teddy bear. The id of each item is the name of its
    /// kind.</summary>
    async Task PreparePlayer()
    {
        var player = await SignInNewPlayer();
        player.playerStatus.level = 20;
        player.playerWallet.Coins = 10_000;
        player.playerWallet.Gems = 100;
        player.playerWallet.materialsWallet.materialsLimitCount = 100;

        OpenBuilding("dumpster_path");
        fleaMarketId = OpenBuilding("fleamarket_path");
        globalMarketId = OpenBuilding("globalmarket_path");

        string[] itemKinds = ["pocket_watch", "top_hat", "teddy_bear"];
        player.playerInventory.itemsData = [.. itemKinds.Select(static kind =>
            new RuntimeItemData { playerItemId = kind, itemConfigId = kind, price = 100, appraisalStatus = AppraisalStatus.UNAPPRAISABLE })];
        await SavePlayer(player);

        string OpenBuilding(string buildingConfigId)
        {
            var building = player.playerCity.buildingsData.Find(building => building.buildingConfigId == buildingConfigId)!;
            building.cityBuildingStatus = BuildingStatus.NORMAL;
            return building.playerBuildingId;
        }
    }

    Task<PlayerData> GetPlayer() => GetResponse<PlayerData>(GetPlayerGameState);

    async Task<int> GetGems() => (await GetPlayer()).playerWallet.Gems;

    async Task<FleaMarketData> EnterFleaMarket() =>
        (await GetResponse<ResponseFleaMarket>(GetFleaMarketFair, ("playerBuildingId", fleaMarketId))).playerFleaMarket!;

    /// <summary>Offers a flea market seller a payment, which can consist of several parts.</summary>
    Task<ResponseBargainFleaMarket> Bargain(string offerId, params object[] payment) =>
        SendWithServerCrash<ResponseBargainFleaMarket>(PostFleaMarketAttemptBargain, new { playerBuildingId = fleaMarketId, offerId, bargain = payment });

    static object CreateCoinPayment(int amount) => new { bargainType = "CURRENCY", bargainSubType = "SC", amount };

    static object CreateItemPayment(string playerItemId) => new { bargainType = "ITEM", bargainSubType = playerItemId, amount = 1 };

    /// <summary>Offers the player's watch on the global market for 100 coins.</summary>
    async Task<NegotiationSaveData> OfferWatch() => (await SendWithServerCrash<ResponsePostAddMarketNegotiation>(PostAddMarketNegotiation, new
    {
        playerBuildingId = globalMarketId,
        negotiationType = (int)TypeNegotiation.OFFER,
        slotNumber = 1,
        playerItemId = "pocket_watch",
        itemConfigId = "pocket_watch",
        negotiationValue = Currencies.CreateCost(CurrencyType.SC, 100),
    })).marketNegotiation!;

    /// <summary>Lists the deals of other players on the global market.</summary>
    async Task<NegotiationSaveData[]> ListDeals(TypeNegotiation type) =>
        (await SendWithServerCrash<ResponseGetGlobalMarketTypeNegotiationsList>(PostGlobalMarketTypeNegotiationList,
            new { playerBuildingId = globalMarketId, negotiationType = (int)type, filters = Array.Empty<object>() })).negotiationsList;

    /// <summary>Accepts another player's deal on the global market.</summary>
    /// <param name="soldItemId">The item that the player sells; empty if the player buys one.</param>
    Task<ResponsePostAcceptNegotiation> AcceptDeal(NegotiationSaveData deal, string soldItemId) =>
        SendWithServerCrash<ResponsePostAcceptNegotiation>(PostAcceptMarketNegotiation,
            new { playerBuildingId = globalMarketId, negotiationUserId = deal.userId, deal.negotiationId, playerItemId = soldItemId });

    [Fact]
    public async Task Dumpster_searches_and_bargains_take_effect_once_if_the_server_restarts()
    {
        const int glassPrice = 80; // in coins, together with a hat

        await PreparePlayer();

        // opens a bin of the dumpster, so that the next attempt is the second one
        await GetResponse<ResponseDumpsterGetInfo>(GetPlayerDumpster);
        var dumpster = (await SendWithServerCrash<ResponseDumpsterCollect>(PostCollectDumpsterReward,
            new { attempt = 1, currencyType = "CURRENCY", currencySubType = "FREE" })).playerDumpster!;
        Assert.Equal(2, dumpster.GetCurrentAttempts());

        // buys a glass at the flea market
        var before = await GetPlayer();
        var glassStall = (await EnterFleaMarket()).slots[0];
        var bargain = await Bargain(glassStall.offerId, CreateCoinPayment(glassPrice), CreateItemPayment("top_hat"));
        Assert.Equal(BargainState.SUCCESS, bargain.bargainResult);

        // offers a watch on the global market, and takes the offer back
        var deal = await OfferWatch();
        Assert.DoesNotContain((await GetPlayer()).playerInventory.itemsData, static item => item.playerItemId == "pocket_watch");
        await SendWithServerCrash<ResponsePostRemoveMarketNegotiation>(PostRemoveMarketNegotiation,
            new { playerBuildingId = globalMarketId, deal.negotiationId });

        // gives the scout a teddy bear, in exchange for another item
        await SendWithServerCrash<ResponseScoutItemExchange>(PostScoutStartExchange, new { playerItemId = "teddy_bear" });

        // the player has paid the coins and the hat for the glass, still has the watch, and has given the teddy bear away
        var after = await GetPlayer();
        Assert.Equal(before.playerWallet.Coins - glassPrice, after.playerWallet.Coins);
        Assert.Equal(before.playerWallet.GetAmountMaterial(CurrencyType.GLASS) + 1, after.playerWallet.GetAmountMaterial(CurrencyType.GLASS));
        Assert.Single(after.playerInventory.itemsData, static item => item.playerItemId == "pocket_watch");
        Assert.DoesNotContain(after.playerInventory.itemsData, static item => item.playerItemId is "top_hat" or "teddy_bear");
        Assert.Equal("teddy_bear", after.playerScout.playerExchangeRequest!.itemConfigId);
    }

    [Fact]
    public async Task Market_purchases_and_scout_exchanges_take_effect_once_if_the_server_restarts()
    {
        // the server restarts during each request of these steps
        await PreparePlayer();
        await BuyItemOnGlobalMarket();
        await SellItemToRequester();
        await SellWatchOnGlobalMarket();
        await UseUpFleaMarketOffers();
        await SendScout();
        await ExchangeTeddyBear();
    }

    async Task BuyItemOnGlobalMarket()
    {
        var before = await GetPlayer();

        // the player pays the price once, and gets one item
        var cheapestOffer = (await ListDeals(TypeNegotiation.OFFER)).MinBy(static deal => deal.negotiationValue!.price)!;
        var boughtItem = (await AcceptDeal(cheapestOffer, soldItemId: "")).itemData!;

        var after = await GetPlayer();
        Assert.Equal(before.playerWallet.Coins - cheapestOffer.negotiationValue!.price, after.playerWallet.Coins);
        Assert.Equal(boughtItem.playerItemId, Assert.Single(FindNewItems(before, after)).playerItemId);
    }

    /// <summary>Sells an item on the global market to a player who has asked for it.</summary>
    async Task SellItemToRequester()
    {
        // gives the player an item of the requested kind and state
        var request = (await ListDeals(TypeNegotiation.REQUISITION))[0];
        var player = await GetPlayer();
        player.playerInventory.itemsData.Add(new()
        {
            playerItemId = "requested item",
            itemConfigId = request.itemData!.itemConfigId,
            state = request.itemData.state,
            appraisalStatus = request.itemData.appraisalStatus,
            price = 1, // doesn't matter, because the request says what the other player pays
        });
        await SavePlayer(player);

        await AcceptDeal(request, soldItemId: "requested item");

        var after = await GetPlayer();
        Assert.Equal(player.playerWallet.Coins + request.negotiationValue!.price, after.playerWallet.Coins);
        Assert.DoesNotContain(after.playerInventory.itemsData, static item => item.playerItemId == "requested item");
    }

    /// <summary>Offers a watch on the global market, and collects the money for it when somebody has bought it.</summary>
    async Task SellWatchOnGlobalMarket()
    {
        // 1.5 days later, another player has bought the watch
        var deal = await OfferWatch();
        await PassTimeAndSignIn(TimeSpan.FromDays(1.5));

        var coinsBefore = (await GetPlayer()).playerWallet.Coins;
        await SendWithServerCrash<ResponsePostCollectNegotiation>(PostCollectMarketNegotiation, new { playerBuildingId = globalMarketId, deal.negotiationId });
        var coinsAfter = (await GetPlayer()).playerWallet.Coins;
        var receivedPrice = deal.GetValueWithTax();
        Assert.Equal(coinsBefore + receivedPrice, coinsAfter);
    }

    /// <summary>Bargains with a flea market seller without success, sends all sellers away, and pays for new ones.</summary>
    async Task UseUpFleaMarketOffers()
    {
        const int extraAttemptPrice = 1;
        const int newOffersPrice = 10;

        // the player has three attempts, and offers only one coin each time
        var market = await EnterFleaMarket();
        var offerId = market.slots[0].offerId;
        for (var attempt = 1; attempt <= 3; attempt++)
            await Bargain(offerId, CreateCoinPayment(1));

        // the player buys another attempt, but then sends all sellers away
        var gemsBefore = await GetGems();
        await SendWithServerCrash<ResponseFleaMarket>(PostFleaMarketPurchaseExtraBargain, new { playerBuildingId = fleaMarketId, offerId });
        foreach (var stall in market.slots)
            await SendWithServerCrash<ResponseFleaMarket>(PostFleaMarketDiscardOffer, new { playerBuildingId = fleaMarketId, stall.offerId });

        // the player pays for new sellers, who come to all stalls
        var renewedMarket = (await SendWithServerCrash<ResponseFleaMarket>(PostFleaMarketResetOffers, new { playerBuildingId = fleaMarketId }))
            .playerFleaMarket!;
        Assert.Equal(1, renewedMarket.dailyResets);
        Assert.Equal(market.slots.Count, renewedMarket.slots.Count(static stall => stall.IsOpen));

        // the extra attempt and the new sellers were charged once
        Assert.Equal(gemsBefore - extraAttemptPrice - newOffersPrice, await GetGems());
    }

    async Task SendScout()
    {
        const int searchPrice = 10;

        var gemsBefore = await GetGems();
        await SendWithServerCrash<ResponseBuyScoutCollector>(PostPurchaseScout, new { scoutType = ScoutType.CATEGORY, scoutSubType = "technology" });
        Assert.Equal(gemsBefore - searchPrice, await GetGems());
    }

    /// <summary>Lets the scout exchange a teddy bear. Pays gems to end the exchange at once, and then to get a better item.</summary>
    async Task ExchangeTeddyBear()
    {
        // the same operation either ends the exchange or asks for a better item
        var requestToEndExchange = new { currencySubType = "HC" };
        var requestForBetterItem = new { currencySubType = "NONE" };

        await SendWithServerCrash<ResponseScoutItemExchange>(PostScoutStartExchange, new { playerItemId = "teddy_bear" });
        await SendWithServerCrash<ResponseScoutItemExchange>(PostScoutHurryRetry, requestToEndExchange);

        var before = await GetPlayer();
        var response = await SendWithServerCrash<ResponseScoutItemExchange>(PostScoutHurryRetry, requestForBetterItem);
        var exchange = response.playerItemExchangeRequest!;
        Assert.Equal(1, exchange.retriesAmount);

        // the player receives the better item
        await SendWithServerCrash<GameResponseBase>(PostScoutFinishExchange, new { });
        var after = await GetPlayer();
        Assert.True(after.playerWallet.Gems < before.playerWallet.Gems);
        Assert.Equal(exchange.newItemConfigId, Assert.Single(FindNewItems(before, after)).itemConfigId);
    }

    static IEnumerable<RuntimeItemData> FindNewItems(PlayerData before, PlayerData after) =>
        after.playerInventory.itemsData.ExceptBy(before.playerInventory.itemsData.Select(static item => item.playerItemId), static item => item.playerItemId);
}
