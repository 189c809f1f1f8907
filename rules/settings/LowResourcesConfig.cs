namespace Vantor.SettingsData;

/// <summary>The store packs that are offered when a currency is missing.</summary>
public class LowResourcesConfig : BaseData
{
    public ProductByRange[] recommendedScPacks = [];
    public ProductByRange[] recommendedHcPacks = [];
    public ProductByRange[] recommendedEnergyPacks = [];

    /// <summary>Of the packs for the player's level, the smallest that covers the missing amount, else the largest; none for other currencies.</summary>
    public string? GetPack(CurrencyType currencyType, int price, int level)
    {
        var packs = (currencyType switch
        {
            CurrencyType.SC => recommendedScPacks,
            CurrencyType.HC => recommendedHcPacks,
            CurrencyType.ENERGY => recommendedEnergyPacks,
            _ => [],
        }).Where(pack => pack.level <= level).GroupBy(static pack => pack.level).MaxBy(static range => range.Key)?.OrderBy(static pack => pack.limitValue).ToList() ?? [];
        return (packs.Find(pack => pack.limitValue >= price) ?? packs.LastOrDefault())?.productId;
    }
}

public class ProductByRange
{
    /// <summary>From this level on; packs for a higher one take its place.</summary>
    public int level;

    /// <summary>The largest missing amount that it is offered for.</summary>
    public int limitValue;
    public string productId = "";
}
