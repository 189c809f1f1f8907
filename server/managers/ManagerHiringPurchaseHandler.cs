namespace Vantor.Server;

/// <summary>Hires a manager, for money or for a watched ad.</summary>
public sealed class ManagerHiringPurchaseHandler : PurchaseHandler
{
    static (HireableManager Manager, ManagerConfig Option)? FindManagerAndOption(string gameProductId, Settings settings)
    {
        var rules = settings.Get<SettingsBuffsScriptable>().Data;
        foreach (var manager in HireableManager.AllManagers)
            if (Array.Find(manager.GetManagerConfig(rules).managers, option => option.gameProductId == gameProductId) is { } option)
                return (manager, option);
        return null;
    }

    public override bool CanHandle(ProductData product, Settings settings) => FindManagerAndOption(product.gameProductId, settings) is not null;

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now) =>
        FindManagerAndOption(product.gameProductId, settings) is { Option.isActive: true, Manager: var manager }
        && manager.CanHire(player, settings, now) && !PlayMoneyPaymentService.HasUndeliveredOrder(player, product);

    public override IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now)
    {
        var (manager, option) = FindManagerAndOption(request.gameProductId, settings)!.Value;
        manager.HireManager(player, request.receipt.Length > 0 ? CurrencyType.REAL_MONEY : CurrencyType.AD_WATCH, option.durationInMinutes, settings, now);
        return [];
    }
}
