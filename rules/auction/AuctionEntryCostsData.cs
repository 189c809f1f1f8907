namespace Vantor.SettingsData;

/// <summary>The price of entering an auction for the first, second or a later time since its last cooldown.
/// <see cref="numEntries"/> says which time it is.</summary>
public class AuctionEntryCostsData
{
    public int numEntries;
    public CostDataWithString[] cost = [];
}
