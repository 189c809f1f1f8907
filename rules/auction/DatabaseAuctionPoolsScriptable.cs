namespace Vantor.Databases;

/// <summary>All pools of items from which auctions draw, by id.</summary>
public class DatabaseAuctionPoolsScriptable() : RecordsDatabase<SettingsItemPoolData>("AuctionPoolConfig")
{
    public List<SettingsItemPoolData> pools => Records;

    public SettingsItemPoolData? GetPoolById(string id) => Find(id);
}
