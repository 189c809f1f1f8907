namespace Vantor;

/// <summary>Gives access to the slots of a page.</summary>
public interface ISlotManager
{
    SlotDropItem? GetSlotDropItem(int slotNumber);

    /// <summary>Returns the first slot that contains an item of this kind, or null.</summary>
    SlotDropItem? GetSlotDropItem(string itemConfigId);

    SlotDropItem GetSlotByIndex(int index);
}
