namespace Vantor.SettingsData;

public class SettingsEconomyConfigScriptable() : SettingsSectionScriptable<EconomyConfigData>("EconomyConfig");

public class SettingsGlobalGameplayScriptable() : SettingsSectionScriptable<SettingsGlobalGameplayData>("GlobalGameplayConfig");

public class SettingsFeatureTogglesScriptable() : SettingsSectionScriptable<FeatureTogglesData>("FeatureTogglesConfig")
{
    /// <summary>Keeps the stored toggles, whatever the server sends.</summary>
    public bool useLocalSettings;

    public override void Initialize(BaseData? data = null) => base.Initialize(useLocalSettings ? null : data);
}

public class SettingsLocalizationPatchScriptable() : SettingsSectionScriptable<SettingsLocalizationPatchData>("LocalizationPatchConfig");
