namespace Vantor.SettingsData;

/// <summary>One auction that a pin offers.</summary>
public class MapPinAuctionData
{
    /// <summary>1 for the pin's first auction.</summary>
    public int order;
    public string auctionId = "";
    public string bigTasksId = "";

    /// <summary>Linked at start-up; none when no auction has the id.</summary>
    [JsonIgnore] public SettingsAuctionData? auction;
}
