namespace Vantor.Databases;

/// <summary>All kinds of mystery boxes, by id.</summary>
public class DatabaseMysteryBoxesScriptable() : RecordsDatabase<SettingsMysteryBoxData>("MysteryboxConfig")
{
    public SettingsMysteryBoxData? GetMysteryBoxById(string id) => Find(id);
}
