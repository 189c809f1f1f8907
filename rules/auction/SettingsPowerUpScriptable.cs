namespace Vantor.SettingsData;

/// <summary>The settings of the power-ups.</summary>
public class SettingsPowerUpScriptable : SettingsScriptable<PowerUpConfigs>;
