namespace Vantor.RuntimeData;

/// <summary>One item that counts towards a player's score.</summary>
public class SlotLeagueData
{
    /// <summary>From 1.</summary>
    public int slotNumber;
    public RuntimeItemData? item;

    public bool HasItem() => item is not null;
}
