namespace Vantor.RuntimeData;

/// <summary>A slot on the global market, where the player can place an own deal.</summary>
public class GlobalMarketSlotSave
{
    public int slotNumber;
    public SlotType slotType;

    /// <summary>The player's deal in this slot. The client sets this field, because the server doesn't send it.</summary>
    public NegotiationSaveData? negotiationSaveData;
}
