namespace Vantor;

/// <summary>A card that lifts off under the finger; dropped on the city, what it shows is placed on the marked lot.</summary>
public abstract class BaseDraggableBuildingButton : BaseBuildingButton
{
    public DragItem drag = null!;
    public PlayAudioData dropSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT };

    static LotView? Lot => Containers.Get<RuntimeCityReferencesScriptable>().Data.SelectedLot;

    /// <summary>Lies above everything that the card is carried over.</summary>
    public void SetDraggingParent(SceneObject parent) => drag.DragParent = parent;

    protected override void OnCreated()
    {
        base.OnCreated();
        drag.Takes = CheckItemDrag;
        drag.Taken = static () => Lot?.LightUp(true);
        drag.Released = Drop;
    }

    protected virtual bool CheckItemDrag() => canPlace && Containers.Get<RuntimeCityReferencesScriptable>().Data.canDragBuildings;

    void Drop(DropSlot? slot)
    {
        Lot?.LightUp(false);
        if (slot is null)
        {
            drag.FlyHome();
            return;
        }
        drag.PutHome();
        Object.SetActive(false);
        Send(new TriggerAudio(dropSound));
        SendAddBuilding();
    }

    /// <summary>Begins to place it on the marked lot.</summary>
    public virtual void SendAddBuilding() => Send(new TriggerAddBuilding(GetSettingBuildingId(), null, GetBuildingType()));
}
