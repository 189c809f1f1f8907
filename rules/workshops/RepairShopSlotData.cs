namespace Vantor.RuntimeData;

/// <summary>One machine of the repair shop, with the item under repair or its result.</summary>
public class RepairShopSlotData
{
    public const string KEY_START_TIME = "repairStartKey_{0}";

    public int slotNumber;
    public SlotType slotType;
    public RuntimeItemData? item;

    /// <summary>Minutes that one ad takes off the wait.</summary>
    public float adHurryReductionTime;
    public DateTime? endTime;

    /// <summary>On the machine while the player chooses a chance of success.</summary>
    [JsonIgnore] public RuntimeItemData? droppedItem;
}
