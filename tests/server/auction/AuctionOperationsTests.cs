using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests the lots that the server creates for auctions, and how it checks the reports about their results.</summary>
public sealed class AuctionOperationsTests : AuctionTest
{
    const int EntryEnergy = 3;

    /// <summary>The coins that the player earns in the test about the first place.</summary>
    const int PlayerProfit = 400;

    /// <summary>Checks that the entry into one auction is no longer paid. The game learns this from the response, and would otherwise let the player return
    /// to the auction.</summary>
    static void AssertPaidEntryHasEnded(GameResponseBase response) => Assert.Equal("", Assert.Single(response.changedAuctionData!).paidEntry);

    [Fact]
    public void Auction_entry_costs_energy_and_the_same_four_rivals_bid_on_each_unit()
    {
        const string auctioneer = "JARROD";

        var energyBefore = Player.Wallet.energy;
        var lot = EnterAuction("coast_1");
        Assert.Equal(energyBefore - EntryEnergy, Player.Wallet.energy);
        Assert.Equal(1, lot.auctionCooldown!.amountPlayed);

        Assert.Equal(2, lot.units.Count);
        var rivals = lot.units[0].bids.Keys;
        Assert.Equal(4, rivals.Count);
        Assert.DoesNotContain(auctioneer, rivals);
        Assert.All(lot.units, unit => Assert.Equal(rivals, unit.bids.Keys));

        // at least one rival must be able to pay the first price of each unit
        Assert.All(lot.units, static unit => Assert.InRange(unit.initialValue, 1, unit.bids.Values.Max()));

        // each item must have a price and an id
        var items = lot.units.SelectMany(static unit => unit.items).ToArray();
        Assert.All(items, static item => Assert.True(item.price > 0));
        Assert.All(items, static item => Assert.NotEmpty(item.playerItemId));
    }

    [Fact]
    public void Repeated_auction_entry_returns_the_same_lot_and_costs_energy_once()
    {
        // sends the same request twice
        var energyBefore = Player.Wallet.energy;
        var lot = EnterAuction("coast_1", entryId: "a");
        var repeatedLot = EnterAuction("coast_1", entryId: "a");
        Assert.Equal(lot.playerAuctionId, repeatedLot.playerAuctionId);
        Assert.Equal(energyBefore - EntryEnergy, Player.Wallet.energy);

        // the stored lot must not contain the player's wallet, which is only part of the response
        Assert.Null(Player.Get<CurrentAuctionRecord>().lot!.playerWallet);

        // with the auction's result, the paid entry ends
        var response = ReportResult(CreateReport(lot, reportedBid: 0));
        AssertPaidEntryHasEnded(response);

        // now, the same request must pay for a new auction
        var newLot = EnterAuction("coast_1", entryId: "a");
        Assert.NotEqual(lot.playerAuctionId, newLot.playerAuctionId);
        Assert.Equal(energyBefore - 2 * EntryEnergy, Player.Wallet.energy);
    }

    [Fact]
    public void Paid_auction_entry_can_be_used_again_after_another_auction()
    {
        // pays for an auction, leaves it before its end, and plays another one
        Player.Status.level = 5;
        EnterAuction("coast_1", entryId: "paid");
        var otherLot = EnterAuction("category_toys", entryId: "other");
        ReportResult(CreateReport(otherLot, reportedBid: 0));

        // the player can return to the first auction without paying again
        var energyBefore = Player.Wallet.energy;
        var lotAfterReturn = EnterAuction("coast_1", entryId: "paid");
        Assert.Equal("paid", lotAfterReturn.auctionCooldown!.paidEntry);
        Assert.Equal(energyBefore, Player.Wallet.energy);

        // the player can return only once, so the paid entry ends when another auction begins
        var nextLot = EnterAuction("category_toys", entryId: "another");
        AssertPaidEntryHasEnded(nextLot);

        // from now on, the first auction costs energy again
        energyBefore = Player.Wallet.energy;
        EnterAuction("coast_1", entryId: "paid");
        Assert.Equal(energyBefore - EntryEnergy, Player.Wallet.energy);
    }

