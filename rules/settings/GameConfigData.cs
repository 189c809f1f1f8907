namespace Vantor.SettingsData;

/// <summary>The settings that the client needs before all others.</summary>
public class GameConfigData : BaseData
{
    public string version = "";

    /// <summary>The server environment for each version of the game.</summary>
    public List<VersionEnvPair> clientVersionEnv = [];

    /// <summary>True to close the game for maintenance.</summary>
    public bool forceMaintenanceOnGoogle;
    public bool forceMaintenanceOnApple;
    public bool disableCMP;
    public AdUnitIdsGroup? mediationAndroidKeys;
    public AdUnitIdsGroup? mediationIOSKeys;
}

public class VersionEnvPair
{
    public string version = "";
    public string env = "";
}

public class AdUnitIdsGroup
{
    public string appKey = "";
    public string rewardedPlacementId = "";
    public string interstitialPlacementId = "";
    public string bannerPlacementId = "";
}

public class SettingsGameConfigScriptable() : SettingsSectionScriptable<GameConfigData>("GameConfig")
{
    /// <summary>The server sends this section separately, before all others. Other answers don't contain it, and must not change it.</summary>
    protected override GameConfigData GetRecordWithoutSection() => Data;
}
