namespace Vantor.Databases;

/// <summary>All auctions that can be started on the map, by id.</summary>
public class DatabaseAuctionsScriptable() : SettingsRecordDatabase<SettingsAuctionData>("AuctionsConfig")
{
    /// <summary>The ids of the auctions that can only be played in the tutorial.</summary>
    public List<string> ftueAuctionIds = ["auction1_ftue"];

    public List<SettingsAuctionData> auctions => Records;

    /// <summary>Links the auctions to the other settings that they need. Call it when all settings are loaded.</summary>
    public void InitializeAuctionsReferences()
    {
        var bidders = ParentSettings!.Get<SettingsBidderBotScriptable>().Data;
        var global = ParentSettings.Get<SettingsGlobalGameplayScriptable>().Data.globalAuctionConfig;
        foreach (var auction in auctions)
            auction.Initialize(this, bidders, global);

        var mapPins = ParentSettings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData;
        foreach (var auctionAtPin in mapPins.SelectMany(static pin => pin.auctionsData))
            auctionAtPin.auction = GetAuctionById(auctionAtPin.auctionId);
    }

    public SettingsAuctionData? GetAuctionById(string id) => FindRecord(id);

    public SettingsAuctionData? GetAuctionBySceneId(string sceneId) => auctions.Find(auction => auction.sceneIds.Contains(sceneId));

    public List<SettingsAuctionData> GetNonFtueAuctions() => auctions.FindAll(auction => !ftueAuctionIds.Contains(auction.id));

    internal SettingsItemScriptable? GetItemById(string id) => ParentSettings?.Get<DatabaseItemsScriptable>().GetItemById(id);

    /// <summary>Returns the item pool with this id. If it doesn't exist, reports the auction that refers to it, and returns null.</summary>
    internal SettingsItemPoolData? GetPoolById(string id, string auctionId)
    {
        var pool = ParentSettings?.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(id);
        if (pool is null)
            ParentSettings?.ReportProblem($"auction \"{auctionId}\" draws from an unknown pool \"{id}\"");
        return pool;
    }
}
