namespace Vantor.SettingsData;

/// <summary>The settings of one kind of item, whose id it bears.</summary>
public class SettingsItemScriptable(string id) : SettingsScriptable<ItemData>(id);
