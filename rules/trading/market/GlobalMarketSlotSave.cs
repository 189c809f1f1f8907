namespace Vantor.RuntimeData;

/// <summary>One place for a deal of the player's.</summary>
public class GlobalMarketSlotSave
{
    public int slotNumber;
    public SlotType slotType;

    /// <summary>The deal in it; the client attaches it.</summary>
    public NegotiationSaveData? negotiationSaveData;
}
