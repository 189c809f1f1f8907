namespace Vantor.RuntimeData;

/// <summary>One slot of a vehicle hall, with the frame of the vehicle that is built in it.</summary>
public class AssembleSlot : RentableSlotData
{
    /// <summary>True if the player has paid for a golden skin, but the vehicle had already left the slot.
    /// The next vehicle in this building that has a golden version gets the skin.</summary>
    public bool isGoldenOfferPending;

    /// <summary>True if the player has bought the golden skin for the vehicle in this slot.</summary>
    public bool goldenPurchased;

    /// <summary>The vehicle frame in this slot. If the slot is free, this is null, or its id is empty.</summary>
    public RuntimeItemData? frame;

    /// <summary>How many parts of each kind the vehicle frame already has. Kinds that are still missing have an entry with the amount 0.</summary>
    public List<FramePart> parts = [];

    /// <summary>When the vehicle is completely assembled. It is null until the assembly has started.</summary>
    public DateTime? assembleEndTime;

    /// <summary>The settings of the vehicle frame in this slot, such as the parts that it needs. Null if the slot is free.</summary>
    internal FrameItemData? FrameSettings => frame?.itemConfig?.Data.assemblyItemData;

    public bool HasItem() => !string.IsNullOrEmpty(frame?.itemConfigId);

    public override bool IsFree => !HasItem();

    /// <summary>True if the player can buy the golden skin for the vehicle in this slot.
    /// This is possible once the assembly has started, if the vehicle has a golden version.</summary>
    [JsonIgnore]
    public bool CanBuyGoldenSkin
    {
        get
        {
            var hasStarted = assembleEndTime is not null;
            var hasGoldenVersion = !string.IsNullOrEmpty(FrameSettings?.goldItemId);
            return hasStarted && hasGoldenVersion && !goldenPurchased;
        }
    }

    public AssembleStatus GetSlotStatus(DateTime now)
    {
        if (!HasItem())
            return AssembleStatus.WAITING_FRAME;

        var hasStarted = assembleEndTime is not null;
        if (hasStarted)
            return now > assembleEndTime ? AssembleStatus.WAITING_TO_REVEAL : AssembleStatus.ASSEMBLING;
        return parts.TrueForAll(HasEnoughParts) ? AssembleStatus.READY_TO_START_ASSEMBLE : AssembleStatus.ADDING_PARTS;
    }

    /// <summary>Checks whether the vehicle frame has all parts of one kind. If it needs no such part, the result is false.</summary>
    bool HasEnoughParts(FramePart addedPart)
    {
        var requiredPart = FrameSettings?.GetSpecificPart(addedPart.itemConfigId);
        return requiredPart is not null && addedPart.amount >= requiredPart.amount;
    }

    /// <summary>Returns how many parts of this kind the vehicle frame lacks, and how many it needs in total. Both are 0 if it doesn't need any.</summary>
    public PartTotalsGroup GetNecessaryPartAmount(string partConfigId)
    {
        // a part that the frame needs has an entry in both lists, even if none was added yet
        var addedPart = parts.Find(part => part.itemConfigId == partConfigId);
        var requiredPart = FrameSettings?.GetSpecificPart(partConfigId);
        if (addedPart is null || requiredPart is null)
            return default;

        var missingAmount = requiredPart.amount - addedPart.amount;
        return new(partConfigId, missingAmount, requiredPart.amount);
    }

    public List<PartTotalsGroup> GetNecessaryAmountsAllParts() => parts.ConvertAll(part => GetNecessaryPartAmount(part.itemConfigId));

    /// <summary>Links the vehicle frame and its parts to their settings.</summary>
    public void AdjustItemReference(DatabaseItemsScriptable items)
    {
        if (frame is not null)
            items.LinkItemToSettings(frame);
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
