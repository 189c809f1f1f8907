namespace Vantor;

/// <summary>Access to the player's season pass, the current season and its settings. Also holds the names of the season's pages.</summary>
public static class CurrentSeason
{
    public const string
        SeasonPageName = "IN_SEASON_PASS",
        AnnouncementPopup = "IN_OPEN_SEASON_PASS_POPUP",
        PremiumPopup = "IN_OPEN_SEASON_PASS_PREMIUM_POPUP",
        OldRewardsPopup = "IN_SEASON_PASS_OLD_REWARDS_POPUP",
        LastChancePopup = "IN_SEASON_PASS_LAST_CHANCE_REWARDS_POPUP",
        LastChanceConfirmation = "IN_SEASON_PASS_LAST_CHANCE_QUESTION";

    public static PlayerSeasonPassData PlayerPass => GameData.Get<RuntimePlayerSeasonPassScriptable>().Data;

    public static SettingsSeasonPassData AllSeasonsSettings => GameData.Get<SettingsSeasonPassScriptable>().Data;

    /// <summary>The season to which the player's pass belongs, or null before the player's first season.</summary>
    public static SeasonPassData? SeasonOfPlayerPass => AllSeasonsSettings.GetSeasonPassById(PlayerPass.id);

    public static SeasonStatusType CurrentSeasonStatus =>
        AllSeasonsSettings.GetSeasonStatus(GameData.PlayerStatus.level, GameTimeController.GetServerCurrentTime());

    /// <summary>The season that is in progress; null between two seasons, or if the player's level is too low to take part.</summary>
    public static SeasonPassData? RunningSeason => CurrentSeasonStatus == SeasonStatusType.IN_PROGRESS ? SeasonOfPlayerPass : null;

    public static bool IsSeasonRunning => RunningSeason is not null;

    public static bool CanBuyPremium => PlayerPass.CanBuyPremiumPass(SeasonOfPlayerPass, GameTimeController.GetServerCurrentTime());

    /// <summary>Returns how many of the season's relics the player has found without having collected their points yet.</summary>
    public static int CountRelicsToCollect() => SeasonOfPlayerPass?.relicItems.Count(CanCollectPoints) ?? 0;

    static bool CanCollectPoints(RelicItem relic)
    {
        var hasCollectedPoints = PlayerPass.relicsCollected.Contains(relic.itemConfigId);
        return !hasCollectedPoints && NotificationHelper.HasDicoveredItem(relic.itemConfigId);
    }

    public static LocalizedText GetSeasonText(string key) => new(TextTables.SeasonPass, key);

    public static string GetSeasonName(SeasonPassData season) => StringTables.Get(TextTables.SeasonPass, season.seasonNameLocalizationId);
}
