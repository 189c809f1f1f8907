namespace Vantor.SettingsData;

/// <summary>The settings of one statue, whose id it bears.</summary>
public class SettingsStatueBuildingScriptable(string id) : SettingsScriptable<StatueBuildingData>(id);
