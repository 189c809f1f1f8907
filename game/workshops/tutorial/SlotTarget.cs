namespace Vantor;

/// <summary>Points a tutorial at a slot of a workshop.</summary>
public class SlotTarget : TargetObject, ISetTarget
{
    public enum TargetType
    {
        ItemConfigId = 0,
        SlotNumber = 1,
        Index = 2,
    }

    ISlotManager? slotManager;

    public TargetType targetType;
    public int slotNumber, index;
    public string itemConfigId = "";

    /// <summary>True points at the first free slot instead of the one at the index.</summary>
    public bool isFree;

    public void SetTarget(TargetReferencesSettings reference) => slotManager = reference.target.Get<ISlotManager>() ?? slotManager;

    public override bool CanGetTarget() => GetTarget() is not null;

    public override SceneObject? GetTarget()
    {
        if (slotManager is not Component { IsDestroyed: false })
            return null;
        return (targetType switch
        {
            TargetType.ItemConfigId => slotManager.GetSlotDropItem(itemConfigId),
            TargetType.SlotNumber => slotManager.GetSlotDropItem(slotNumber),
            _ => isFree && slotManager is ItemSlotsMenu room ? room.GetEmptySlot() : slotManager.GetSlotByIndex(index),
        })?.Object;
    }

    public override void Release() { }
}
