namespace Vantor.SettingsData;

/// <summary>One auction that a pin offers.</summary>
public class MapPinAuctionData
{
    /// <summary>The number of the auction at this pin, starting at 1.</summary>
    public int order;
    public string auctionId = "";
    public string bigTasksId = "";

    /// <summary>The settings of the auction. They are linked at start-up, and null if the id is unknown.</summary>
    [JsonIgnore] public SettingsAuctionData? auction;
}
