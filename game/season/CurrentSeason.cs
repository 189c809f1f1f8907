namespace Vantor;

/// <summary>The player's season pass and its settings, and the names of the season's pages.</summary>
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

    /// <summary>The season to which the player's pass belongs, or null before his first season.</summary>
    public static SeasonPassData? Data => Settings.GetSeasonPassById(Pass.id);

    public static SeasonStatusType Status =>
        Settings.GetSeasonStatus(DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level, GameTimeController.GetServerCurrentTime());

    /// <summary>True if a season is running and the player has unlocked it.</summary>
    public static bool IsRunning => Status == SeasonStatusType.IN_PROGRESS && Data is not null;

    public static bool CanBuyPremium => Pass.CanBuyPremiumPass(Data, GameTimeController.GetServerCurrentTime());

    /// <summary>Returns how many relics the player has found without collecting their points.</summary>
    public static int CountRelicsToCollect() =>
        Data?.relicItems.Count(static relic => !Pass.relicsCollected.Contains(relic.itemConfigId)
            && NotificationHelper.HasDicoveredItem(relic.itemConfigId)) ?? 0;

    public static LocalizedText Text(string key) => new(Texts.SeasonPass, key);

    public static string GetName(SeasonPassData season) => StringTables.Get(Texts.SeasonPass, season.seasonNameLocalizationId);
}
