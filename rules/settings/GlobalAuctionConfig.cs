namespace Vantor.SettingsData;

/// <summary>The ranges by which auctions are described, for example as easy or hard. Values outside of all ranges belong to the last one.</summary>
public class GlobalAuctionConfig
{
    public AuctionDifficultRange[] difficultRanges = [];
    public InvestmentRange[] investmentRanges = [];
    public ItemStateRange itemStateRange = new();

    public Difficult GetDifficultByRange(float chanceOfUnderBid) =>
        Ranges.Find(difficultRanges, range => range.minChanceOfUnderBid <= chanceOfUnderBid && chanceOfUnderBid <= range.maxChanceOfUnderBid)?.id
        ?? Difficult.NONE;

    public InvestmentRange? GetInvestmentByRange(int suggestPrice) =>
        Ranges.Find(investmentRanges, range => range.minSuggestValue <= suggestPrice && suggestPrice <= range.maxSuggestValue);
}

public class GlobalGuessThePriceConfig
{
    public GTPDifficultRange[] difficultRanges = [];

    public Difficult GetDifficultByRange(float priceVariation) =>
        Ranges.Find(difficultRanges, range => range.minPriceVariation <= priceVariation && priceVariation <= range.maxPriceVariation)?.id ?? Difficult.NONE;
}

public class AuctionDifficultRange
{
    public Difficult id = Difficult.NONE;
    public float minChanceOfUnderBid;
    public float maxChanceOfUnderBid;
}

/// <summary>Describes guess-the-price auctions as easy or hard, by how far the suggested prices are apart.</summary>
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

/// <summary>The probabilities from which an auction is described as one with many broken or dirty items.</summary>
public class ItemStateRange
{
    public float minBrokenChance;
    public float minDirtyChance;
}

static class Ranges
{
    /// <summary>Returns the first range that contains the value, or the last range if there is none.</summary>
    public static T? Find<T>(T[] ranges, Predicate<T> holds) where T : class => Array.Find(ranges, holds) ?? ranges.LastOrDefault();
}
