namespace Vantor;

/// <summary>Access to the player's season pass, the current season and its settings. Also holds the names of the season's pages.</summary>
public static class CurrentSeason
{
    public const string
        Page = "IN_SEASON_PASS",
        OpenPopup = "IN_OPEN_SEASON_PASS_POPUP",
        PremiumPopup = "IN_OPEN_SEASON_PASS_PREMIUM_POPUP",
        OldRewardsPopup = "IN_SEASON_PASS_OLD_REWARDS_POPUP",
        LastChancePopup = "IN_SEASON_PASS_LAST_CHANCE_REWARDS_POPUP",
        LastChanceQuestion = "IN_SEASON_PASS_LAST_CHANCE_QUESTION";

    public static PlayerSeasonPassData Pass => DataContainers.Get<RuntimePlayerSeasonPassScriptable>().Data;

    public static SettingsSeasonPassData Settings => DataContainers.Get<SettingsSeasonPassScriptable>().Data;

    /// <summary>The season to which the player's pass belongs, or null before the player's first season.</summary>
    public static SeasonPassData? Data => Settings.GetSeasonPassById(Pass.id);

    public static SeasonStatusType Status =>
        Settings.GetSeasonStatus(DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level, GameTimeController.GetServerCurrentTime());

    /// <summary>True if a season is in progress and the player's level is high enough to take part.</summary>
    public static bool IsRunning => Status == SeasonStatusType.IN_PROGRESS && Data is not null;

    public static bool CanBuyPremium => Pass.CanBuyPremiumPass(Data, GameTimeController.GetServerCurrentTime());

    /// <summary>Returns how many of the season's relics the player has found without having collected their points yet.</summary>
    public static int CountRelicsToCollect() =>
        Data?.relicItems.Count(static relic => !Pass.relicsCollected.Contains(relic.itemConfigId)
            && NotificationHelper.HasDicoveredItem(relic.itemConfigId)) ?? 0;

    public static LocalizedText Text(string key) => new(Texts.SeasonPass, key);

    public static string GetName(SeasonPassData season) => StringTables.Get(Texts.SeasonPass, season.seasonNameLocalizationId);
}
