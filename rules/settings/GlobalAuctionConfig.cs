namespace Vantor.SettingsData;

/// <summary>The ranges by which auctions are called easy or hard, cheap or dear. A value beyond all counts to the last.</summary>
public class GlobalAuctionConfig
{
    public AuctionDifficultRange[] difficultRanges = [];
    public InvestmentRange[] investmentRanges = [];
    public ItemStateRange itemStateRange = new();

    public Difficult GetDifficultByRange(float chanceOfUnderBid) =>
        Ranges.Find(difficultRanges, range => range.minChanceOfUnderBid <= chanceOfUnderBid && chanceOfUnderBid <= range.maxChanceOfUnderBid)?.id ?? Difficult.NONE;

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

/// <summary>From these chances on an auction is said to hold broken or dirty items.</summary>
public class ItemStateRange
{
    public float minBrokenChance;
    public float minDirtyChance;
}

static class Ranges
{
    /// <summary>The first range that holds a value, else the last.</summary>
    public static T? Find<T>(T[] ranges, Predicate<T> holds) where T : class => Array.Find(ranges, holds) ?? ranges.LastOrDefault();
}
