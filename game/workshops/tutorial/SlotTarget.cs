namespace Vantor;

/// <summary>The slot of a workshop at which a tutorial points.</summary>
public class SlotTarget : TargetObject, ISetTarget
{
    ISlotManager? slotManager;

    public TargetType targetType;
    public int slotNumber, index;
    public string itemConfigId = "";

    /// <summary>True to point at the first free slot instead of the slot with the given index.</summary>
    public bool isFree;

    public void SetTarget(TargetReferencesSettings reference) => slotManager = reference.target.Get<ISlotManager>() ?? slotManager;

    public override bool CanGetTarget() => GetTarget() is not null;

    public override SceneObject? GetTarget()
    {
        // the page may have been closed in the meantime
        if (slotManager is not Component { IsDestroyed: false })
            return null;

        var slot = targetType switch
        {
            TargetType.ItemConfigId => slotManager.GetSlotDropItem(itemConfigId),
            TargetType.SlotNumber => slotManager.GetSlotDropItem(slotNumber),
            _ => isFree ? GetFreeSlot(slotManager) : slotManager.GetSlotByIndex(index),
        };
        return slot?.Object;
    }

    /// <summary>Returns a free slot of a building. Other pages return the slot with the given index.</summary>
    SlotDropItem? GetFreeSlot(ISlotManager manager) => manager is ItemSlotsMenu menu ? menu.GetEmptySlot() : manager.GetSlotByIndex(index);

    public override void Release() { }

    public enum TargetType
    {
        ItemConfigId = 0,
        SlotNumber = 1,
        Index = 2,
    }
}
