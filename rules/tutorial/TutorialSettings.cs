namespace Vantor.SettingsData;

public class SettingsTutorialsConfigScriptable() : SettingsSectionScriptable<TutorialsConfigData>("TutorialsConfig");
