namespace Vantor.Events;

public record OnAssemblyFrameAdded(
    RuntimeItemData frame, List<AssembleSlot.PartTotalsGroup> parts, int slotsAvailable, int secondsToAssemble) : GameEvent
{
    public OnAssemblyFrameAdded(
        RuntimeItemData frame, List<AssembleSlot.PartTotalsGroup> parts, int slotsAvailable, TimeSpan timeToAssemble)
        : this(frame, parts, slotsAvailable, (int)timeToAssemble.TotalSeconds) { }
}

public record OnAssembleAddedPart : GameEvent;

public record OnAssembleStartedFrameTimer : GameEvent;

public record OnAssembleCompletedItemCollect(RuntimeItemData frame, int slotsAvailable, int slotNumber) : GameEvent;

public record OnAssembleFrameSold(RuntimeItemData frame, int slotsAvailable, int sellPrice, int slotNumber) : GameEvent;

public record OnAssembleFrameAllocated : GameEvent;

/// <summary>Moves the camera to a part of the vehicle that is being assembled. An empty id shows the whole vehicle.</summary>
public record TriggerAssembleFocusOnPart(string partConfigId) : GameEvent;

public record TriggerAssemblePartFeedback(
    string partConfigId, TriggerAssemblePartFeedback.AssembleFeedbackType feedbackType) : GameEvent
{
    public enum AssembleFeedbackType
    {
        ASSEMBLE = 0,
        DISMANTLE = 1,
    }
}

public record OnCleaningItemAdded(RuntimeItemData item, int slotsAvailable, int priceToClean, int secondsToComplete) : GameEvent;

public record OnCleaningItemCollect(RuntimeItemData item, int slotsAvailable, int slotNumber) : GameEvent;

/// <summary>The base of all events about an item in the college.</summary>
public abstract record OnCollegeItemBaseEvent(CollegeSlotData itemCollegeData) : GameEvent;

public record OnCollegeItemAdded(CollegeSlotData itemCollegeData, int slotsAvailable, int secondsToComplete)
    : OnCollegeItemBaseEvent(itemCollegeData);

public record OnCollegeItemCollect(CollegeSlotData itemCollegeData, RuntimeItemData collectedItem, int slotsAvailable)
    : OnCollegeItemBaseEvent(itemCollegeData);

public record OnUpdateCollege : GameEvent;

public record OnDismantleItemAdded(
    RuntimeItemData item, int slotsAvailable, int secondsToDismantleItem, RewardMaterialData[] rewards) : GameEvent
{
    public OnDismantleItemAdded(
        RuntimeItemData item, int slotsAvailable, TimeSpan timeToDismantleItem, RewardMaterialData[] rewards)
        : this(item, slotsAvailable, (int)timeToDismantleItem.TotalSeconds, rewards) { }
}

public record OnItemTimeSlotIsOver(int slotNumber) : GameEvent;

public record OnDismantleProfitCollected(int scProft) : GameEvent;

/// <summary>The base of all events about an item in the repair shop.</summary>
public abstract record OnRepairItemBaseEvent(RepairShopSlotData slotData) : GameEvent;

public record OnRepairItemAdded(RepairShopSlotData slotData, int slotsAvailable, SuccessRate successRate)
    : OnRepairItemBaseEvent(slotData);

public record OnRepairItemCancel(RepairShopSlotData slotData) : OnRepairItemBaseEvent(slotData);

public record OnRepairItemCollect(RepairShopSlotData slotData, RuntimeItemData itemCollected, int slotsAvailable)
    : OnRepairItemBaseEvent(slotData)
{
    public Status status { get; } = itemCollected.state == ItemState.NORMAL ? Status.Success : Status.Failed;

    public enum Status
    {
        Success = 0,
        Failed = 1,
    }
}

public record OnRepairItemRemoved(RepairShopSlotData slotData) : OnRepairItemBaseEvent(slotData);
