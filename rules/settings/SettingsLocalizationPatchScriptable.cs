namespace Vantor.SettingsData;

public class SettingsLocalizationPatchScriptable : SettingsScriptable<SettingsLocalizationPatchData>;