    /// <summary>The first two auctions exist, but are still locked for a new player.</summary>
    [Theory]
    [InlineData("coast_5")]
    [InlineData("guess_1")]
    [InlineData("nowhere")]
    public void Locked_or_unknown_auctions_cannot_be_entered(string auctionId) => Assert.Throws<ApiException>(() => EnterAuction(auctionId));

    [Fact]
    public void Entering_an_auction_without_energy_or_at_an_unknown_pin_is_refused()
    {
        // the player has one point of energy too few
        Player.Wallet.energy = EntryEnergy - 1;
        Assert.Throws<ApiException>(() => EnterAuction("coast_1"));

        // the player has enough energy, but only the staff can use this pin
        Player.Wallet.energy = 90;
        Assert.Throws<ApiException>(() => SendRequest<AuctionUnitsData>(GetAuction,
            headers: new { auctionConfigId = "coast_1", pinConfigId = AuctionEndpoints.StaffOnlyMapPinId }));
    }

    [Fact]
    public void False_auction_report_gives_the_player_no_extra_coins_or_items()
    {
        GiveLevelAndMoney();
        Player.Inventory.itemsLimitCount = 500;
        var lot = EnterAuction("coast_1");
        var coinsBefore = Player.Wallet.Coins;
        var itemCountBefore = Player.Inventory.itemsData.Count;

        // claims to have won with the lowest bid, and names an unknown item and one item twice
        var report = CreateReport(lot, reportedBid: 1);
        report.chosenItemsData.InsertRange(0, ["somebody else's", report.chosenItemsData[0]]);
        var response = ReportResult(report);
        Assert.Same(Player.Wallet, response.playerWallet);

        // the player gets only as many items as the car can carry
        var wonItems = lot.units.SelectMany(static unit => unit.items).ToArray();
        var itemsBroughtHome = Player.Inventory.itemsData[itemCountBefore..];
        Assert.Equal(Math.Min(CarSlots, wonItems.Length), itemsBroughtHome.Distinct().Count());

        // the server charges the lowest bids that beat all rivals, and pays for the items left behind
        var paidCoins = lot.units.Sum(GetLowestWinningBid);
        var receivedCoins = GetSalePrice(wonItems.Except(itemsBroughtHome));
        Assert.Equal(coinsBefore - paidCoins + receivedCoins, Player.Wallet.Coins);

        // the same report in another request must not change anything
        var stateAfterReport = GameJson.Serialize(Player.ReadMainRecords(Now));
        ReportResult(report);
        Assert.Equal(stateAfterReport, GameJson.Serialize(Player.ReadMainRecords(Now)));

        // a report about an auction that the player hasn't entered is refused
        AssertRefused(PostFinishAuction, new FinishAuctionRequest { playerAuctionId = "another" });
    }

    [Fact]
    public void Auction_report_cannot_claim_more_than_the_player_can_pay_or_store()
    {
        // the player can pay only for the first of the two units, and has room for only one of its items
        var lot = EnterAuction("coast_1");
        var firstUnit = lot.units[0];
        Player.Wallet.Coins = GetLowestWinningBid(firstUnit);
        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count + 1;

        // the player can't pay for a better price of the items left behind, neither with gems nor with an ad
        Player.Wallet.Gems = 0;
        MarkAllAdsWatched();

        // reports nevertheless that the player has bought both units with all items, and has paid for the better price
        var report = CreateReport(lot, reportedBid: 0);
        report.boughtAD = true;
        report.boughtHC = true;

        // the free place must go to the bought item that the report names first; here, this is the last item of the unit
        report.chosenItemsData.Reverse();
        var storedItem = firstUnit.items[^1];
        ReportResult(report);
        Assert.Equal(Player.Inventory.itemsLimitCount, Player.Inventory.itemsData.Count);

        // the unit has cost all coins; after that, the player must have received the normal price of its other items
        var soldItems = firstUnit.items.Except([storedItem]);
        Assert.Equal(GetSalePrice(soldItems), Player.Wallet.Coins);
    }

