namespace Vantor.RuntimeData;

/// <summary>A slot that holds one item with which the player takes part in the league.</summary>
public class SlotLeagueData
{
    /// <summary>The number of the slot, starting at 1.</summary>
    public int slotNumber;
    public RuntimeItemData? item;

    public bool HasItem() => item is not null;
}
