using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests the pins of the map: their rewards and costs, the progress at them, and who may enter their auctions.</summary>
public sealed class MapOperationsTests : OperationsTest
{
    static MapGameplayPinsData Map => settings.Get<SettingsMapGameplayPinsScriptable>().Data;

    AuctionUnitsData EnterAuction(string pinId, string auctionId) =>
        SendRequest<AuctionUnitsData>(GetAuction,
            headers: new { auctionConfigId = auctionId, pinConfigId = pinId, ftue = "None", viewAd = "False", paymentCurrency = "ENERGY" });

    void AssertEntryRefused(string pinId, string auctionId) => Assert.Throws<ApiException>(() => EnterAuction(pinId, auctionId));

    void ReportWonUnits(string pinId, string auctionId, int wonUnits) => EndpointPipeline.CreateEndpoints(settings).OfType<MapPinEndpoints>().Single()
        .HandleEvent(Player, new AuctionFinishedEvent(auctionId, pinId, wonUnits, [], 0), Now);

    [Theory]
    [InlineData(false, 800)]
    [InlineData(true, 1600)]
    public void Scavenge_hunt_reward_is_paid_once_after_all_items_are_discovered(bool watchesAd, int expectedCoins)
    {
        var request = new CollectScavengeHuntRewardRequest { pinConfigId = "Auction_Core_1" };
        foreach (var item in settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById("hunt_1")!.items)
        {
            AssertRefused(PostCollectScavenge, request);
            Player.DiscoveredItemCatalog.kinds[item.itemConfigId] = new();
        }
        AssertRefused(PostCollectScavenge, new CollectScavengeHuntRewardRequest { pinConfigId = "Auction_Core_2" });
        var coins = Player.Wallet.sc;
        request.watchedAd = watchesAd;
        for (var twice = 0; twice < 2; twice++)
            Assert.True(SendRequest<ResponsePostCollectScavenge>(PostCollectScavenge, request).playerPinData!.hasCollectedScavenge);
        Assert.Equal(coins + expectedCoins, Player.Wallet.sc);
    }

    [Fact]
    public void Buying_a_map_pin_requires_the_goal_of_the_previous_pin()
    {
        GiveLevelAndMoney();
        var request = new BuyMapPinAccessRequest { pinConfigId = "Auction_Core_5" };
        AssertRefused(PostPurchaseMapPin, request);
        Player.GetOrAddPinState("Auction_Core_4").hasCompletedGoals = true;
        AssertEntryRefused("Auction_Core_5", "coast_5");
        var price = Map.GetGameplayPinDataById("Auction_Core_5")!.unlockCost!.price;
        Player.Wallet.sc = price - 1;
        AssertRefused(PostPurchaseMapPin, request);
        Player.Wallet.sc = price + 300;
        for (var twice = 0; twice < 2; twice++)
            Assert.True(SendRequest<ResponsePostPurchaseMapPin>(PostPurchaseMapPin, request).playerPinData!.isBought);
        Assert.Equal(300, Player.Wallet.sc);
        EnterAuction("Auction_Core_5", "coast_5");
        AssertEntryRefused("Auction_Core_4", "coast_5");
        AssertEntryRefused("nowhere", "coast_5");
    }

    [Fact]
    public void Map_pin_goal_counts_only_units_won_in_its_own_auction()
    {
        ReportWonUnits("Auction_Core_1", "coast_2", 2);
        ReportWonUnits("Auction_Core_1", "coast_1", 1);
        Assert.Equal((1, false), (Player.GetOrAddPinState("Auction_Core_1").progress, Player.GetOrAddPinState("Auction_Core_1").hasCompletedGoals));
        ReportWonUnits("Auction_Core_1", "coast_1", 2);
        ReportWonUnits("Auction_Core_1", "coast_1", 2);
        var pinState = Assert.Single(Player.ReadMainRecords(Now).mapPinsData.playerPins);
        Assert.Equal((2, true), (pinState.progress, pinState.hasCompletedGoals));
    }

    [Fact]
    public void Category_auction_entry_price_rises_until_the_cooldown_ends()
    {
        GiveLevelAndMoney();
        var prices = new List<int>();
        for (var entry = 0; entry < 3; entry++)
            prices.Add(Pay());
        Assert.Equal([5, 8, 10], prices);
        AssertEntryRefused("Category_toys", "category_toys");
        Now = Now.AddMinutes(31);
        Assert.Equal(5, Pay());

        int Pay()
        {
            Player.Wallet.energy = 40;
            var use = EnterAuction("Category_toys", "category_toys").auctionCooldown!;
            Assert.InRange((use.endDateTime - Now).TotalMinutes, 29, 30);
            return 40 - Player.Wallet.energy;
        }
    }

    [Fact]
    public void Winning_twelve_units_grants_a_twelve_hour_auction_invitation()
    {
        GiveLevelAndMoney();
        Player.Wallet.energy = 40;
        var open = Map.GetPinsByType(MapPinType.BIG_FIVE_COLLECTION);
        open.ForEach(pin => AssertEntryRefused(pin.id, pin.auctionsData[0].auctionId));
        ReportWonUnits("Auction_Core_1", "coast_1", 11);
        Assert.Null(Player.Get<PlayerGameplayData>().GetAuctionInvitePinId());
        ReportWonUnits("Auction_Core_1", "coast_1", 2);
        var invited = Map.GetGameplayPinDataById(Player.Get<PlayerGameplayData>().GetAuctionInvitePinId()!)!;
        EnterAuction(invited.id, invited.auctionsData[0].auctionId);
        var other = open.Find(pin => pin != invited)!;
        AssertEntryRefused(other.id, other.auctionsData[0].auctionId);
        // enters two minutes after the invitation has expired, which must work, because the player may have had to buy energy first
        Now = Now.AddHours(12).AddMinutes(2);
        EnterAuction(invited.id, invited.auctionsData[0].auctionId);
        Now = Now.AddMinutes(2);
        AssertEntryRefused(invited.id, invited.auctionsData[0].auctionId);
        ReportWonUnits("Auction_Core_1", "coast_1", 12);
        Assert.True(Player.Get<PlayerGameplayData>().HasAuctionInvite(Now));
    }

    [Fact]
    public void Active_auction_invitation_is_kept_when_units_are_won_elsewhere()
    {
        Player.Status.level = 20;
        var record = Player.Get<PlayerGameplayData>();
        record.SetAuctionInvite(new() { pinConfigId = "Invite_lost_temple", endDateTime = Now.AddHours(5) }, showInvite: false);
        ReportWonUnits("Auction_Core_1", "coast_1", 2);
        Assert.Equal("Invite_lost_temple", record.auctionInvite!.pinConfigId);
    }
}
