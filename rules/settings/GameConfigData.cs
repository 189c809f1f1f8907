namespace Vantor.SettingsData;

/// <summary>The settings that the client needs first, before it can load all others.</summary>
public class GameConfigData : BaseData
{
    public string version = "";

    /// <summary>The server environment that each version of the game uses.</summary>
    public List<VersionEnvPair> clientVersionEnv = [];

    /// <summary>True while the game is closed for maintenance, for all players. The value forceMaintenanceOnApple isn't used.</summary>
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
    /// <summary>Keeps the current record if the server's answer doesn't contain this section, because the server sends the section separately, before all
    /// others.</summary>
    protected override GameConfigData GetRecordWithoutSection() => Data;
}
