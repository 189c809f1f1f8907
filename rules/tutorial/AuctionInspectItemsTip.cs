namespace Vantor.SettingsData;

/// <summary>Settings for the tip that explains how to inspect items at auctions. Only players up to the given level see it.</summary>
public class AuctionInspectItemsTip
{
    public bool enable = true;
    public int level = 10;
}
