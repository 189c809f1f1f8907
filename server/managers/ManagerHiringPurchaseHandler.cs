namespace Vantor.Server;

/// <summary>Hires a manager, for money or for a watched ad.</summary>
public sealed class ManagerHiringPurchaseHandler : PurchaseHandler
{
    /// <summary>Returns the manager whom this product hires, and the settings of the offer, such as its duration. Returns null for products that hire no
    /// manager.</summary>
    static (HireableManager Manager, ManagerConfig Offer)? FindManagerAndOffer(string gameProductId, Settings settings)
    {
        var rules = settings.Get<SettingsBuffsScriptable>().Data;
        foreach (var manager in HireableManager.AllManagers)
        {
            var offer = Array.Find(manager.GetManagerConfig(rules).managers, candidate => candidate.gameProductId == gameProductId);
            if (offer is not null)
                return (manager, offer);
        }

        return null;
    }

    public override bool CanHandle(ProductData product, Settings settings) => FindManagerAndOffer(product.gameProductId, settings) is not null;

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now)
    {
        var (manager, offer) = FindManagerAndOffer(product.gameProductId, settings)!.Value;
        return offer.isActive && manager.CanHire(player, settings, now) && !PlayMoneyPaymentService.HasUndeliveredOrder(player, product);
    }

    public override IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now)
    {
        var (manager, offer) = FindManagerAndOffer(request.gameProductId, settings)!.Value;

        // a request without a receipt was paid with a watched ad
        var paidWith = request.receipt.Length > 0 ? CurrencyType.REAL_MONEY : CurrencyType.AD_WATCH;
        manager.HireManager(player, paidWith, offer.durationInMinutes, settings, now);
        return [];
    }
}
