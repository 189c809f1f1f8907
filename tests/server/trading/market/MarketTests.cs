using Vantor.UI;

using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class MarketTests : OperationsTest
{
    readonly string marketId;

    public MarketTests()
    {
        marketId = OpenBuilding("globalmarket_path", level: 3);
        (Player.Status.level, Player.Wallet.sc, Player.Profile.username) = (20, 1_000_000, "Ada");
    }

    ResponseGetGlobalMarketNegotiations GetDeals() =>
        SendRequest<ResponseGetGlobalMarketNegotiations>(GetMarketNegotiations, headers: new { playerBuildingId = marketId });

    NegotiationSaveData? FindOwnDeal(string negotiationId) => Array.Find(GetDeals().playerNegotiations, deal => deal.negotiationId == negotiationId);

    NegotiationSaveData[] ListDeals(TypeNegotiation type, params FilterData[] filters) =>
        SendRequest<ResponseGetGlobalMarketTypeNegotiationsList>(PostGlobalMarketTypeNegotiationList,
            new { playerBuildingId = marketId, negotiationType = (int)type, filters }).negotiationsList;

    NegotiationSaveData PublishDeal(TypeNegotiation type, RuntimeItemData item, double priceFactor, int slotNumber = 1) =>
        SendRequest<ResponsePostAddMarketNegotiation>(PostAddMarketNegotiation, new
        {
            playerBuildingId = marketId, negotiationType = (int)type, slotNumber, item.playerItemId, item.itemConfigId,
            negotiationValue = Currencies.CreateCost(CurrencyType.SC, (int)(priceFactor * item.price)),
        }).marketNegotiation!;

    ResponsePostAcceptNegotiation AcceptDeal(NegotiationSaveData deal, string playerItemId) =>
        SendRequest<ResponsePostAcceptNegotiation>(PostAcceptMarketNegotiation,
            new { playerBuildingId = marketId, negotiationUserId = deal.userId, deal.negotiationId, playerItemId });

    void SendDealRequest(EndpointType operation, string negotiationId) => SendRequest<object>(operation, new { playerBuildingId = marketId, negotiationId });

    [Fact]
    public void Market_offer_20_percent_above_the_price_sells_and_pays_once()
    {
        Assert.Equal(6, GetDeals().playerGlobalMarket.slots.Length);
        var watch = GiveItem("pocket_watch");
        var id = PublishDeal(TypeNegotiation.OFFER, watch, 1.2).negotiationId!;
        Assert.DoesNotContain(watch, Player.Inventory.itemsData);
        Assert.Throws<ApiException>(() => PublishDeal(TypeNegotiation.OFFER, GiveItem("pocket_watch"), 1));
        Now = Now.AddDays(1.5);
        var sold = FindOwnDeal(id)!;
        Assert.True(sold.successful && sold.username.Length > 0 && sold.username != "Ada");
        // tries to take the item back, which isn't possible any more, because it is sold
        Assert.Throws<ApiException>(() => SendDealRequest(PostRemoveMarketNegotiation, id));
        SendDealRequest(PostRenewMarketNegotiation, id);
        var coins = Player.Wallet.sc;
        for (var time = 0; time < 2; time++)
            SendDealRequest(PostCollectMarketNegotiation, id);
        // the player must get the demanded price, which is higher than what the pawnshop usually pays
        Assert.Equal(coins + (int)(1.08 * watch.price), Player.Wallet.sc);
        Assert.Null(FindOwnDeal(id));
    }

    [Fact]
    public void Removing_a_market_deal_returns_its_item_or_coins()
    {
        var watch = GiveItem("pocket_watch");
        foreach (var priceFactor in (double[])[0.4, 1.5])
            Assert.Throws<ApiException>(() => PublishDeal(TypeNegotiation.OFFER, GiveItem("pocket_watch"), priceFactor));
        var ids = Enumerable.Range(1, 5).Select(slot => PublishDeal(TypeNegotiation.OFFER, GiveItem("pocket_watch"), 1.4, slot).negotiationId!).ToArray();
        Now = Now.AddDays(5);
        var expiredDeals = GetDeals().playerNegotiations.Where(deal => deal.HasExpired(Now)).ToArray();
        Assert.NotEmpty(expiredDeals);
        SendDealRequest(PostRenewMarketNegotiation, expiredDeals[0].negotiationId!);
        Assert.Equal(Now.AddHours(96), FindOwnDeal(expiredDeals[0].negotiationId!)!.endDateTime);
        var count = Player.Inventory.itemsData.Count;
        SendDealRequest(PostRemoveMarketNegotiation, expiredDeals[0].negotiationId!);
        Assert.Equal(count + 1, Player.Inventory.itemsData.Count);
        Assert.Throws<ApiException>(() => SendDealRequest(PostRemoveMarketNegotiation, expiredDeals[0].negotiationId!));

        var coins = Player.Wallet.sc;
        var slotNumber = expiredDeals[0].slotNumber;
        Assert.Throws<ApiException>(() => PublishDeal(TypeNegotiation.REQUISITION, Unknown("jade_frog"), 1, slotNumber));
        var wish = PublishDeal(TypeNegotiation.REQUISITION, watch, 1, slotNumber);
        Assert.Equal(coins - watch.price - (int)(0.1f * watch.price), Player.Wallet.sc);
        SendDealRequest(PostRemoveMarketNegotiation, wish.negotiationId!);
        Assert.Equal(coins, Player.Wallet.sc);

        static RuntimeItemData Unknown(string kind) => settings.Get<DatabaseItemsScriptable>().CreateRuntimeItem("", kind, default);
    }

    [Fact]
    public void Market_purchase_request_above_the_item_price_is_fulfilled()
    {
        var watch = GiveItem("pocket_watch");
        var id = PublishDeal(TypeNegotiation.REQUISITION, watch, 1.34).negotiationId!;
        Now = Now.AddDays(1.5);
        var count = Player.Inventory.itemsData.Count;
        SendDealRequest(PostCollectMarketNegotiation, id);
        Assert.Equal((count + 1, "pocket_watch"), (Player.Inventory.itemsData.Count, Player.Inventory.itemsData[^1].itemConfigId));
    }

    [Fact]
    public void Items_bought_on_the_market_cannot_be_appraised_in_the_college()
    {
        var college = OpenBuilding("college_path");
        var wish = PublishDeal(TypeNegotiation.REQUISITION, GiveItem("pocket_watch"), 1.34).negotiationId!;
        var offer = ListDeals(TypeNegotiation.OFFER).First(static deal => ItemValueCalculator.GetAppraisalStatusItem(settings.Get<DatabaseItemsScriptable>()
            .GetItemById(deal.itemData!.itemConfigId)!.Data) == AppraisalStatus.UNAPPRAISED);
        AcceptDeal(offer, "");
        Try();
        Now = Now.AddDays(1.5);
        SendDealRequest(PostCollectMarketNegotiation, wish);
        Try();

        void Try() => AssertRefused(PostItemToCollege, new { playerBuildingId = college, slotNumber = 1, Player.Inventory.itemsData[^1].playerItemId });
    }

    [Fact]
    public void Bot_market_deals_have_expected_prices_and_can_be_accepted_only_once()
    {
        var offers = ListDeals(TypeNegotiation.OFFER);
        Assert.Equal(30, offers.Length);
        Assert.All(offers, static deal => Assert.InRange((double)deal.negotiationValue!.price / deal.itemData!.price, 1.05, 1.51));
        Assert.Equal(offers.Select(static deal => deal.negotiationId), ListDeals(TypeNegotiation.OFFER).Select(static deal => deal.negotiationId));
        var rarity = settings.Get<DatabaseItemsScriptable>().GetItemById(offers[0].itemData!.itemConfigId)!.Data.rarity;
        Assert.All(ListDeals(TypeNegotiation.OFFER, new FilterData(ItemFilter.RARITY, $"{rarity}")),
            deal => Assert.Equal(rarity, settings.Get<DatabaseItemsScriptable>().GetItemById(deal.itemData!.itemConfigId)!.Data.rarity));

        var coins = Player.Wallet.sc;
        Assert.Equal(offers[0].itemData!.itemConfigId, AcceptDeal(offers[0], offers[0].itemData!.playerItemId).itemData!.itemConfigId);
        Assert.Equal(coins - offers[0].negotiationValue!.price, Player.Wallet.sc);
        Assert.True(AcceptDeal(offers[0], "").negotiationFailed);
        Assert.DoesNotContain(offers[0].negotiationId, ListDeals(TypeNegotiation.OFFER).Select(static deal => deal.negotiationId));

        var wish = ListDeals(TypeNegotiation.REQUISITION)[0];
        Assert.InRange((double)wish.negotiationValue!.price / wish.itemData!.price, 0.8, 1.11);
        Assert.Throws<ApiException>(() => AcceptDeal(wish, GiveItem(wish.itemData!.itemConfigId, ItemState.DIRTY).playerItemId));
        coins = Player.Wallet.sc;
        AcceptDeal(wish, GiveItem(wish.itemData.itemConfigId).playerItemId);
        Assert.Equal(coins + wish.negotiationValue.price, Player.Wallet.sc);

        // accepts a deal one minute after its end, which must work, because the player may have had to buy coins first
        Now = offers[2].endDateTime!.Value.AddMinutes(1);
        Assert.False(AcceptDeal(offers[2], "").negotiationFailed);

        // accepts a deal two days after its end, which must fail
        Now = Now.AddDays(2);
        Assert.True(AcceptDeal(offers[1], "").negotiationFailed);
    }

    [Fact]
    public void Listed_market_deals_stay_available_after_other_deals_and_level_ups()
    {
        // advances the clock to the hour of the day with the most deals
        Now = Now.AddHours(10);
        var first = ListDeals(TypeNegotiation.OFFER);
        // finds deals that only appear with a filter, because the unfiltered list doesn't contain all
        var hidden = Enum.GetValues<Rarity>().SelectMany(rarity => ListDeals(TypeNegotiation.OFFER, new FilterData(ItemFilter.RARITY, $"{rarity}")))
            .ExceptBy(first.Select(static deal => deal.negotiationId), static deal => deal.negotiationId).ToArray();
        Assert.NotEmpty(hidden);
        Array.ForEach(first[..5], Take);
        var moved = ListDeals(TypeNegotiation.OFFER);
        Player.Status.level += 2;
        foreach (var deal in moved.UnionBy(hidden, static deal => deal.negotiationId))
            Take(deal);

        void Take(NegotiationSaveData deal)
        {
            Player.Inventory.itemsData.Clear();
            Assert.False(AcceptDeal(deal, "").negotiationFailed);
        }
    }

    [Fact]
    public void Published_market_price_keeps_no_extra_data_from_the_request()
    {
        var watch = GiveItem("pocket_watch");
        var price = Currencies.CreateCost(CurrencyType.SC, watch.price);
        price.gameProductId = "a long story";
        var deal = SendRequest<ResponsePostAddMarketNegotiation>(PostAddMarketNegotiation, new
        {
            playerBuildingId = marketId,
            negotiationType = (int)TypeNegotiation.OFFER,
            slotNumber = 1,
            watch.playerItemId,
            watch.itemConfigId,
            negotiationValue = price,
        }).marketNegotiation!;
        Assert.Equal((watch.price, null), (deal.negotiationValue!.price, deal.negotiationValue.gameProductId));
    }

    [Fact]
    public void Second_buyer_of_a_market_offer_is_refused_and_pays_nothing()
    {
        var ada = Player.Id;
        var deal = PublishDeal(TypeNegotiation.OFFER, GiveItem("pocket_watch"), 1.4);
        var others = new[] { "bob", "eve" }.Select(name =>
        {
            var player = new Player(name, database, 3, Player.SharedRecords);
            new NewPlayerFactory(settings).CreatePlayerIfMissing(player, Now);
            (player.Wallet.sc, player.Profile.username) = (100_000, name);
            var building = player.City.buildingsData.First(static savedBuilding => savedBuilding.buildingType == BuildingType.GLOBALMARKET);
            building.cityBuildingStatus = BuildingStatus.NORMAL;
            return player;
        }).ToArray();
        var responses = others.Select(player => (ResponsePostAcceptNegotiation)operationsByPath["market/accept-negotiation"].Handler(player, new ApiRequest(
            new Microsoft.AspNetCore.Http.HeaderDictionary(),
            Encoding.UTF8.GetBytes(GameJson.Serialize(new { negotiationUserId = ada, deal.negotiationId, playerItemId = "" })), Now))).ToArray();
        Assert.Equal([false, true], responses.Select(static response => response.negotiationFailed));
        Assert.Equal((100_000 - deal.negotiationValue!.price, 100_000), (others[0].Wallet.sc, others[1].Wallet.sc));
        Assert.Equal("bob", FindOwnDeal(deal.negotiationId!)!.username);
        SendDealRequest(PostCollectMarketNegotiation, deal.negotiationId!);
        Assert.Equal(1_000_000 + deal.GetValueWithTax(), Player.Wallet.sc);
    }
}
