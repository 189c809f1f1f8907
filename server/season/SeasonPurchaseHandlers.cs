namespace Vantor.Server;

/// <summary>Sells the premium season pass, which unlocks more rewards. It counts for the season in which the purchase is delivered.</summary>
public sealed class SeasonPassPurchaseHandler : PurchaseHandler
{
    public override bool CanHandle(ProductData product, Settings settings) =>
        product.gameProductId == settings.Get<SettingsSeasonPassScriptable>().Data.premiumGameproductId;

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now)
    {
        var pass = player.GetCurrentSeasonPass(settings, now);
        var season = settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(pass.id);

        // refuses a second payment, if the player has paid for a pass that isn't delivered yet
        return pass.CanBuyPremiumPass(season, now) && !PlayMoneyPaymentService.HasUndeliveredOrder(player, product);
    }

    public override DateTime? GetAvailabilityEndTime(Settings settings, DateTime now) =>
        settings.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(now)?.endDate;

    public override IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now)
    {
        player.GetCurrentSeasonPass(settings, now).premium = true;
        return [];
    }
}

/// <summary>Sells the last-chance offer of a finished season, once.</summary>
public sealed class SeasonLastChancePurchaseHandler : PurchaseHandler
{
    public override bool CanHandle(ProductData product, Settings settings)
    {
        var seasons = settings.Get<SettingsSeasonPassScriptable>().Data.seasons;
        return Array.Exists(seasons, season => IsLastChanceOffer(season, product.gameProductId));
    }

    /// <summary>Returns whether the season sells this product after its end, to players with or without the premium pass.</summary>
    static bool IsLastChanceOffer(SeasonPassData season, string gameProductId) =>
        season.freePassLastChancePurchaseGameProductId == gameProductId
        || Array.Exists(season.lastChancePurchase, offer => offer.gameProductId == gameProductId);

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now)
    {
        var offer = player.GetCurrentSeasonPass(settings, now).lastChancePurchase;
        return offer?.GetLastChancePurchaseGameProductId(settings.Get<SettingsSeasonPassScriptable>().Data) == product.gameProductId;
    }

    public override IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now)
    {
        var pass = player.Get<PlayerSeasonPassData>();
        var rewards = pass.lastChancePurchase?.rewards ?? [];
        pass.lastChancePurchase = null;
        return rewards;
    }
}
