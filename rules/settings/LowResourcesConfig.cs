namespace Vantor.SettingsData;

/// <summary>The store products that are recommended when the player is short of a currency.</summary>
public class LowResourcesConfig : BaseData
{
    public ProductByRange[] recommendedScPacks = [];
    public ProductByRange[] recommendedHcPacks = [];
    public ProductByRange[] recommendedEnergyPacks = [];

    /// <summary>Returns the smallest product that covers the missing amount, or the largest one if none does. Only products for the player's level are
    /// considered. The result is null for currencies without such products.</summary>
    public string? GetPack(CurrencyType currencyType, int price, int level)
    {
        var packs = (currencyType switch
        {
            CurrencyType.SC => recommendedScPacks,
            CurrencyType.HC => recommendedHcPacks,
            CurrencyType.ENERGY => recommendedEnergyPacks,
            _ => [],
        }).Where(pack => pack.level <= level).GroupBy(static pack => pack.level)
            .MaxBy(static range => range.Key)?.OrderBy(static pack => pack.limitValue).ToList() ?? [];
        return (packs.Find(pack => pack.limitValue >= price) ?? packs.LastOrDefault())?.productId;
    }
}

public class ProductByRange
{
    /// <summary>The player level from which this product is recommended. Products for a higher level replace it.</summary>
    public int level;

    /// <summary>The highest missing amount for which this product is recommended.</summary>
    public int limitValue;
    public string productId = "";
}
