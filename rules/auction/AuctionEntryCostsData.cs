namespace Vantor.SettingsData;

/// <summary>What to enter costs after a number of entries.</summary>
public class AuctionEntryCostsData
{
    public int numEntries;
    public CostDataWithString[] cost = [];
}
