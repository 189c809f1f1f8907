namespace Vantor.SettingsData;

/// <summary>What an auction's results are worth in experience.</summary>
public class SettingsAuctionExperienceData : BaseData
{
    public Dictionary<Rarity, int> rarity = [];
    public int collection;
    public int big5;
    public int units;
    public int powerUps;

    /// <summary>In rising order.</summary>
    public List<ProfitRangeExperience> profit = [];
}

public class ProfitRangeExperience
{
    public int minProfit;
    public int experience;
}
