namespace Vantor.Databases;

/// <summary>All pools from which items are drawn, by id.</summary>
public class DatabaseAuctionPoolsScriptable() : RecordsDatabase<SettingsItemPoolData>("AuctionPoolConfig")
{
    public List<SettingsItemPoolData> pools => Records;

    public SettingsItemPoolData? GetPoolById(string id) => Find(id);
}
