namespace Vantor.SettingsData;

/// <summary>The price of one entry to an auction. It applies to the entry with the number <see cref="numEntries"/>, counted from the last cooldown.</summary>
public class AuctionEntryCostsData
{
    public int numEntries;
    public CostDataWithString[] cost = [];
}
