namespace Vantor.SettingsData;

/// <summary>What players can choose for their profile.</summary>
public class PlayerCustomizeConfigData : BaseData
{
    /// <summary>The number of pictures.</summary>
    public int maxAvatar = 3;
}

public class SettingsPlayerCustomizeScriptable() : SettingsSectionScriptable<PlayerCustomizeConfigData>("PlayerCustomizationConfigs");
