namespace Vantor.SettingsData;

public class SettingsTutorialsConfigScriptable() : SettingsSectionScriptable<TutorialsConfigData>("TutorialsConfig")
{
    protected override void PrepareRecord(TutorialsConfigData record) => record.Initialize();
}
