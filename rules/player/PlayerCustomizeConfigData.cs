namespace Vantor.SettingsData;

/// <summary>The options that players have for their profile.</summary>
public class PlayerCustomizeConfigData : BaseData
{
    /// <summary>The number of profile pictures.</summary>
    public int maxAvatar = 3;
}

public class SettingsPlayerCustomizeScriptable() : SettingsSectionScriptable<PlayerCustomizeConfigData>("PlayerCustomizationConfigs");
