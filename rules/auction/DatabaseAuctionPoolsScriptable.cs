namespace Vantor.Databases;

/// <summary>All item pools, by id. A pool is a list of items from which auctions draw at random.</summary>
public class DatabaseAuctionPoolsScriptable() : SettingsRecordDatabase<SettingsItemPoolData>("AuctionPoolConfig")
{
    public List<SettingsItemPoolData> pools => Records;

    public SettingsItemPoolData? GetPoolById(string id) => FindRecord(id);
}
