namespace Vantor.SettingsData;

/// <summary>The store packs that are offered when a currency is missing.</summary>
public class LowResourcesConfig : BaseData
{
    public ProductByRange[] recommendedScPacks = [];
    public ProductByRange[] recommendedHcPacks = [];
    public ProductByRange[] recommendedEnergyPacks = [];

    /// <summary>The smallest pack that covers the missing amount, else the largest; none for other currencies.</summary>
    public string? GetPack(CurrencyType currencyType, int price)
    {
        var packs = (currencyType switch
        {
            CurrencyType.SC => recommendedScPacks,
            CurrencyType.HC => recommendedHcPacks,
            CurrencyType.ENERGY => recommendedEnergyPacks,
            _ => [],
        }).OrderBy(static pack => pack.limitValue).ToList();
        return (packs.Find(pack => pack.limitValue >= price) ?? packs.LastOrDefault())?.productId;
    }
}

public class ProductByRange
{
    /// <summary>The largest missing amount that it is offered for.</summary>
    public int limitValue;
    public string productId = "";
}
