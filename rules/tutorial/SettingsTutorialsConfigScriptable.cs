namespace Vantor.SettingsData;

/// <summary>The settings of the first-time experience.</summary>
public class SettingsTutorialsConfigScriptable : SettingsScriptable<TutorialsConfigData>;
