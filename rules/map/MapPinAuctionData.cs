namespace Vantor.SettingsData;

/// <summary>One of the auctions at a pin of the map.</summary>
public class MapPinAuctionData
{
    /// <summary>The position of this auction among the auctions at the same map pin, starting at 1.</summary>
    public int order;
    public string auctionId = "";
    public string bigTasksId = "";

    /// <summary>The settings of the auction. They are linked at start-up. This is null if the id is unknown.</summary>
    [JsonIgnore]
    public SettingsAuctionData? auction;
}
