namespace Vantor.Server;

/// <summary>Hires a manager, for money or for a watched ad.</summary>
public sealed class ManagerHire : ProductEffect
{
    static (ManagedHouse House, ManagerConfig Terms)? Find(string gameProductId, Settings settings)
    {
        var rules = settings.Get<SettingsBuffsScriptable>().Data;
        foreach (var house in ManagedHouse.All)
            if (Array.Find(house.OfferIn(rules).managers, way => way.gameProductId == gameProductId) is { } terms)
                return (house, terms);
        return null;
    }

    public override bool BelongsTo(ProductData product, Settings settings) => Find(product.gameProductId, settings) is not null;

    public override bool CanHappen(Player player, ProductData product, Settings settings, DateTime now) =>
        Find(product.gameProductId, settings) is { Terms.isActive: true, House: var house } && house.IsVacant(player, settings, now) && !PracticeCard.IsOnItsWay(player, product);

    public override IEnumerable<RewardValueDataWithString> Happen(Player player, SendPurchaseRequest request, Settings settings, DateTime now)
    {
        var (house, terms) = Find(request.gameProductId, settings)!.Value;
        house.Hire(player, request.receipt.Length > 0 ? CurrencyType.REAL_MONEY : CurrencyType.AD_WATCH, terms.durationInMinutes, settings, now);
        return [];
    }
}
