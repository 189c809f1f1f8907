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
}
