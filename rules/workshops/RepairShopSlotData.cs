namespace Vantor.RuntimeData;

/// <summary>One machine of the repair shop, with the item under repair or its result.</summary>
public class RepairShopSlotData : WorkshopSlotData
{
    /// <summary>Of a success, for what is on the machine.</summary>
    public float chance;

    /// <summary>On the machine while the player chooses a chance of success.</summary>
    [JsonIgnore] public RuntimeItemData? droppedItem;

    public RepairShopSlotState GetSlotState(DateTime now) =>
        !HasItem() ? RepairShopSlotState.EMPTY
        : !TimeIsUp(now) ? RepairShopSlotState.PROCESS
        : item!.state == ItemState.NORMAL ? RepairShopSlotState.SUCCESS
        : RepairShopSlotState.FAILED;

    public override void UpdateValues(WorkshopSlotData newer)
    {
        base.UpdateValues(newer);
        (slotType, chance) = (newer.slotType, ((RepairShopSlotData)newer).chance);
    }
}

/// <summary>How far a repair is. Whether it succeeded is only true once the result was asked for.</summary>
[TravelsByName]
public enum RepairShopSlotState
{
    NONE = -1,
    EMPTY = 0,
    PROCESS = 1,
    SUCCESS = 2,
    FAILED = 3,
}
