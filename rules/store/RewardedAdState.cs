namespace Vantor.RuntimeData;

/// <summary>How many ads a player has watched at one place.</summary>
public class RewardedAdState
{
    public string adControlId = "";
    public int dailyAmountUsed;

    /// <summary>Ads that may be watched at once.</summary>
    public int stock;

    /// <summary>When the day's count starts again.</summary>
    public DateTime resetDateTime;

    /// <summary>When the next ad comes if the stock is empty.</summary>
    public DateTime nextAvailableOn;

    /// <summary>Looked up by the id.</summary>
    [JsonIgnore] public RewardedAdConfig? config;
}
