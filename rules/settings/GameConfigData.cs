namespace Vantor.SettingsData;

/// <summary>What every client must know before anything else.</summary>
public class GameConfigData : BaseData
{
    public string version = "";

    /// <summary>Which environment serves which version of the game.</summary>
    public List<VersionEnvPair> clientVersionEnv = [];

    /// <summary>Closes the game for maintenance.</summary>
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
    /// <summary>It comes alone, before the other sections; an answer without it leaves it as it is.</summary>
    protected override GameConfigData WithoutSection() => Data;
}
