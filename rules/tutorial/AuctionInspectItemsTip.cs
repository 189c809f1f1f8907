namespace Vantor.SettingsData;

/// <summary>Shown at the inspection of an auction up to a level.</summary>
public class AuctionInspectItemsTip
{
    public bool enable = true;
    public int level = 10;
}
