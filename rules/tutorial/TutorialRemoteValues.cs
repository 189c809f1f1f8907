namespace Vantor.SettingsData;

/// <summary>The ids of the auctions, items, buildings and map pins that occur in the tutorial.</summary>
public class TutorialRemoteValues
{
    public string firstAuctionFtue = "auction1_ftue";
    public string secondAuctionFtue = "coast_1";
    public string firstAuctionFtueItem = "acoustic_guitar";
    public string secondAuctionFtueItem = "jack_in_the_box";
    public string rentHouseId = "001_renthouse_v_1";
    public string missionId = "mission_077";
    public string ftuePinId = "Auction_Core_1";

    /// <summary>Returns the id of the item for this target type: the tutorial's item in the first or in the second auction.
    /// For all other target types, the result is an empty string.</summary>
    public string GetItem(ItemTargetType itemTargetType) => itemTargetType switch
    {
        ItemTargetType.FIRST_AUCTION_ITEM => firstAuctionFtueItem,
        ItemTargetType.SECOND_AUCTION_ITEM => secondAuctionFtueItem,
        _ => "",
    };

    public string GetBuildingId(BuildingTargetType buildingTargetType) => buildingTargetType == BuildingTargetType.RENT_HOUSE ? rentHouseId : "";
}
