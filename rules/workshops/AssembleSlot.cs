namespace Vantor.RuntimeData;

/// <summary>One place of an assembly workshop, with the frame that stands there.</summary>
public class AssembleSlot
{
    public int slotNumber;
    public bool isGoldenOfferPending;

    /// <summary>The golden skin was bought for what is built here.</summary>
    public bool goldenPurchased;

    /// <summary>None, or without an item's id, when the slot is free.</summary>
    public RuntimeItemData? frame;

    /// <summary>The parts that the frame already has.</summary>
    public List<FramePart> parts = [];

    /// <summary>There once the assembly has started.</summary>
    public DateTime? assembleEndTime;

    public enum AssembleStatus
    {
        NONE = -1,
        WAITING_FRAME = 0,
        ADDING_PARTS = 1,
        READY_TO_START_ASSEMBLE = 2,
        ASSEMBLING = 3,
        WAITING_TO_REVEAL = 4,
    }

    /// <summary>What a frame needs of one part.</summary>
    /// <param name="missing">Below 0 when the player holds more than it takes.</param>
    public record struct PartTotalsGroup(string itemConfigId, int missing, int total);
}
