using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests the lots that the server creates for auctions, and how it checks the reports about their results.</summary>
public sealed class AuctionOperationsTests : OperationsTest
{
    AuctionUnitsData EnterAuction(string auctionId = "coast_1", string entryId = "") => SendRequest<AuctionUnitsData>(GetAuction, headers: new
    {
        auctionConfigId = auctionId,
        pinConfigId = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId(auctionId)?.id ?? "nowhere",
        ftue = "None",
        viewAd = "False",
        entryId,
    });

    /// <summary>Creates a report in which the player has bought every unit at this price, and takes all items home.</summary>
    static FinishAuctionRequest CreateReport(AuctionUnitsData lot, int bid) => new()
    {
        playerAuctionId = lot.playerAuctionId,
        boughtUnits = [.. lot.units.Select(static _ => 1)],
        unitsFinalBids = [.. lot.units.Select(_ => bid)],
        chosenItemsData = [.. lot.units.SelectMany(static unit => unit.items).Select(static item => item.playerItemId)],
    };

    int GetLowestPrice(AuctionUnitData unit) =>
        settings.Get<SettingsClassicAuctionGameplayScriptable>().Data.GetLowestWinningBid(unit.initialValue, unit.bids.Values.Max());

    /// <summary>Returns the coins that the player gets for the items left behind.</summary>
    static int GetSalePrice(IEnumerable<RuntimeItemData> itemsLeftBehind) =>
        LeftoverItemSaleCalculator.GetSalePrice(itemsLeftBehind.Sum(static item => item.price), settings.Get<SettingsHaulScriptable>().Data.normalProfit);

    [Fact]
    public void Same_four_rivals_bid_on_every_unit_of_an_auction()
    {
        var energy = Player.Wallet.energy;
        var lot = EnterAuction();
        Assert.Equal((2, energy - 3, 1), (lot.units.Count, Player.Wallet.energy, lot.auctionCooldown!.amountPlayed));
        Assert.All(lot.units, unit =>
        {
            Assert.Equal(lot.units[0].bids.Keys, unit.bids.Keys);
            Assert.Equal(4, unit.bids.Count);
            Assert.DoesNotContain("JARROD", unit.bids.Keys);
            Assert.InRange(unit.initialValue, 1, unit.bids.Values.Max());
            Assert.All(unit.items, static item => Assert.True(item is { price: > 0, playerItemId.Length: > 0 }));
        });
    }

    [Fact]
    public void Repeated_auction_entry_returns_the_same_lot_and_costs_energy_once()
    {
        var energy = Player.Wallet.energy;
        var (first, again) = (EnterAuction(entryId: "a"), EnterAuction(entryId: "a"));
        Assert.Equal((first.playerAuctionId, energy - 3), (again.playerAuctionId, Player.Wallet.energy));
        // the response must say that the paid entry is used up, or the game would offer it again
        Assert.Equal("", Assert.Single(SendRequest<AuctionFinishData>(PostFinishAuction, CreateReport(again, 0)).changedAuctionData!).paidEntry);
        Assert.NotEqual(first.playerAuctionId, EnterAuction(entryId: "a").playerAuctionId);
        Assert.Equal(energy - 6, Player.Wallet.energy);
        // plays another auction after paying the entry; the paid entry must still be valid afterwards
        Player.Status.level = 5;
        EnterAuction(entryId: "b");
        SendRequest<AuctionFinishData>(PostFinishAuction, CreateReport(EnterAuction("category_toys", "c"), 0));
        energy = Player.Wallet.energy;
        // enters with the same id again; the response must name the paid entry, because the first response may be lost
        Assert.Equal(("b", energy), (EnterAuction(entryId: "b").auctionCooldown!.paidEntry, Player.Wallet.energy));
        Assert.Equal("", Assert.Single(EnterAuction("category_toys", "d").changedAuctionData!).paidEntry);
        energy = Player.Wallet.energy;
        EnterAuction(entryId: "b");
        Assert.Equal(energy - 3, Player.Wallet.energy);
        // the stored lot must not contain the player's wallet, which is only part of the response
        Assert.Null(Player.Get<CurrentAuctionRecord>().lot!.playerWallet);
    }

    [Theory]
    [InlineData("coast_5")]
    [InlineData("guess_1")]
    [InlineData("nowhere")]
    public void Locked_or_unknown_auctions_cannot_be_entered(string auctionId) => Assert.Throws<ApiException>(() => EnterAuction(auctionId));

