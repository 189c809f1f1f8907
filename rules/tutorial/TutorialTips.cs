namespace Vantor.SettingsData;

/// <summary>Tips for players who do nothing for a while.</summary>
public class TutorialTips
{
    public CityBuildingTip cityBuildingTip = new();
    public AuctionInspectItemsTip inspectItemsTip = new();
}
