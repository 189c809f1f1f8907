namespace Vantor.SettingsData;

public class SettingsEconomyConfigScriptable() : SettingsSectionScriptable<EconomyConfigData>("EconomyConfig");

public class SettingsGlobalGameplayScriptable() : SettingsSectionScriptable<SettingsGlobalGameplayData>("GlobalGameplayConfig");

public class SettingsFeatureTogglesScriptable() : SettingsSectionScriptable<FeatureTogglesData>("FeatureTogglesConfig")
{
    /// <summary>True to use the stored settings, even if the server sends others.</summary>
    public bool useLocalSettings;

    public override void Initialize(BaseData? serverSettings = null) => base.Initialize(useLocalSettings ? null : serverSettings);
}

public class SettingsLocalizationPatchScriptable() : SettingsSectionScriptable<SettingsLocalizationPatchData>("LocalizationPatchConfig");
