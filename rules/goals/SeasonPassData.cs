namespace Vantor.SettingsData;

/// <summary>One season.</summary>
public class SeasonPassData : BaseData
{
    public DateTime startDate;

    /// <summary>The first moment after it.</summary>
    public DateTime endDate;
    public SeasonPassMilestone[] milestones = [];
    public RelicItem[] relicItems = [];
    public LastChancePurchaseProductId[] lastChancePurchase = [];

    /// <summary>The last chance of a player without premium.</summary>
    public string freePassLastChancePurchaseGameProductId = "";
    public string seasonNameLocalizationId = "";
    public SeasonIconData? openSeasonIcon;
    public SeasonIconData? premiumIcon;
    public SeasonIconData[] sidePremiumIcons = [];

    /// <summary>The points of the last milestone.</summary>
    [JsonIgnore] public int maxPoints;

    /// <summary>The place among all seasons, from 1.</summary>
    [JsonIgnore] public int seasonNumber;

    public bool IsRunning(DateTime now) => startDate <= now && now < endDate;

    /// <summary>Puts the milestones into their order.</summary>
    public void Initialize(int number)
    {
        seasonNumber = number;
        if (milestones.Length == 0)
            return;
        milestones = [.. milestones.OrderBy(static milestone => milestone.level)];
        milestones[^1].isLast = true;
        maxPoints = milestones[^1].points;
    }
}
