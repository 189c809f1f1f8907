namespace Vantor.SettingsData;

/// <summary>Settings for the tips that players with a low level see in the city and at auctions.</summary>
public class TutorialTips
{
    public CityBuildingTip cityBuildingTip = new();
    public AuctionInspectItemsTip inspectItemsTip = new();
}
