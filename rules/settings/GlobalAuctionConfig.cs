namespace Vantor.SettingsData;

/// <summary>Ranges of values that divide auctions into groups, such as easy and hard ones. A value outside of all ranges belongs to the last range.</summary>
public class GlobalAuctionConfig
{
    public AuctionDifficultRange[] difficultRanges = [];
    public InvestmentRange[] investmentRanges = [];
    public ItemStateRange itemStateRange = new();

    public Difficult GetDifficultByRange(float chanceOfUnderBid)
    {
        var difficultRange = Ranges.FindRange(difficultRanges,
            range => range.minChanceOfUnderBid <= chanceOfUnderBid && chanceOfUnderBid <= range.maxChanceOfUnderBid);
        return difficultRange?.id ?? Difficult.NONE;
    }

    public InvestmentRange? GetInvestmentByRange(int suggestPrice) =>
        Ranges.FindRange(investmentRanges, range => range.minSuggestValue <= suggestPrice && suggestPrice <= range.maxSuggestValue);
}

public class GlobalGuessThePriceConfig
{
    public GTPDifficultRange[] difficultRanges = [];

    public Difficult GetDifficultByRange(float priceVariation)
    {
        var difficultRange = Ranges.FindRange(difficultRanges,
            range => range.minPriceVariation <= priceVariation && priceVariation <= range.maxPriceVariation);
        return difficultRange?.id ?? Difficult.NONE;
    }
}

public class AuctionDifficultRange
{
    public Difficult id = Difficult.NONE;
    public float minChanceOfUnderBid;
    public float maxChanceOfUnderBid;
}

/// <summary>A difficulty of guess-the-price auctions. It depends on how much the prices from which the player chooses differ from each other.</summary>
public class GTPDifficultRange
{
    public Difficult id = Difficult.NONE;
    public float minPriceVariation;
    public float maxPriceVariation;
}

public class InvestmentRange
{
    public InvestmentType id = InvestmentType.NONE;
    public int minSuggestValue;
    public int maxSuggestValue;
}

/// <summary>The minimum probabilities at which an auction is described as having many broken or many dirty items.</summary>
public class ItemStateRange
{
    public float minBrokenChance;
    public float minDirtyChance;
}

static class Ranges
{
    /// <summary>Returns the first range that contains a value, or the last range if none does.</summary>
    public static T? FindRange<T>(T[] ranges, Predicate<T> containsValue) where T : class =>
        Array.Find(ranges, containsValue) ?? ranges.LastOrDefault();
}
