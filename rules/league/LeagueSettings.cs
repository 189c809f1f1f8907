namespace Vantor.SettingsData;

public class SettingsPlayerLevelScriptable() : SettingsSectionScriptable<PlayerLevelData>("PlayerLevelConfig");

public class SettingsNetworthConfigScriptable() : SettingsSectionScriptable<NetworthConfigData>("NetworthConfig");

public class SettingsMilestoneNetworthScriptable() : SettingsSectionScriptable<MilestonesNetworthConfigData>("PlayerNetworthLevelConfig");

public class SettingsRankingScriptable() : SettingsSectionScriptable<SettingsRankingData>("RankingConfig");

public class SettingsLeagueScriptable() : SettingsSectionScriptable<SettingsLeagueData>("LeagueConfig");
