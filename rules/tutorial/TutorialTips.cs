namespace Vantor.SettingsData;

/// <summary>The tips for a player who hesitates.</summary>
public class TutorialTips
{
    public CityBuildingTip cityBuildingTip = new();
    public AuctionInspectItemsTip inspectItemsTip = new();
}
