namespace Vantor.RuntimeData;

/// <summary>One slot of an assembly building, with the frame of the vehicle that is built in it.</summary>
public class AssembleSlot : RentableSlotData
{
    /// <summary>True if the player has paid for a golden skin, but the vehicle had already left the slot.
    /// The next vehicle in this building that has a golden version gets the skin.</summary>
    public bool isGoldenOfferPending;

    /// <summary>True if the player has bought the golden skin for the vehicle in this slot.</summary>
    public bool goldenPurchased;

    /// <summary>The vehicle frame in this slot. If the slot is free, this is null, or its id is empty.</summary>
    public RuntimeItemData? frame;

    /// <summary>The parts that the player has already added to the vehicle frame.</summary>
    public List<FramePart> parts = [];

    /// <summary>When the vehicle is completely assembled. It is null until the assembly has started.</summary>
    public DateTime? assembleEndTime;

    public bool HasItem() => !string.IsNullOrEmpty(frame?.itemConfigId);

    public override bool IsFree => !HasItem();

    /// <summary>True if the player can buy the golden skin for the vehicle in this slot.
    /// This is possible once the assembly has started, if the vehicle has a golden version.</summary>
    [JsonIgnore]
    public bool CanBuyGoldenSkin =>
        !goldenPurchased && assembleEndTime is not null && !string.IsNullOrEmpty(frame?.itemConfig?.Data.assemblyItemData?.goldItemId);

    public AssembleStatus GetSlotStatus(DateTime now) =>
        !HasItem() ? AssembleStatus.WAITING_FRAME
        : assembleEndTime is { } end ? now > end ? AssembleStatus.WAITING_TO_REVEAL : AssembleStatus.ASSEMBLING
        : parts.TrueForAll(part => part.amount >= GetRequiredPartCount(part.itemConfigId)) ? AssembleStatus.READY_TO_START_ASSEMBLE
        : AssembleStatus.ADDING_PARTS;

    /// <summary>
    /// Returns how many parts of this kind the vehicle frame needs. If it doesn't need any, returns int.MaxValue, so that the part never counts as complete.
    /// </summary>
    int GetRequiredPartCount(string partConfigId) => frame?.itemConfig?.Data.assemblyItemData?.GetSpecificPart(partConfigId)?.amount ?? int.MaxValue;

    /// <summary>Returns how many parts of this kind the vehicle frame lacks, and how many it needs in total. Both are 0 if it doesn't need any.</summary>
    public PartTotalsGroup GetNecessaryPartAmount(string partConfigId) =>
        parts.Find(part => part.itemConfigId == partConfigId) is { } held && GetRequiredPartCount(partConfigId) is < int.MaxValue and var total
            ? new(partConfigId, total - held.amount, total)
            : default;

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

    /// <summary>How many parts of one kind a vehicle frame needs.</summary>
    /// <param name="missing">How many parts the player still has to add. It is negative if there are too many.</param>
    public record struct PartTotalsGroup(string itemConfigId, int missing, int total);
}
