namespace Vantor.RuntimeData;

/// <summary>One slot for the player's own deals on the global market.</summary>
public class GlobalMarketSlotSave
{
    public int slotNumber;
    public SlotType slotType;

    /// <summary>The deal in this slot. The server doesn't send this field, so the client sets it.</summary>
    public NegotiationSaveData? negotiationSaveData;
}
