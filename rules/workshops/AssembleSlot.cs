namespace Vantor.RuntimeData;

/// <summary>One place of an assembly workshop, with the frame that stands there.</summary>
public class AssembleSlot : BuildingSlotData
{
    /// <summary>The golden skin is paid, but what it was for has gone: the next vehicle in the hall that can be golden becomes it.</summary>
    public bool isGoldenOfferPending;

    /// <summary>The golden skin was bought for what is built here.</summary>
    public bool goldenPurchased;

    /// <summary>None, or without an item's id, when the slot is free.</summary>
    public RuntimeItemData? frame;

    /// <summary>The parts that the frame already has.</summary>
    public List<FramePart> parts = [];

    /// <summary>There once the assembly has started.</summary>
    public DateTime? assembleEndTime;

    public bool HasItem() => !string.IsNullOrEmpty(frame?.itemConfigId);

    public override bool IsFree => !HasItem();

    /// <summary>It is being built, there is a golden one of it, and nobody has bought that yet.</summary>
    [JsonIgnore] public bool CanBeGolden => !goldenPurchased && assembleEndTime is not null && !string.IsNullOrEmpty(frame?.itemConfig?.Data.assemblyItemData?.goldItemId);

    public AssembleStatus GetSlotStatus(DateTime now) =>
        !HasItem() ? AssembleStatus.WAITING_FRAME
        : assembleEndTime is { } end ? now > end ? AssembleStatus.WAITING_TO_REVEAL : AssembleStatus.ASSEMBLING
        : parts.TrueForAll(part => part.amount >= GetRequired(part.itemConfigId)) ? AssembleStatus.READY_TO_START_ASSEMBLE
        : AssembleStatus.ADDING_PARTS;

    /// <summary>A part that the frame doesn't know is never complete.</summary>
    int GetRequired(string partConfigId) => frame?.itemConfig?.Data.assemblyItemData?.GetSpecificPart(partConfigId)?.amount ?? int.MaxValue;

    /// <summary>Zeros for a part that the frame doesn't need.</summary>
    public PartTotalsGroup GetNecessaryPartAmount(string partConfigId) =>
        parts.Find(part => part.itemConfigId == partConfigId) is { } held && GetRequired(partConfigId) is < int.MaxValue and var total ? new(partConfigId, total - held.amount, total) : default;

    public List<PartTotalsGroup> GetNecessaryAmountsAllParts() => parts.ConvertAll(part => GetNecessaryPartAmount(part.itemConfigId));

    public void AdjustItemReference(DatabaseItemsScriptable items)
    {
        if (frame is not null)
            items.AdjustItemReference(frame);
        foreach (var part in parts)
            part.itemConfig = items.GetItemById(part.itemConfigId);
    }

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
