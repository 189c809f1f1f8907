namespace Vantor.SettingsData;

public class SettingsMissionsScriptable() : SettingsSectionScriptable<SettingsMissionsData>("MissionsConfig")
{
    protected override void PrepareRecord(SettingsMissionsData record) => record.Sort();
}

public class SettingsAuctionBigTasksScriptable() : SettingsSectionScriptable<SettingsAuctionBigTasksData>("AuctionBigTasksConfig");

public class SettingsDailyRewardsScriptable() : SettingsSectionScriptable<DailyRewardsData>("DailyRewardConfig");

public class SettingsTaskScriptable() : SettingsSectionScriptable<SettingsTaskData>("TaskConfig")
{
    /// <summary>True to use the tasks stored with the game, even if the server sends others.</summary>
    public bool useLocal;

    public override void Initialize(BaseData? serverSettings = null) => base.Initialize(useLocal ? null : serverSettings);
}

public class SettingsDailyTasksScriptable() : SettingsSectionScriptable<SettingsDailyTasksData>("DailyTasksConfig");

public class SettingsSeasonPassScriptable() : SettingsSectionScriptable<SettingsSeasonPassData>("SeasonPassConfig")
{
    /// <summary>True to use the seasons stored with the game, even if the server sends others.</summary>
    public bool useLocal;

    public override void Initialize(BaseData? serverSettings = null) => base.Initialize(useLocal ? null : serverSettings);

    protected override void PrepareRecord(SettingsSeasonPassData record) => record.Initialize();
}
