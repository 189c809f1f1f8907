namespace Vantor.SettingsData;

/// <summary>The auctions, items, building and pin that the first-time experience uses.</summary>
public class TutorialRemoteValues
{
    public string firstAuctionFtue = "auction1_ftue";
    public string secondAuctionFtue = "coast_1";
    public string firstAuctionFtueItem = "acoustic_guitar";
    public string secondAuctionFtueItem = "jack_in_the_box";
    public string rentHouseId = "001_renthouse_v_1";
    public string missionId = "mission_077";
    public string ftuePinId = "Auction_Core_1";

    /// <summary>The item that one of the first auctions is about; empty for other kinds.</summary>
    public string GetItem(ItemTargetType itemTargetType) => itemTargetType switch
    {
        ItemTargetType.FIRST_AUCTION_ITEM => firstAuctionFtueItem,
        ItemTargetType.SECOND_AUCTION_ITEM => secondAuctionFtueItem,
        _ => "",
    };

    public string GetBuildingId(BuildingTargetType buildingTargetType) => buildingTargetType == BuildingTargetType.RENT_HOUSE ? rentHouseId : "";
}
