namespace Tests.Server;

/// <summary>Tests auctions in which the player is offered each unit at a single price, and can only take it or leave it.</summary>
public sealed class SingleOfferTests : AuctionTest
{
    /// <summary>Returns the price at which a bid-or-pass auction offers a unit to the player.</summary>
    static int GetOfferPrice(AuctionUnitData unit) => BiddingSettings.GetPriceInBidOrPassAuction(unit.initialValue, unit.bids.Values.Max());

    /// <summary>Reports that the player has bought only this unit, for one coin. Returns the coins that the server has charged for it.</summary>
    int BuyUnitForOneCoin(AuctionUnitsData lot, int unitIndex)
    {
        var coinsBefore = Player.Wallet.Coins;
        ReportResult(CreateReportForOneUnit(lot, unitIndex, reportedBid: 1));

        // the player has also received coins for the items that didn't fit on the car
        var salePrice = GetSalePrice(lot.units[unitIndex].items.Skip(CarSlots));
        return coinsBefore + salePrice - Player.Wallet.Coins;
    }

    [Fact]
    public void Bid_or_pass_auction_charges_its_offer_price_whatever_bid_is_reported()
    {
        GiveLevelAndMoney();
        var lot = EnterAuction("bid_or_pass_1");
        Assert.Equal(GetOfferPrice(lot.units[1]), BuyUnitForOneCoin(lot, unitIndex: 1));
    }

    [Fact]
    public void Nearly_half_of_bid_or_pass_offers_exceed_the_unit_value()
    {
        // collects the units of 200 auctions, because their items and prices are random
        var lotFactory = new AuctionLotFactory(settings);
        var auction = settings.Get<DatabaseAuctionsScriptable>().GetAuctionById("bid_or_pass_1")!;
        var units = new List<AuctionUnitData>();
        for (var auctionCount = 0; auctionCount < 200; auctionCount++)
            units.AddRange(lotFactory.CreateLot(auction, playerLevel: 8, Player.Random, Now).units);

        // the player would lose money with an offer that is higher than the value of the unit's items
        var tooExpensiveUnits = units.FindAll(static unit => GetOfferPrice(unit) > unit.items.Sum(static item => item.price));
        var tooExpensiveFraction = tooExpensiveUnits.Count / (float)units.Count;
        Assert.InRange(tooExpensiveFraction, 0.38f, 0.52f);
    }

    [Fact]
    public void Player_takes_first_place_in_bid_or_pass_if_no_rival_profits()
    {
        GiveLevelAndMoney();
        StartFirstPlaceTask();
        var lot = EnterAuction("bid_or_pass_1");

        // a rival could earn 600 coins with the first two units together; the player can earn 400 with the third one
        var rival = lot.units[0].bids.Keys.First();
        PrepareUnit(lot.units[0], rivalLimit: 200, profit: 300);
        PrepareUnit(lot.units[1], rivalLimit: 220, profit: 300);
        PrepareUnit(lot.units[2], rivalLimit: 0, profit: 400);

        // only the player buys a unit, so the rival earns nothing, and the player must be first with 400 coins
        var thirdUnitPrice = GetOfferPrice(lot.units[2]);
        ReportResult(CreateReportForOneUnit(lot, unitIndex: 2, reportedBid: thirdUnitPrice));
        Assert.Equal(1, FirstPlaceCount);

        // leaves a single item in the unit, which is worth more than the unit costs
        void PrepareUnit(AuctionUnitData unit, int rivalLimit, int profit)
        {
            // the price is the initial value, unless the rival would pay that much; then it is higher
            unit.initialValue = 200;
            unit.bids = new() { [rival] = rivalLimit };
            var price = GetOfferPrice(unit);

            unit.items = unit.items[..1];
            unit.items[0].price = price + profit;
        }
    }

    /// <summary>
    /// The rivals raise the price while any of them can pay the next step. The player is offered the first price that is too high for all of them.
    /// </summary>
    [Theory]
    [InlineData(100, 90, 100)]
    [InlineData(100, 100, 110)]
    [InlineData(100, 135, 140)]
    public void Bid_or_pass_offer_is_the_lowest_price_above_all_rival_limits(int initialValue, int highestRivalLimit, int expectedOffer)
    {
        var biddingSettings = new SettingsClassicAuctionGameplayData { bidIncrements = [new() { maxValue = 1000, increment = 10 }] };
        Assert.Equal(expectedOffer, biddingSettings.GetPriceInBidOrPassAuction(initialValue, highestRivalLimit));
    }

    [Fact]
    public void Dutch_auction_unit_cannot_cost_less_than_the_first_rival_would_pay()
    {
        GiveLevelAndMoney();
        var lot = EnterAuction("dutch_1");

        // the price falls, so it must begin above the limits of all rivals
        Assert.All(lot.units, static unit => Assert.True(unit.initialValue > unit.bids.Values.Max()));

        // the player reports a price of one coin, but must pay the price at which the first rival would have bought the unit
        var unit = lot.units[0];
        var highestRivalLimit = unit.bids.Values.Max();
        var firstRivalPrice = BiddingSettings.GetLowestDutchAuctionPrice(unit.initialValue, highestRivalLimit);
        var paidPrice = BuyUnitForOneCoin(lot, unitIndex: 0);
        Assert.Equal(firstRivalPrice, paidPrice);

        // no rival would pay more than the highest limit
        Assert.InRange(paidPrice, 1, highestRivalLimit);
    }

    [Fact]
    public void Won_Big_5_item_is_stored_even_if_the_storage_is_full()
    {
        GiveLevelAndMoney();
        var lot = EnterAuction("lost_temple_1");

        // the only unit contains a single item, which belongs to a "Big 5" collection
        var unit = Assert.Single(lot.units);
        Assert.Equal("sun_mask", Assert.Single(unit.items).itemConfigId);

        // the storage has no room for any item; if the game is closed early, its report therefore names no item to take home
        Player.Inventory.itemsLimitCount = 0;
        var report = CreateReport(lot, reportedBid: 1);
        report.chosenItemsData.Clear();
        ReportResult(report);
        Assert.Contains(Player.Inventory.itemsData, static item => item.itemConfigId == "sun_mask");
    }
}
