namespace Vantor.SettingsData;

/// <summary>The experience for each part of an auction's result.</summary>
public class SettingsAuctionExperienceData : BaseData
{
    public Dictionary<Rarity, int> rarity = [];
    public int collection;
    public int big5;
    public int units;
    public int powerUps;

    /// <summary>The experience for ranges of profit, starting with the lowest range.</summary>
    public List<ProfitRangeExperience> profit = [];
}

public class ProfitRangeExperience
{
    public int minProfit;
    public int experience;
}
