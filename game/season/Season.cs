namespace Vantor;

/// <summary>The player's season as every part of the feature asks for it.</summary>
public static class Season
{
    public const string
        Page = "IN_SEASON_PASS",
        OpenPopup = "IN_OPEN_SEASON_PASS_POPUP",
        PremiumPopup = "IN_OPEN_SEASON_PASS_PREMIUM_POPUP",
        OldRewardsPopup = "IN_SEASON_PASS_OLD_REWARDS_POPUP",
        LastChancePopup = "IN_SEASON_PASS_LAST_CHANCE_REWARDS_POPUP",
        LastChanceQuestion = "IN_SEASON_PASS_LAST_CHANCE_QUESTION";

    public static PlayerSeasonPassData Pass => Containers.Get<RuntimePlayerSeasonPassScriptable>().Data;

    public static SettingsSeasonPassData Settings => Containers.Get<SettingsSeasonPassScriptable>().Data;

    /// <summary>The season of the player's pass; none before his first one.</summary>
    public static SeasonPassData? Data => Settings.GetSeasonPassById(Pass.id);

    public static SeasonStatusType Status => Settings.GetSeasonStatus(Containers.Get<RuntimePlayerStatusScriptable>().Data.level, GameTimeController.GetServerCurrentTime());

    /// <summary>Whether there is a house to show.</summary>
    public static bool IsOn => Status == SeasonStatusType.IN_PROGRESS && Data is not null;

    public static bool CanBuyPremium => Pass.CanBuyPremiumPass(Data, GameTimeController.GetServerCurrentTime());

    /// <summary>Relics that are found and haven't brought their points yet.</summary>
    public static int CountRelicsToCollect() =>
        Data?.relicItems.Count(static relic => !Pass.relicsCollected.Contains(relic.itemConfigId) && NotificationHelper.HasDicoveredItem(relic.itemConfigId)) ?? 0;

    public static LocalizedText Text(string key) => new(Texts.SeasonPass, key);

    public static string NameOf(SeasonPassData season) => StringTables.Get(Texts.SeasonPass, season.seasonNameLocalizationId);
}
