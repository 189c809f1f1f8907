namespace Vantor.RuntimeData;

/// <summary>A slot of the player on the global market. It can hold one deal that the player offers.</summary>
public class GlobalMarketSlotSave
{
    public int slotNumber;
    public SlotType slotType;

    /// <summary>The player's deal in this slot. The client sets this field, because the server doesn't send it.</summary>
    public NegotiationSaveData? negotiationSaveData;
}
