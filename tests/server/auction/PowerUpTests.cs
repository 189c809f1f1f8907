using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests buying power-ups during an auction, and their effects on its result.</summary>
public sealed class PowerUpTests : AuctionTest
{
    void UsePowerUp(string powerUpId, string adControlId = "") => SendRequest<GameResponseBase>(PostBuyPowerUp, CreateRequest(powerUpId, adControlId));

    void AssertPowerUpRefused(string powerUpId, string adControlId = "") => AssertRefused(PostBuyPowerUp, CreateRequest(powerUpId, adControlId));

    /// <summary>Creates a request that uses a power-up for the first unit of the auction.</summary>
    /// <param name="adControlId">The place in the game where the player has watched an ad for it; empty if the player pays in another way.</param>
    static BuyPowerUpRequest CreateRequest(string powerUpId, string adControlId) =>
        new() { powerUpId = powerUpId, targetId = "0", adControlId = adControlId };

    [Fact]
    public void Kicking_the_richest_rival_lowers_the_winning_price()
    {
        // the player has a single kick, and can therefore use it only once
        GiveLevelAndMoney();
        Player.Wallet.powerUpKick = 1;
        var lot = EnterAuction("coast_1");
        UsePowerUp("kick");
        Assert.Equal(0, Player.Wallet.powerUpKick);
        AssertPowerUpRefused("kick");

        // the richest rival is gone, so the player only has to beat the second richest one
        var unit = lot.units[0];
        var secondHighestLimit = unit.bids.Values.OrderDescending().ElementAt(1);
        var expectedPrice = BiddingSettings.GetLowestWinningBid(unit.initialValue, secondHighestLimit);

        // buys the unit; the server also sells the items that don't fit on the player's car
        var coinsBefore = Player.Wallet.Coins;
        ReportResult(CreateReportForOneUnit(lot, unitIndex: 0, reportedBid: 1));
        var receivedCoins = GetSalePrice(unit.items.Skip(CarSlots));
        Assert.Equal(coinsBefore - expectedPrice + receivedCoins, Player.Wallet.Coins);
    }

    [Fact]
    public void Power_up_is_refused_without_a_suitable_auction_or_player_level()
    {
        // the player owns five power-ups of the kinds "wallet" and "calculator"
        GiveLevelAndMoney();
        Player.Wallet.powerUpWallet = 5;
        Player.Wallet.powerUpCalculator = 5;
        AssertPowerUpRefused("calculator"); // the player isn't in an auction

        EnterAuction("coast_1");
        AssertPowerUpRefused("wallet"); // this kind of auction doesn't have it

        Player.Status.level = 1;
        AssertPowerUpRefused("calculator"); // the level is too low

        // the refused attempts must have cost nothing
        Assert.Equal(5, Player.Wallet.powerUpCalculator);
    }

    [Fact]
    public void Coins_bought_during_an_auction_cost_gems()
    {
        GiveLevelAndMoney();
        EnterAuction("coast_1");
        var coinsBefore = Player.Wallet.Coins;
        var gemsBefore = Player.Wallet.Gems;

        // the server treats the offer of coins like a power-up
        var coinOffer = settings.Get<SettingsPowerUpScriptable>().Data.scOffer;
        UsePowerUp("scOffer");
        Assert.Equal(coinsBefore + coinOffer.GetAmount(Player.Status.level), Player.Wallet.Coins);
        Assert.Equal(gemsBefore - coinOffer.costData.price, Player.Wallet.Gems);
    }

    [Theory]
    [InlineData("kick", TutorialStageType.PowerUpKick)]
    [InlineData("calculator", TutorialStageType.PowerUpCalculator)]
    public void First_use_of_a_power_up_is_free_but_counted(string powerUpId, TutorialStageType tutorial)
    {
        // the player owns five power-ups of each kind, but hasn't completed the tutorial about this one
        GiveLevelAndMoney();
        Player.Wallet.powerUpKick = 5;
        Player.Wallet.powerUpCalculator = 5;
        Player.Get<PlayerTutorialData>().GetTutorialStageData(tutorial).hasComplete = false;
        EnterAuction("coast_1");

        // the first use belongs to the tutorial, and costs nothing
        UsePowerUp(powerUpId);
        AssertUsed(times: 1, remainingPowerUps: 5 + 5);

        // the second use costs one of the player's power-ups
        UsePowerUp(powerUpId);
        AssertUsed(times: 2, remainingPowerUps: 5 + 4);

        void AssertUsed(int times, int remainingPowerUps)
        {
            Assert.Equal(times, Player.Get<CurrentAuctionRecord>().powerUpsUsed[powerUpId]);
            Assert.Equal(remainingPowerUps, Player.Wallet.powerUpKick + Player.Wallet.powerUpCalculator);
        }
    }

    [Fact]
    public void Power_up_accepts_only_ads_from_its_own_ad_location()
    {
        const string ownAdLocation = "PowerUp~calculator";
        const string otherAdLocation = "Haul~Sale";

        // in the game's settings, no power-up costs an ad, so this test lets the calculator cost one
        var calculator = settings.Get<SettingsPowerUpScriptable>().Data.calculator;
        var adLocations = settings.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig;
        var originalPrice = calculator.costData;
        calculator.costData = Currencies.CreateCost(CurrencyType.AD_WATCH, 1);
        adLocations.Add(new() { id = ownAdLocation, active = true, maxPerDay = 1, maxPerCooldown = 1, cooldownMins = 30 });
        try
        {
            GiveLevelAndMoney();
            EnterAuction("coast_1");
            AssertPowerUpRefused("calculator", otherAdLocation);
            UsePowerUp("calculator", ownAdLocation);

            // the player can watch only one ad there
            AssertPowerUpRefused("calculator", ownAdLocation);
        }
        finally
        {
            // other tests use the same settings
            calculator.costData = originalPrice;
            adLocations.RemoveAt(adLocations.Count - 1);
        }
    }

    [Fact]
    public void Purchase_of_a_product_with_an_unsupported_reward_is_refused()
    {
        GiveLevelAndMoney();
        var gemsBefore = Player.Wallet.Gems;

        // in the game's settings, all rewards are supported, so this test adds one that the server doesn't know
        var product = settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID("power_up_kick")!;
        product.rewards.Add(new() { rewardType = EnumType.OTHER, rewardSubType = "nobody_gives_it", value = 1 });
        try
        {
            AssertRefused(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = product.gameProductId });
        }
        finally
        {
            // other tests use the same settings
            product.rewards.RemoveAt(product.rewards.Count - 1);
        }

        Assert.Equal(gemsBefore, Player.Wallet.Gems);
    }
}
