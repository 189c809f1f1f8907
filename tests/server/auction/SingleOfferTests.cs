using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests auctions in which the player is offered each unit at a single price, and can only take it or leave it.</summary>
public sealed class SingleOfferTests : OperationsTest
{
    SettingsClassicAuctionGameplayData AuctionRules => settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;

    int GetOfferPrice(AuctionUnitData unit) => AuctionRules.GetPriceInBidOrPassAuction(unit.initialValue, unit.bids.Values.Max());

    [Fact]
    public void Bid_or_pass_auction_charges_its_offer_price_whatever_bid_is_reported()
    {
        GiveLevelAndMoney();
        var lot = SendRequest<AuctionUnitsData>(GetAuction, headers: new
        {
            auctionConfigId = "bid_or_pass_1",
            pinConfigId = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId("bid_or_pass_1")!.id,
        });
        var coins = Player.Wallet.sc;
        SendRequest<AuctionFinishData>(PostFinishAuction, new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [0, 1],
            unitsFinalBids = [0, 1],
            chosenItemsData = [.. lot.units[1].items.Select(static item => item.playerItemId)],
        });
        Assert.Equal(GetOfferPrice(lot.units[1]) - LeftoverItemSaleCalculator.GetSalePrice(lot.units[1].items.Skip(6).Sum(static item => item.price),
            settings.Get<SettingsHaulScriptable>().Data.normalProfit), coins - Player.Wallet.sc);
    }

    [Fact]
    public void Nearly_half_of_bid_or_pass_offers_exceed_the_unit_value()
    {
        var lots = new AuctionLotFactory(settings);
        var auction = settings.Get<DatabaseAuctionsScriptable>().GetAuctionById("bid_or_pass_1")!;
        var units = Enumerable.Range(0, 200).SelectMany(_ => lots.CreateLot(auction, 8, Player.Random, Now).units).ToArray();
        Assert.InRange(units.Count(unit => GetOfferPrice(unit) > unit.items.Sum(static item => item.price)) / (float)units.Length, 0.38f, 0.52f);
    }

    /// <summary>The report contains no profits of rivals, so these count as 0. The player has made a profit, and must therefore be first.</summary>
    [Fact]
    public void Player_takes_first_place_in_bid_or_pass_if_no_rival_profits()
    {
        GiveLevelAndMoney();
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
        Player.Get<PlayerTaskData>().season.tasks = [new() { id = "first", taskConfigId = "first", goal = 3 }];
        var lot = SendRequest<AuctionUnitsData>(GetAuction, headers: new
        {
            auctionConfigId = "bid_or_pass_1",
            pinConfigId = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId("bid_or_pass_1")!.id,
        });
        var rivals = lot.units[0].bids.Keys.ToArray();
        foreach (var (index, unit) in lot.units.Index())
        {
            unit.initialValue = 200;
            unit.bids = rivals.ToDictionary(static rival => rival, rival => rival == rivals[2] ? index switch { 0 => 200, 1 => 220, _ => 0 } : 0);
            unit.items = unit.items[..1];
            unit.items[0].price = GetOfferPrice(unit) + (index == 2 ? 400 : 300);
        }
        SendRequest<AuctionFinishData>(PostFinishAuction,
            new FinishAuctionRequest { playerAuctionId = lot.playerAuctionId, boughtUnits = [0, 0, 1], unitsFinalBids = [.. lot.units.Select(GetOfferPrice)] });
        Assert.Equal(1, Player.Get<PlayerTaskData>().season.tasks[0].progress);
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
        var rules = new SettingsClassicAuctionGameplayData { bidIncrements = [new() { maxValue = 1000, increment = 10 }] };
        Assert.Equal(expectedOffer, rules.GetPriceInBidOrPassAuction(initialValue, highestRivalLimit));
    }

    [Fact]
    public void Dutch_auction_unit_cannot_cost_less_than_the_first_rival_would_pay()
    {
        GiveLevelAndMoney();
        var lot = SendRequest<AuctionUnitsData>(GetAuction, headers: new
        {
            auctionConfigId = "dutch_1",
            pinConfigId = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId("dutch_1")!.id,
        });
        Assert.All(lot.units, static unit => Assert.True(unit.initialValue > unit.bids.Values.Max()));
        var (unit, coins) = (lot.units[0], Player.Wallet.sc);
        SendRequest<AuctionFinishData>(PostFinishAuction, new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [1],
            unitsFinalBids = [1],
            chosenItemsData = [.. unit.items.Select(static item => item.playerItemId)],
        });
        var paid = coins - Player.Wallet.sc
            + LeftoverItemSaleCalculator.GetSalePrice(unit.items.Skip(6).Sum(static item => item.price),
                settings.Get<SettingsHaulScriptable>().Data.normalProfit);
        Assert.Equal(AuctionRules.GetLowestDutchAuctionPrice(unit.initialValue, unit.bids.Values.Max()), paid);
        Assert.InRange(paid, 1, unit.bids.Values.Max());
    }

    [Fact]
    public void Won_Big_5_item_is_stored_even_if_the_storage_is_full()
    {
        GiveLevelAndMoney();
        var lot = SendRequest<AuctionUnitsData>(GetAuction, headers: new
        {
            auctionConfigId = "lost_temple_1",
            pinConfigId = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId("lost_temple_1")!.id,
        });
        Assert.Equal("sun_mask", Assert.Single(Assert.Single(lot.units).items).itemConfigId);
        Player.Inventory.itemsLimitCount = 0;
        SendRequest<AuctionFinishData>(PostFinishAuction,
            new FinishAuctionRequest { playerAuctionId = lot.playerAuctionId, boughtUnits = [1], unitsFinalBids = [1] });
        Assert.Contains(Player.Inventory.itemsData, static item => item.itemConfigId == "sun_mask");
    }
}
