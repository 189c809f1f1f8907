using Vantor.UI;

using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class MarketTests : OperationsTest
{
    const int InitialCoins = 1_000_000;

    /// <summary>The coins of each player who buys something from the first one.</summary>
    const int BuyerCoins = 100_000;

    public MarketTests()
    {
        OpenBuilding("globalmarket_path", level: 3);
        Player.Status.level = 20;
        Player.Wallet.Coins = InitialCoins;
        Player.Profile.username = "Ada";
    }

    static DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    string MarketId => GetBuilding("globalmarket_path").playerBuildingId;

    ResponseGetGlobalMarketNegotiations EnterMarket() =>
        SendRequest<ResponseGetGlobalMarketNegotiations>(GetMarketNegotiations, headers: new { playerBuildingId = MarketId });

    NegotiationSaveData? FindOwnDeal(string negotiationId) =>
        Array.Find(EnterMarket().playerNegotiations, deal => deal.negotiationId == negotiationId);

    /// <summary>Lists the deals of other players.</summary>
    NegotiationSaveData[] ListDeals(TypeNegotiation type, params FilterData[] filters) =>
        SendRequest<ResponseGetGlobalMarketTypeNegotiationsList>(PostGlobalMarketTypeNegotiationList,
            new { playerBuildingId = MarketId, negotiationType = (int)type, filters }).negotiationsList;

    /// <summary>Publishes a deal of the player.</summary>
    /// <param name="item">The item that the player sells or, for a requisition, any item of the kind that the player wants to buy.</param>
    /// <param name="priceFactor">The price of the deal, as a factor of the item's price.</param>
    NegotiationSaveData PublishDeal(TypeNegotiation type, RuntimeItemData item, double priceFactor, int slotNumber = 1) =>
        PublishDeal(type, item, Currencies.CreateCost(CurrencyType.SC, (int)(priceFactor * item.price)), slotNumber);

    NegotiationSaveData PublishDeal(TypeNegotiation type, RuntimeItemData item, CostData price, int slotNumber = 1) =>
        SendRequest<ResponsePostAddMarketNegotiation>(PostAddMarketNegotiation, new
        {
            playerBuildingId = MarketId,
            negotiationType = (int)type,
            slotNumber,
            item.playerItemId,
            item.itemConfigId,
            negotiationValue = price,
        }).marketNegotiation!;

    /// <summary>Buys the item that another player offers.</summary>
    ResponsePostAcceptNegotiation AcceptOffer(NegotiationSaveData deal) => AcceptDeal(deal, soldItemId: "");

    /// <summary>Sells an item to another player who has asked for it.</summary>
    ResponsePostAcceptNegotiation AcceptRequisition(NegotiationSaveData deal, RuntimeItemData soldItem) => AcceptDeal(deal, soldItem.playerItemId);

    ResponsePostAcceptNegotiation AcceptDeal(NegotiationSaveData deal, string soldItemId) =>
        SendRequest<ResponsePostAcceptNegotiation>(PostAcceptMarketNegotiation,
            new { playerBuildingId = MarketId, negotiationUserId = deal.userId, deal.negotiationId, playerItemId = soldItemId });

    /// <summary>Asks for a watch at such a high price that another player sells one within 1.5 days. Returns the id of the deal.</summary>
    string PublishGenerousRequisition() => PublishDeal(TypeNegotiation.REQUISITION, GiveItem("pocket_watch"), priceFactor: 1.34).negotiationId!;

    void RenewDeal(string negotiationId) => SendDealRequest(PostRenewMarketNegotiation, negotiationId);

    void RemoveDeal(string negotiationId) => SendDealRequest(PostRemoveMarketNegotiation, negotiationId);

    /// <summary>Collects the money or the item from a deal that another player has accepted.</summary>
    void CollectDeal(string negotiationId) => SendDealRequest(PostCollectMarketNegotiation, negotiationId);

    void SendDealRequest(EndpointType operation, string negotiationId) => SendRequest<object>(operation, new { playerBuildingId = MarketId, negotiationId });

    [Fact]
    public void Market_offer_20_percent_above_the_price_sells_and_pays_once()
    {
        const double priceFactor = 1.2;
        const double factorAfterTax = 0.9;

        // the market has six slots; the watch leaves the storage, and no other deal can use its slot
        Assert.Equal(6, EnterMarket().playerGlobalMarket.slots.Length);
        var watch = GiveItem("pocket_watch");
        var dealId = PublishDeal(TypeNegotiation.OFFER, watch, priceFactor).negotiationId!;
        Assert.DoesNotContain(watch, Player.Inventory.itemsData);
        Assert.Throws<ApiException>(() => PublishDeal(TypeNegotiation.OFFER, GiveItem("pocket_watch"), priceFactor: 1));

        // 1.5 days later, another player has bought the watch
        Now = Now.AddDays(1.5);
        var soldDeal = FindOwnDeal(dealId)!;
        Assert.True(soldDeal.successful);
        Assert.NotEmpty(soldDeal.username);
        Assert.NotEqual(Player.Profile.username, soldDeal.username); // this is the buyer's name now

        // the player can't take the sold watch back, and renewing the deal has no effect
        Assert.Throws<ApiException>(() => RemoveDeal(dealId));
        RenewDeal(dealId);

        // the player gets the price without the tax, and only once
        var coinsBefore = Player.Wallet.Coins;
        CollectDeal(dealId);
        CollectDeal(dealId);
        var receivedPrice = (int)(priceFactor * factorAfterTax * watch.price);
        Assert.Equal(coinsBefore + receivedPrice, Player.Wallet.Coins);
        Assert.Null(FindOwnDeal(dealId));
    }

    [Fact]
    public void Market_refuses_offers_far_from_the_item_price()
    {
        // the first price is much too low, and the second one too high
        Assert.Throws<ApiException>(() => PublishDeal(TypeNegotiation.OFFER, GiveItem("pocket_watch"), priceFactor: 0.4));
        Assert.Throws<ApiException>(() => PublishDeal(TypeNegotiation.OFFER, GiveItem("pocket_watch"), priceFactor: 1.5));
    }

    [Fact]
    public void Expired_market_offer_can_be_renewed_or_removed()
    {
        const int daysUntilExpiry = 4;

        // the price is so high that not all of these offers find a buyer in time
        for (var slotNumber = 1; slotNumber <= 5; slotNumber++)
            PublishDeal(TypeNegotiation.OFFER, GiveItem("pocket_watch"), priceFactor: 1.4, slotNumber);
        Now = Now.AddDays(daysUntilExpiry + 1);
        var expiredDeal = EnterMarket().playerNegotiations.First(deal => deal.HasExpired(Now));
        var dealId = expiredDeal.negotiationId!;

        // a renewed offer lasts as long as a new one
        RenewDeal(dealId);
        Assert.Equal(Now.AddDays(daysUntilExpiry), FindOwnDeal(dealId)!.endDateTime);

        // the player gets the item back, but only once
        var itemCountBefore = Player.Inventory.itemsData.Count;
        RemoveDeal(dealId);
        Assert.Equal(itemCountBefore + 1, Player.Inventory.itemsData.Count);
        Assert.Throws<ApiException>(() => RemoveDeal(dealId));
    }

    [Fact]
    public void Market_offer_published_while_the_clock_was_ahead_does_not_last_longer()
    {
        const int daysUntilExpiry = 4;

        // the clock is two weeks ahead while the player publishes an offer, and is then corrected
        Now = Now.AddDays(14);
        var dealId = PublishDeal(TypeNegotiation.OFFER, GiveItem("pocket_watch"), priceFactor: 1).negotiationId!;
        Now = Now.AddDays(-14);
        Assert.Equal(Now.AddDays(daysUntilExpiry), FindOwnDeal(dealId)!.endDateTime);
    }

    [Fact]
    public void Removing_a_market_requisition_returns_its_coins()
    {
        // the player can't ask for an item of a kind that doesn't exist
        var unknownItem = Items.CreateRuntimeItem("", "jade_frog", default);
        Assert.Throws<ApiException>(() => PublishDeal(TypeNegotiation.REQUISITION, unknownItem, priceFactor: 1));

        // the player asks for another watch, and pays its price and a tax of 10 % in advance
        var coinsBefore = Player.Wallet.Coins;
        var watch = GiveItem("pocket_watch");
        var deal = PublishDeal(TypeNegotiation.REQUISITION, watch, priceFactor: 1);
        var tax = (int)(0.1f * watch.price);
        Assert.Equal(coinsBefore - watch.price - tax, Player.Wallet.Coins);

        // the player gets everything back, including the tax
        RemoveDeal(deal.negotiationId!);
        Assert.Equal(coinsBefore, Player.Wallet.Coins);
    }

    [Fact]
    public void Market_purchase_request_above_the_item_price_is_fulfilled()
    {
        // the player asks for a watch at a high price, and another player sells one within 1.5 days
        var dealId = PublishGenerousRequisition();
        Now = Now.AddDays(1.5);

        var itemCountBefore = Player.Inventory.itemsData.Count;
        CollectDeal(dealId);
        Assert.Equal(itemCountBefore + 1, Player.Inventory.itemsData.Count);
        Assert.Equal("pocket_watch", Player.Inventory.itemsData[^1].itemConfigId);
    }

    [Fact]
    public void Items_bought_on_the_market_cannot_be_appraised_in_the_college()
    {
        // the player asks for a watch, and at once buys another item, which could usually be appraised
        var collegeId = OpenBuilding("college_path");
        var requisitionId = PublishGenerousRequisition();
        var offer = ListDeals(TypeNegotiation.OFFER).First(IsForAppraisableKind);
        AcceptOffer(offer);
        AssertNewestItemCannotBeAppraised();

        // 1.5 days later, the player receives the watch
        Now = Now.AddDays(1.5);
        CollectDeal(requisitionId);
        AssertNewestItemCannotBeAppraised();

        static bool IsForAppraisableKind(NegotiationSaveData deal)
        {
            var kind = Items.GetItemById(deal.itemData!.itemConfigId)!.Data;
            return ItemValueCalculator.GetAppraisalStatusItem(kind) == AppraisalStatus.UNAPPRAISED;
        }

        void AssertNewestItemCannotBeAppraised() =>
            AssertRefused(PostItemToCollege, new { playerBuildingId = collegeId, slotNumber = 1, Player.Inventory.itemsData[^1].playerItemId });
    }

    [Fact]
    public void Market_lists_30_bot_offers_with_expected_prices()
    {
        // made-up players ask for about 5 to 50 % more than the normal price of an item
        var offers = ListDeals(TypeNegotiation.OFFER);
        Assert.Equal(30, offers.Length);
        Assert.All(offers, static deal => Assert.InRange(GetPriceFactor(deal), 1.05, 1.51));

        // the next request must list the same offers
        Assert.Equal(offers.Select(static deal => deal.negotiationId), ListDeals(TypeNegotiation.OFFER).Select(static deal => deal.negotiationId));

        // with a filter, the market lists only items of this rarity
        var rarity = GetRarity(offers[0]);
        Assert.All(ListDeals(TypeNegotiation.OFFER, CreateRarityFilter(rarity)), deal => Assert.Equal(rarity, GetRarity(deal)));

        static Rarity GetRarity(NegotiationSaveData deal) => Items.GetItemById(deal.itemData!.itemConfigId)!.Data.rarity;
    }

    /// <summary>Returns the price of a deal as a factor of the item's normal price.</summary>
    static double GetPriceFactor(NegotiationSaveData deal) => (double)deal.negotiationValue!.price / deal.itemData!.price;

    static FilterData CreateRarityFilter(Rarity rarity) => new(ItemFilter.RARITY, $"{rarity}");

    [Fact]
    public void Bot_market_offer_can_be_accepted_once_until_shortly_after_its_end()
    {
        var offers = ListDeals(TypeNegotiation.OFFER);
        var acceptedOffer = offers[0];
        var coinsBefore = Player.Wallet.Coins;
        Assert.Equal(acceptedOffer.itemData!.itemConfigId, AcceptOffer(acceptedOffer).itemData!.itemConfigId);
        Assert.Equal(coinsBefore - acceptedOffer.negotiationValue!.price, Player.Wallet.Coins);

        // the accepted offer is gone
        Assert.True(AcceptOffer(acceptedOffer).negotiationFailed);
        Assert.DoesNotContain(acceptedOffer.negotiationId, ListDeals(TypeNegotiation.OFFER).Select(static deal => deal.negotiationId));

        // an offer is still valid one minute after its end, because the player may have had to buy coins first
        var justEndedOffer = offers[2];
        Now = justEndedOffer.endDateTime!.Value.AddMinutes(1);
        Assert.False(AcceptOffer(justEndedOffer).negotiationFailed);

        // two days later, it is too late
        var endedOffer = offers[1];
        Now = Now.AddDays(2);
        Assert.True(AcceptOffer(endedOffer).negotiationFailed);
    }

    [Fact]
    public void Bot_market_requisition_pays_for_an_undamaged_item()
    {
        // a made-up player asks for an item, and pays about its normal price
        var requisition = ListDeals(TypeNegotiation.REQUISITION)[0];
        Assert.InRange(GetPriceFactor(requisition), 0.8, 1.11);

        // a dirty item isn't accepted
        var requestedKind = requisition.itemData!.itemConfigId;
        Assert.Throws<ApiException>(() => AcceptRequisition(requisition, GiveItem(requestedKind, ItemState.DIRTY)));

        // an undamaged one is paid
        var coinsBefore = Player.Wallet.Coins;
        AcceptRequisition(requisition, GiveItem(requestedKind));
        Assert.Equal(coinsBefore + requisition.negotiationValue!.price, Player.Wallet.Coins);
    }

    [Fact]
    public void Listed_market_deals_stay_available_after_other_deals_and_level_ups()
    {
        // at this hour of the day, there are the most deals
        Now = Now.AddHours(10);
        var firstList = ListDeals(TypeNegotiation.OFFER);

        // the list is too short for all deals, so some of them appear only with a filter
        var dealsOfAllRarities = Enum.GetValues<Rarity>().SelectMany(rarity => ListDeals(TypeNegotiation.OFFER, CreateRarityFilter(rarity)));
        var idsInFirstList = firstList.Select(static deal => deal.negotiationId);
        var hiddenDeals = dealsOfAllRarities.ExceptBy(idsInFirstList, static deal => deal.negotiationId).ToArray();
        Assert.NotEmpty(hiddenDeals);

        // after the player has accepted five deals, others take their places in the list
        foreach (var deal in firstList[..5])
            AssertCanAccept(deal);
        var secondList = ListDeals(TypeNegotiation.OFFER);

        // at a higher level, the server lists other deals, but all those that the player has seen must stay valid
        Player.Status.level += 2;
        foreach (var deal in secondList.UnionBy(hiddenDeals, static deal => deal.negotiationId))
            AssertCanAccept(deal);

        void AssertCanAccept(NegotiationSaveData deal)
        {
            Player.Inventory.itemsData.Clear(); // makes room for the item
            Assert.False(AcceptOffer(deal).negotiationFailed);
        }
    }

    [Fact]
    public void Published_market_price_keeps_no_extra_data_from_the_request()
    {
        var watch = GiveItem("pocket_watch");
        var price = Currencies.CreateCost(CurrencyType.SC, watch.price);
        price.gameProductId = "any text"; // a price in coins has no product, so the server must not store this
        var deal = PublishDeal(TypeNegotiation.OFFER, watch, price);
        Assert.Equal(watch.price, deal.negotiationValue!.price);
        Assert.Null(deal.negotiationValue.gameProductId);
    }

    [Fact]
    public void Second_buyer_of_a_market_offer_is_refused_and_pays_nothing()
    {
        var seller = Player;
        var deal = PublishDeal(TypeNegotiation.OFFER, GiveItem("pocket_watch"), priceFactor: 1.4);

        // the first buyer gets the item
        ChangeToBuyer("bob");
        Assert.False(AcceptOffer(deal).negotiationFailed);
        Assert.Equal(BuyerCoins - deal.negotiationValue!.price, Player.Wallet.Coins);

        // the second one comes too late, and keeps all coins
        ChangeToBuyer("eve");
        Assert.True(AcceptOffer(deal).negotiationFailed);
        Assert.Equal(BuyerCoins, Player.Wallet.Coins);

        // the seller sees who has bought the item, and gets the price
        Player = seller;
        Assert.Equal("bob", FindOwnDeal(deal.negotiationId!)!.username);
        CollectDeal(deal.negotiationId!);
        var receivedPrice = deal.GetValueWithTax();
        Assert.Equal(InitialCoins + receivedPrice, Player.Wallet.Coins);
    }

    /// <summary>Lets another player, who has 100 000 coins, send the next requests.</summary>
    void ChangeToBuyer(string name)
    {
        Player = CreateOtherPlayer(name);
        Player.Wallet.Coins = BuyerCoins;
        Player.Profile.username = name;
        OpenBuilding("globalmarket_path");
    }
}
