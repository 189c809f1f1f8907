namespace Vantor.RuntimeData;

/// <summary>One item that counts for a player's score in the league.</summary>
public class SlotLeagueData
{
    /// <summary>The number of the slot, starting at 1.</summary>
    public int slotNumber;
    public RuntimeItemData? item;

    public bool HasItem() => item is not null;
}
