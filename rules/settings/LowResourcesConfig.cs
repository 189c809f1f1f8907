namespace Vantor.SettingsData;

/// <summary>The store products that the game recommends when the player has too little of a currency.</summary>
public class LowResourcesConfig : BaseData
{
    public ProductByRange[] recommendedScPacks = [];
    public ProductByRange[] recommendedHcPacks = [];
    public ProductByRange[] recommendedEnergyPacks = [];

    /// <summary>Returns the id of the smallest product that covers the missing amount, or of the largest one if none does.
    /// The result is null for currencies without such products.</summary>
    public string? GetPack(CurrencyType currencyType, int missingAmount, int playerLevel)
    {
        ProductByRange[] allPacks = currencyType switch
        {
            CurrencyType.SC => recommendedScPacks,
            CurrencyType.HC => recommendedHcPacks,
            CurrencyType.ENERGY => recommendedEnergyPacks,
            _ => [],
        };

        var packs = GetPacksForLevel(allPacks, playerLevel);
        var smallestSufficientPack = packs.Find(pack => pack.limitValue >= missingAmount);
        var largestPack = packs.LastOrDefault();
        return (smallestSufficientPack ?? largestPack)?.productId;
    }

    /// <summary>Returns the products for the highest level that the player has reached, starting with the smallest product.</summary>
    static List<ProductByRange> GetPacksForLevel(ProductByRange[] allPacks, int playerLevel)
    {
        var reachedPacks = Array.FindAll(allPacks, pack => pack.level <= playerLevel);
        var highestReachedLevel = reachedPacks.MaxBy(static pack => pack.level)?.level;
        var packs = reachedPacks.Where(pack => pack.level == highestReachedLevel);
        return [.. packs.OrderBy(static pack => pack.limitValue)];
    }
}

public class ProductByRange
{
    /// <summary>The player level from which this product is recommended. Products for a higher level replace it.</summary>
    public int level;

    /// <summary>The game recommends this product to players who lack up to this amount of a currency.</summary>
    public int limitValue;
    public string productId = "";
}
