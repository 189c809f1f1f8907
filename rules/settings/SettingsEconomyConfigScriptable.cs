namespace Vantor.SettingsData;

public class SettingsEconomyConfigScriptable : SettingsScriptable<EconomyConfigData>;
