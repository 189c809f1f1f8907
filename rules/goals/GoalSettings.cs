namespace Vantor.SettingsData;

public class SettingsMissionsScriptable() : SettingsSectionScriptable<SettingsMissionsData>("MissionsConfig")
{
    protected override void Prepare(SettingsMissionsData record) => record.Sort();
}

public class SettingsAuctionBigTasksScriptable() : SettingsSectionScriptable<SettingsAuctionBigTasksData>("AuctionBigTasksConfig");

public class SettingsDailyRewardsScriptable() : SettingsSectionScriptable<DailyRewardsData>("DailyRewardConfig");

public class SettingsTaskScriptable() : SettingsSectionScriptable<SettingsTaskData>("TaskConfig")
{
    /// <summary>Keeps the stored tasks, whatever the server sends.</summary>
    public bool useLocal;

    public override void Initialize(BaseData? data = null) => base.Initialize(useLocal ? null : data);
}

public class SettingsDailyTasksScriptable() : SettingsSectionScriptable<SettingsDailyTasksData>("DailyTasksConfig");

public class SettingsSeasonPassScriptable() : SettingsSectionScriptable<SettingsSeasonPassData>("SeasonPassConfig")
{
    /// <summary>Keeps the stored seasons, whatever the server sends.</summary>
    public bool useLocal;

    public override void Initialize(BaseData? data = null) => base.Initialize(useLocal ? null : data);

    protected override void Prepare(SettingsSeasonPassData record) => record.Initialize();
}
