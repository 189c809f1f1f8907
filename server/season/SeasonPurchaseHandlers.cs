namespace Vantor.Server;

/// <summary>Sells the premium season pass, which unlocks more rewards. It counts for the season in which the purchase is delivered.</summary>
public sealed class SeasonPassPurchaseHandler : PurchaseHandler
{
    public override bool CanHandle(ProductData product, Settings settings) =>
        product.gameProductId == settings.Get<SettingsSeasonPassScriptable>().Data.premiumGameproductId;

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now)
    {
        var pass = player.GetCurrentSeasonPass(settings, now);
        return pass.CanBuyPremiumPass(settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(pass.id), now)
            // refuses a second payment, if the player has paid for a pass that isn't delivered yet
            && !PlayMoneyPaymentService.HasUndeliveredOrder(player, product);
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
    public override bool CanHandle(ProductData product, Settings settings) => Array.Exists(settings.Get<SettingsSeasonPassScriptable>().Data.seasons, season =>
        season.freePassLastChancePurchaseGameProductId == product.gameProductId
        || Array.Exists(season.lastChancePurchase, one => one.gameProductId == product.gameProductId));

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now) =>
        player.GetCurrentSeasonPass(settings, now).lastChancePurchase
            ?.GetLastChancePurchaseGameProductId(settings.Get<SettingsSeasonPassScriptable>().Data) == product.gameProductId;

    public override IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now)
    {
        var pass = player.Get<PlayerSeasonPassData>();
        var rewards = pass.lastChancePurchase?.rewards ?? [];
        pass.lastChancePurchase = null;
        return rewards;
    }
}
