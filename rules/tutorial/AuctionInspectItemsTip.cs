namespace Vantor.SettingsData;

/// <summary>A tip about inspecting items at auctions. It is shown to players up to this level.</summary>
public class AuctionInspectItemsTip
{
    public bool enable = true;
    public int level = 10;
}
