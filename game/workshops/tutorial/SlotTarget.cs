namespace Vantor;

/// <summary>A place of a workshop, whose room is handed over.</summary>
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
            _ => slotManager.GetSlotByIndex(index),
        })?.Object;
    }

    public override void Release() { }
}