    [Fact]
    public void Entering_an_auction_without_energy_or_at_an_unknown_pin_is_refused()
    {
        Player.Wallet.energy = 2;
        Assert.Throws<ApiException>(() => EnterAuction());
        Player.Wallet.energy = 90;
        Assert.Throws<ApiException>(() => SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = "coast_1", pinConfigId = "TOOL" }));
    }

    [Fact]
    public void False_auction_report_gives_the_player_no_extra_coins_or_items()
    {
        GiveLevelAndMoney();
        Player.Inventory.itemsLimitCount = 500;
        var (lot, coins, items) = (EnterAuction(), Player.Wallet.sc, Player.Inventory.itemsData.Count);
        var report = CreateReport(lot, bid: 1);
        report.chosenItemsData.InsertRange(0, ["somebody else's", report.chosenItemsData[0]]);
        var response = SendRequest<AuctionFinishData>(PostFinishAuction, report);
        var found = lot.units.SelectMany(static unit => unit.items).ToArray();
        var itemsBroughtHome = Player.Inventory.itemsData[items..];
        Assert.Equal(Math.Min(6, found.Length), itemsBroughtHome.Distinct().Count());
        Assert.Equal(coins - lot.units.Sum(GetLowestPrice) + GetSalePrice(found.Except(itemsBroughtHome)), Player.Wallet.sc);
        Assert.Same(Player.Wallet, response.playerWallet);

        // reports the same result again with another request id, which must not change anything
        var after = GameJson.Serialize(Player.ReadMainRecords(Now));
        SendRequest<AuctionFinishData>(PostFinishAuction, report);
        Assert.Equal(after, GameJson.Serialize(Player.ReadMainRecords(Now)));
        AssertRefused(PostFinishAuction, new FinishAuctionRequest { playerAuctionId = "another" });
    }

    [Fact]
    public void Auction_report_cannot_claim_more_than_the_player_can_pay_or_store()
    {
        MarkAllAdsWatched();
        Player.Wallet.energy = 40;
        Player.Wallet.hc = 0;
        var lot = EnterAuction();
        Player.Wallet.sc = GetLowestPrice(lot.units[0]);
        Player.Inventory.itemsLimitCount = Player.Inventory.itemsData.Count + 1;
        var report = CreateReport(lot, 0);
        (report.boughtAD, report.boughtHC) = (true, true);
        report.chosenItemsData.Reverse();
        SendRequest<AuctionFinishData>(PostFinishAuction, report);
        Assert.Equal(Player.Inventory.itemsLimitCount, Player.Inventory.itemsData.Count);
        Assert.Equal(GetSalePrice(lot.units[0].items.SkipLast(1)), Player.Wallet.sc);
    }

    [Theory]
    [InlineData(400, 1)]
    [InlineData(401, 0)]
    public void Player_takes_first_place_in_an_auction_unless_a_rival_profits_more(int rivalProfit, int expectedProgress)
    {
        GiveLevelAndMoney();
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
        Player.Get<PlayerTaskData>().season.tasks = [new() { id = "first", taskConfigId = "first", goal = 3 }];
        var lot = EnterAuction();
        lot.units[0].items = lot.units[0].items[..1];
        lot.units[0].items[0].price = GetLowestPrice(lot.units[0]) + 400;
        var report = CreateReport(lot, bid: 0);
        report.boughtUnits = [1, 0];
        report.biddersProfits = new() { [lot.units[0].bids.Keys.Last()] = rivalProfit };
        SendRequest<AuctionFinishData>(PostFinishAuction, report);
        Assert.Equal(expectedProgress, Player.Get<PlayerTaskData>().season.tasks[0].progress);
    }

    [Fact]
    public void Items_lose_their_new_mark_when_the_next_auction_is_entered()
    {
        GiveLevelAndMoney();
        Player.Inventory.itemsLimitCount = 500;
        Player.DiscoveredItemCatalog.kinds.Clear();
        SendRequest<AuctionFinishData>(PostFinishAuction, CreateReport(EnterAuction(), 1));
        Assert.Contains(Player.Inventory.itemsData, static item => item.isNew);
        EnterAuction();
        Assert.DoesNotContain(Player.Inventory.itemsData, static item => item.isNew);
    }

    [Fact]
    public void Repeated_car_and_slot_purchases_are_charged_once()
    {
        MarkAllAdsWatched();
        GiveLevelAndMoney();
        var shop = SendRequest<PlayerHaulShopResponse>(GetPlayerHaulShop).playerHaulShop!;
        Assert.Equal(("pickup", 6), (shop.defaultHaulCar, shop.GetCarSelected()!.slots));
        AssertRefused(PostSetDefaultHaulCar, new { haulShopCarConfigId = "van" });
        var coins = Player.Wallet.sc;
        for (var twice = 0; twice < 2; twice++)
        {
            SendRequest<PlayerHaulShopResponse>(PostPurchaseHaulCar, new { haulShopCarConfigId = "van" });
            SendRequest<PlayerHaulShopResponse>(PostPurchaseHaulCarSlot, new { haulShopCarConfigId = "van", slot = 11 });
            SendRequest<PlayerHaulShopResponse>(PostSetDefaultHaulCar, new { haulShopCarConfigId = "van" });
        }
        Assert.Equal(("van", 11, coins - 6500 - 1500), (shop.defaultHaulCar, shop.GetCarSelected()!.slots, Player.Wallet.sc));
        // raises the level of the car dealer, which adds slots to every car
        Player.City.GetBuildingSaveData(BuildingType.HAULSHOP)!.level = 3;
        Assert.Equal(11 + 2, shop.GetCarSelectedTotalSlots(Now, Player.City));
        AssertRefused(PostPurchaseHaulCarSlot, new { haulShopCarConfigId = "van", slot = 13 });
        AssertRefused(PostPurchaseHaulCar, new { haulShopCarConfigId = "monster_truck" });
        AssertRefused(PostRentCarBucket, new { });
    }

    [Fact]
    public void Previously_bought_car_gets_the_current_number_of_initial_slots()
    {
        Player.Get<PlayerHaulShopData>().ownedHaulCars.Add(new("monster_truck", 18));
        var truck = SendRequest<PlayerHaulShopResponse>(GetPlayerHaulShop).playerHaulShop!.GetCar("monster_truck")!;
        Assert.Equal(truck.settingsCarData!.initialSlots, truck.slots);
    }
}