    [Theory]
    [InlineData(PlayerProfit, 1)]
    [InlineData(PlayerProfit + 1, 0)]
    public void Player_takes_first_place_in_an_auction_unless_a_rival_profits_more(int rivalProfit, int expectedFirstPlaces)
    {
        GiveLevelAndMoney();
        StartFirstPlaceTask();
        var lot = EnterAuction("coast_1");

        // the player buys a single item, which is worth more than the player pays for it
        var unit = lot.units[0];
        var paidPrice = GetLowestWinningBid(unit);
        unit.items = unit.items[..1];
        unit.items[0].price = paidPrice + PlayerProfit;

        // the report names no price, but the player's profit must depend on the price that the server charges
        var report = CreateReportForOneUnit(lot, unitIndex: 0, reportedBid: 0);

        // one of the rivals has made a profit, too
        var rival = unit.bids.Keys.Last();
        report.biddersProfits = new() { [rival] = rivalProfit };
        ReportResult(report);
        Assert.Equal(expectedFirstPlaces, FirstPlaceCount);
    }

    [Fact]
    public void Items_lose_their_new_mark_when_the_next_auction_is_entered()
    {
        GiveLevelAndMoney();
        Player.Inventory.itemsLimitCount = 500;

        // the player has never owned any item, so all items that the player wins are new
        Player.DiscoveredItemCatalog.kinds.Clear();
        var lot = EnterAuction("coast_1");
        ReportResult(CreateReport(lot, reportedBid: 1));
        Assert.Contains(Player.Inventory.itemsData, static item => item.isNew);

        EnterAuction("coast_1");
        Assert.DoesNotContain(Player.Inventory.itemsData, static item => item.isNew);
    }

    [Fact]
    public void Repeated_car_and_slot_purchases_are_charged_once()
    {
        const int vanPrice = 6500;
        const int slotPrice = 1500;

        MarkAllAdsWatched();
        GiveLevelAndMoney();
        var shop = SendRequest<PlayerHaulShopResponse>(GetPlayerHaulShop).playerHaulShop!;
        Assert.Equal("pickup", shop.defaultHaulCar);
        Assert.Equal(CarSlots, shop.GetCarSelected()!.slots);

        // the player can't select the van before buying it
        AssertRefused(PostSetDefaultHaulCar, new { haulShopCarConfigId = "van" });

        // buys the van with ten slots and one more slot, and selects it; each request is sent twice
        var coinsBefore = Player.Wallet.Coins;
        for (var time = 0; time < 2; time++)
        {
            SendRequest<PlayerHaulShopResponse>(PostPurchaseHaulCar, new { haulShopCarConfigId = "van" });
            SendRequest<PlayerHaulShopResponse>(PostPurchaseHaulCarSlot, new { haulShopCarConfigId = "van", slot = 11 });
            SendRequest<PlayerHaulShopResponse>(PostSetDefaultHaulCar, new { haulShopCarConfigId = "van" });
        }

        Assert.Equal("van", shop.defaultHaulCar);
        Assert.Equal(11, shop.GetCarSelected()!.slots);
        Assert.Equal(coinsBefore - vanPrice - slotPrice, Player.Wallet.Coins);

        // at level 3, the car dealer adds two slots to every car
        Player.City.GetBuildingSaveData(BuildingType.HAULSHOP)!.level = 3;
        Assert.Equal(11 + 2, shop.GetCarSelectedTotalSlots(Now, Player.City));

        AssertRefused(PostPurchaseHaulCarSlot, new { haulShopCarConfigId = "van", slot = 13 }); // slot 12 must be bought first
        AssertRefused(PostPurchaseHaulCar, new { haulShopCarConfigId = "monster_truck" }); // is sold for real money
        AssertRefused(PostRentCarBucket, new { }); // a trailer costs an ad, and the player has watched all of them
    }

    [Fact]
    public void Previously_bought_car_gets_the_current_number_of_initial_slots()
    {
        // the truck has been bought when it had fewer slots
        Player.Get<PlayerHaulShopData>().ownedHaulCars.Add(new("monster_truck", 18));
        var truck = SendRequest<PlayerHaulShopResponse>(GetPlayerHaulShop).playerHaulShop!.GetCar("monster_truck")!;
        Assert.Equal(truck.settingsCarData!.initialSlots, truck.slots);
    }
}
