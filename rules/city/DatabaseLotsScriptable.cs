namespace Vantor.Databases;

/// <summary>All lots of the city.</summary>
public class DatabaseLotsScriptable() : ContainersDatabase<SettingsLotScriptable, LotData>("MapLotsConfig", static id => new(id))
{
    public SettingsLotScriptable? GetEntryById(string id) => Find(id);
}
