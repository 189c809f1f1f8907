namespace Vantor.SettingsData;

public class SettingsPawnshopScriptable() : SettingsSectionScriptable<SettingsPawnshopData>("PawnshopConfig");

public class SettingsFleaMarketScriptable() : SettingsSectionScriptable<SettingsFleaMarketData>("FleaMarketConfig");

public class SettingsGlobalMarketScriptable() : SettingsSectionScriptable<SettingsGlobalMarketData>("GlobalMarketConfig");

public class SettingsScoutScriptable() : SettingsSectionScriptable<SettingsScoutData>("ScoutConfig");

public class SettingsDumpsterScriptable() : SettingsSectionScriptable<DumpsterData>("DumpsterConfig");
