namespace Vantor.Databases;

/// <summary>All kinds of mystery boxes, by id.</summary>
public class DatabaseMysteryBoxesScriptable() : SettingsRecordDatabase<SettingsMysteryBoxData>("MysteryboxConfig")
{
    public SettingsMysteryBoxData? GetMysteryBoxById(string id) => FindRecord(id);
}
