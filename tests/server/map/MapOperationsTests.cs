using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests the pins of the map: their rewards and costs, the progress at them, and who may enter their auctions.</summary>
public sealed class MapOperationsTests : OperationsTest
{
    static MapGameplayPinsData Map => settings.Get<SettingsMapGameplayPinsScriptable>().Data;

    AuctionUnitsData EnterAuction(string pinId, string auctionId) =>
        SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = auctionId, pinConfigId = pinId, paymentCurrency = "ENERGY" });

    AuctionUnitsData EnterFirstAuction(GameplayPinData pin) => EnterAuction(pin.id, pin.auctionsData[0].auctionId);

    void AssertEntryRefused(string pinId, string auctionId) => Assert.Throws<ApiException>(() => EnterAuction(pinId, auctionId));

    void AssertFirstAuctionLocked(GameplayPinData pin) => Assert.Throws<ApiException>(() => EnterFirstAuction(pin));

    /// <summary>Reports to the map that the player has won units in an auction, without playing it.</summary>
    void ReportWonUnits(string pinId, string auctionId, int wonUnits) => endpoints.OfType<MapPinEndpoints>().Single()
        .HandleEvent(Player, new AuctionFinishedEvent(auctionId, pinId, wonUnits, WonItems: [], Profit: 0), Now);

    [Theory]
    [InlineData(false, 800)]
    [InlineData(true, 1600)] // an ad doubles the reward
    public void Scavenge_hunt_reward_is_paid_once_after_all_items_are_discovered(bool watchesAd, int expectedCoins)
    {
        // the reward is refused as long as one of the items is missing
        var huntedItems = settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById("hunt_1")!.items;
        foreach (var item in huntedItems)
        {
            Assert.Throws<ApiException>(() => CollectReward("Auction_Core_1"));
            Player.DiscoveredItemCatalog.kinds[item.itemConfigId] = new();
        }

        Assert.Throws<ApiException>(() => CollectReward("Auction_Core_2")); // this pin has no hunt

        // the second request must not pay again
        var coinsBefore = Player.Wallet.Coins;
        Assert.True(CollectReward("Auction_Core_1").hasCollectedScavenge);
        Assert.True(CollectReward("Auction_Core_1").hasCollectedScavenge);
        Assert.Equal(coinsBefore + expectedCoins, Player.Wallet.Coins);

        MapPinStateData CollectReward(string pinId) => SendRequest<ResponsePostCollectScavenge>(PostCollectScavenge,
            new CollectScavengeHuntRewardRequest { pinConfigId = pinId, watchedAd = watchesAd }).playerPinData!;
    }

    [Fact]
    public void Buying_a_map_pin_requires_the_goal_of_the_previous_pin()
    {
        const string fourthPinId = "Auction_Core_4";
        const string fifthPinId = "Auction_Core_5";
        const string auctionOfFifthPin = "coast_5";

        // the player has enough money, but hasn't reached the goal of the fourth pin
        GiveLevelAndMoney();
        Assert.Throws<ApiException>(BuyFifthPin);

        // with the goal reached, the player must still buy the fifth pin before entering its auction
        Player.GetOrAddPinState(fourthPinId).hasCompletedGoals = true;
        AssertEntryRefused(fifthPinId, auctionOfFifthPin);

        // the player can't buy it if one coin is missing
        var price = Map.GetGameplayPinDataById(fifthPinId)!.unlockCost!.price;
        Player.Wallet.Coins = price - 1;
        Assert.Throws<ApiException>(BuyFifthPin);

        // the first request pays the price, and the second one must not cost anything
        const int remainingCoins = 300;
        Player.Wallet.Coins = price + remainingCoins;
        Assert.True(BuyFifthPin().isBought);
        Assert.True(BuyFifthPin().isBought);
        Assert.Equal(remainingCoins, Player.Wallet.Coins);

        // the player can now enter the auction, but only at its own pin
        EnterAuction(fifthPinId, auctionOfFifthPin);
        AssertEntryRefused(fourthPinId, auctionOfFifthPin);
        AssertEntryRefused("nowhere", auctionOfFifthPin);

        MapPinStateData BuyFifthPin() => SendRequest<ResponsePostPurchaseMapPin>(PostPurchaseMapPin,
            new BuyMapPinAccessRequest { pinConfigId = fifthPinId }).playerPinData!;
    }

    [Fact]
    public void Map_pin_goal_counts_only_units_won_in_its_own_auction()
    {
        const int goal = 2;

        // "coast_2" is the auction of another pin, so only the unit from "coast_1" counts
        ReportWonUnits("Auction_Core_1", "coast_2", wonUnits: 2);
        ReportWonUnits("Auction_Core_1", "coast_1", wonUnits: 1);
        var pinState = Player.GetOrAddPinState("Auction_Core_1");
        Assert.Equal(1, pinState.progress);
        Assert.False(pinState.hasCompletedGoals);

        // the player wins more units than the goal requires
        ReportWonUnits("Auction_Core_1", "coast_1", wonUnits: 2);
        ReportWonUnits("Auction_Core_1", "coast_1", wonUnits: 2);
        Assert.Equal(goal, pinState.progress);
        Assert.True(pinState.hasCompletedGoals);

        // no other pin has any progress
        var pinsWithProgress = Player.ReadMainRecords(Now).mapPinsData.playerPins;
        Assert.Single(pinsWithProgress);
    }

    [Fact]
    public void Category_auction_entry_price_rises_until_the_cooldown_ends()
    {
        // during the cooldown of 30 minutes, each entry costs more energy than the one before, and the fourth one is refused
        GiveLevelAndMoney();
        AssertEntryCosts(energy: 5);
        AssertEntryCosts(energy: 8);
        AssertEntryCosts(energy: 10);
        AssertEntryRefused("Category_toys", "category_toys");

        // after the cooldown, the player pays the lowest price again
        Now = Now.AddMinutes(31);
        AssertEntryCosts(energy: 5);

        void AssertEntryCosts(int energy)
        {
            const int initialEnergy = 40;

            Player.Wallet.energy = initialEnergy;
            var cooldown = EnterAuction("Category_toys", "category_toys").auctionCooldown!;
            Assert.Equal(initialEnergy - energy, Player.Wallet.energy);

            // the response tells the game when the cooldown ends
            var remainingCooldown = cooldown.endDateTime - Now;
            Assert.InRange(remainingCooldown.TotalMinutes, 29, 30);
        }
    }

    [Fact]
    public void Winning_twelve_units_grants_a_twelve_hour_auction_invitation()
    {
        GiveLevelAndMoney();
        Player.Wallet.energy = 40;
        var invitationPins = Map.GetPinsByType(MapPinType.BIG_FIVE_COLLECTION);
        Assert.All(invitationPins, AssertFirstAuctionLocked);

        // eleven units aren't enough
        ReportWonUnits("Auction_Core_1", "coast_1", wonUnits: 11);
        Assert.Null(Player.Get<PlayerGameplayData>().GetAuctionInvitePinId());

        // with two more units, the player is invited to the auction of one pin, and the others stay locked
        ReportWonUnits("Auction_Core_1", "coast_1", wonUnits: 2);
        var invitedPinId = Player.Get<PlayerGameplayData>().GetAuctionInvitePinId()!;
        var invitedPin = Map.GetGameplayPinDataById(invitedPinId)!;
        var otherPin = invitationPins.Find(pin => pin != invitedPin)!;
        EnterFirstAuction(invitedPin);
        AssertFirstAuctionLocked(otherPin);

        // the invitation still counts two minutes after its end, so that the player has time to buy energy
        var invitationEnd = Now.AddHours(12);
        Now = invitationEnd.AddMinutes(2);
        EnterFirstAuction(invitedPin);

        // four minutes after its end, it is too late
        Now = invitationEnd.AddMinutes(4);
        AssertFirstAuctionLocked(invitedPin);

        // another twelve units bring the next invitation
        ReportWonUnits("Auction_Core_1", "coast_1", wonUnits: 12);
        Assert.True(Player.Get<PlayerGameplayData>().HasAuctionInvite(Now));
    }

    [Fact]
    public void Active_auction_invitation_is_kept_when_units_are_won_elsewhere()
    {
        // the player is invited to an auction of the lost temple, and then wins units at another pin
        Player.Status.level = 20;
        var gameplayData = Player.Get<PlayerGameplayData>();
        gameplayData.SetAuctionInvite(new() { pinConfigId = "Invite_lost_temple", endDateTime = Now.AddHours(5) }, showInvite: false);
        ReportWonUnits("Auction_Core_1", "coast_1", wonUnits: 2);
        Assert.Equal("Invite_lost_temple", gameplayData.auctionInvite!.pinConfigId);
    }
}
