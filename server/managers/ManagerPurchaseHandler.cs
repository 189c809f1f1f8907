namespace Vantor.Server;

/// <summary>Hires a manager, for money or for a watched ad.</summary>
public sealed class ManagerPurchaseHandler : PurchaseHandler
{
    static (BuildingManager House, ManagerConfig Terms)? Find(string gameProductId, Settings settings)
    {
        var rules = settings.Get<SettingsBuffsScriptable>().Data;
        foreach (var house in BuildingManager.All)
            if (Array.Find(house.GetConfig(rules).managers, way => way.gameProductId == gameProductId) is { } terms)
                return (house, terms);
        return null;
    }

    public override bool CanHandle(ProductData product, Settings settings) => Find(product.gameProductId, settings) is not null;

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now) =>
        Find(product.gameProductId, settings) is { Terms.isActive: true, House: var house }
        && house.CanHire(player, settings, now) && !PracticeCard.HasUndeliveredOrder(player, product);

    public override IEnumerable<RewardValueDataWithString> Deliver(Player player, SendPurchaseRequest request, Settings settings, DateTime now)
    {
        var (house, terms) = Find(request.gameProductId, settings)!.Value;
        house.Hire(player, request.receipt.Length > 0 ? CurrencyType.REAL_MONEY : CurrencyType.AD_WATCH, terms.durationInMinutes, settings, now);
        return [];
    }
}
