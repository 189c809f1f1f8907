namespace Vantor.RuntimeData;

/// <summary>One machine of the repair shop, with the item that is being repaired or has just been repaired.</summary>
public class RepairShopSlotData : WorkshopSlotData
{
    /// <summary>The probability that the current repair succeeds.</summary>
    public float chance;

    /// <summary>The item that the player has put on this machine, while its repair hasn't started yet.</summary>
    [JsonIgnore]
    public RuntimeItemData? droppedItem;

    public RepairShopSlotState GetSlotState(DateTime now)
    {
        if (!HasItem())
            return RepairShopSlotState.EMPTY;
        if (!TimeIsUp(now))
            return RepairShopSlotState.PROCESS;

        var isRepaired = item!.state == ItemState.NORMAL;
        return isRepaired ? RepairShopSlotState.SUCCESS : RepairShopSlotState.FAILED;
    }

    public override void UpdateValues(WorkshopSlotData newData)
    {
        base.UpdateValues(newData);
        slotType = newData.slotType;
        chance = ((RepairShopSlotData)newData).chance;
    }
}

/// <summary>The state of a repair. The client must request the result from the server before it can tell SUCCESS from FAILED.</summary>
[SerializedByName]
public enum RepairShopSlotState
{
    NONE = -1,
    EMPTY = 0,
    PROCESS = 1,
    SUCCESS = 2,
    FAILED = 3,
}
