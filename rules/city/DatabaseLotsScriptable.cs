namespace Vantor.Databases;

/// <summary>All lots of the city.</summary>
public class DatabaseLotsScriptable() : SettingsContainerDatabase<SettingsLotScriptable, LotData>("MapLotsConfig", static id => new(id))
{
    public SettingsLotScriptable? GetEntryById(string id) => FindContainer(id);
}
