using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests buying power-ups during an auction, and their effects on its result.</summary>
public sealed class PowerUpTests : OperationsTest
{
    AuctionUnitsData EnterAuction() => SendRequest<AuctionUnitsData>(GetAuction,
        headers: new { auctionConfigId = "coast_1", pinConfigId = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId("coast_1")!.id });

    [Fact]
    public void Kicking_the_richest_rival_lowers_the_winning_price()
    {
        GiveLevelAndMoney();
        Player.Wallet.powerUpKick = 1;
        var lot = EnterAuction();
        SendRequest<GameResponseBase>(PostBuyPowerUp, new BuyPowerUpRequest { powerUpId = "kick", targetId = "0" });
        AssertRefused(PostBuyPowerUp, new BuyPowerUpRequest { powerUpId = "kick", targetId = "0" });
        var (coins, unit) = (Player.Wallet.sc, lot.units[0]);
        SendRequest<AuctionFinishData>(PostFinishAuction, new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [1, 0],
            unitsFinalBids = [1, 0],
            chosenItemsData = [.. unit.items.Select(static item => item.playerItemId)],
        });
        var price = settings.Get<SettingsClassicAuctionGameplayScriptable>().Data
            .GetLowestWinningBid(unit.initialValue, unit.bids.Values.OrderDescending().ElementAt(1));
        Assert.Equal((0, coins - price + LeftoverItemSaleCalculator.GetSalePrice(unit.items.Skip(6).Sum(static item => item.price),
            settings.Get<SettingsHaulScriptable>().Data.normalProfit)), (Player.Wallet.powerUpKick, Player.Wallet.sc));
    }

    [Fact]
    public void Power_up_is_refused_without_a_suitable_auction_or_player_level()
    {
        GiveLevelAndMoney();
        Player.Wallet.powerUpWallet = Player.Wallet.powerUpCalculator = 5;
        AssertRefused(PostBuyPowerUp, new BuyPowerUpRequest { powerUpId = "calculator" });
        EnterAuction();
        AssertRefused(PostBuyPowerUp, new BuyPowerUpRequest { powerUpId = "wallet" });
        Player.Status.level = 1;
        AssertRefused(PostBuyPowerUp, new BuyPowerUpRequest { powerUpId = "calculator" });
        Assert.Equal(5, Player.Wallet.powerUpCalculator);
    }

    [Fact]
    public void Coins_bought_during_an_auction_cost_gems()
    {
        GiveLevelAndMoney();
        EnterAuction();
        var (coins, gems, offer) = (Player.Wallet.sc, Player.Wallet.hc, settings.Get<SettingsPowerUpScriptable>().Data.scOffer);
        SendRequest<GameResponseBase>(PostBuyPowerUp, new BuyPowerUpRequest { powerUpId = "scOffer" });
        Assert.Equal((coins + offer.GetAmount(50), gems - offer.costData.price), (Player.Wallet.sc, Player.Wallet.hc));
    }

    [Theory]
    [InlineData("kick", TutorialStageType.PowerUpKick)]
    [InlineData("calculator", TutorialStageType.PowerUpCalculator)]
    public void First_use_of_a_power_up_is_free_but_counted(string powerUpId, TutorialStageType tutorial)
    {
        GiveLevelAndMoney();
        Player.Wallet.powerUpKick = Player.Wallet.powerUpCalculator = 5;
        Player.Get<PlayerTutorialData>().GetTutorialStageData(tutorial).hasComplete = false;
        EnterAuction();
        for (var uses = 1; uses <= 2; uses++)
        {
            SendRequest<GameResponseBase>(PostBuyPowerUp, new BuyPowerUpRequest { powerUpId = powerUpId, targetId = "0" });
            Assert.Equal((uses, 11 - uses),
                (Player.Get<CurrentAuctionRecord>().powerUpsUsed[powerUpId], Player.Wallet.powerUpKick + Player.Wallet.powerUpCalculator));
        }
    }

    [Fact]
    public void Power_up_accepts_only_ads_from_its_own_ad_location()
    {
        GiveLevelAndMoney();
        var (powerUp, adLocations) = (settings.Get<SettingsPowerUpScriptable>().Data.calculator,
            settings.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig);
        var price = powerUp.costData;
        powerUp.costData = Currencies.CreateCost(CurrencyType.AD_WATCH, 1);
        adLocations.Add(new() { id = "PowerUp~calculator", active = true, maxPerDay = 1, maxPerCooldown = 1, cooldownMins = 30 });
        try
        {
            EnterAuction();
            AssertRefused(PostBuyPowerUp, new BuyPowerUpRequest { powerUpId = "calculator", adControlId = "Haul~Sale" });
            SendRequest<GameResponseBase>(PostBuyPowerUp, new BuyPowerUpRequest { powerUpId = "calculator", adControlId = "PowerUp~calculator" });
            AssertRefused(PostBuyPowerUp, new BuyPowerUpRequest { powerUpId = "calculator", adControlId = "PowerUp~calculator" });
        }
        finally
        {
            powerUp.costData = price;
            adLocations.RemoveAt(adLocations.Count - 1);
        }
    }

    [Fact]
    public void Purchase_of_a_product_with_an_unsupported_reward_is_refused()
    {
        GiveLevelAndMoney();
        var (gems, product) = (Player.Wallet.hc, settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID("power_up_kick")!);
        product.rewards.Add(new() { rewardType = EnumType.OTHER, rewardSubType = "nobody_gives_it", value = 1 });
        try
        {
            AssertRefused(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = product.gameProductId });
        }
        finally
        {
            product.rewards.RemoveAt(product.rewards.Count - 1);
        }
        Assert.Equal(gems, Player.Wallet.hc);
    }
}
