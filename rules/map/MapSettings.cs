namespace Vantor.SettingsData;

public class SettingsMapGameplayPinsScriptable() : SettingsSectionScriptable<MapGameplayPinsData>("MapGameplayPinsConfig");
