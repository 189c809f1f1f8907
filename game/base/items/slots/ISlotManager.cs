namespace Vantor;

/// <summary>Lets others find the slots of a page.</summary>
public interface ISlotManager
{
    SlotDropItem? GetSlotDropItem(int slotNumber);

    /// <summary>The first slot that holds an item of this kind.</summary>
    SlotDropItem? GetSlotDropItem(string itemConfigId);

    SlotDropItem GetSlotByIndex(int index);
}
