namespace Vantor.SettingsData;

/// <summary>The price of entering an auction for the n-th time since its last cooldown, where n is <see cref="numEntries" />.</summary>
public class AuctionEntryCostsData
{
    public int numEntries;
    public CostDataWithString[] cost = [];
}
