namespace Vantor.SettingsData;

public class SettingsTutorialsConfigScriptable() : SettingsSectionScriptable<TutorialsConfigData>("TutorialsConfig")
{
    protected override void Prepare(TutorialsConfigData record) => record.Initialize();
}
