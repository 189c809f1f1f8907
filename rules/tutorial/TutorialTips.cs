namespace Vantor.SettingsData;

/// <summary>Settings for the tips that players see when they do nothing for a while.</summary>
public class TutorialTips
{
    public CityBuildingTip cityBuildingTip = new();
    public AuctionInspectItemsTip inspectItemsTip = new();
}
