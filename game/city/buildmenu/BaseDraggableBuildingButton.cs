namespace Vantor;

/// <summary>A card that lifts off under the finger; what it shows is placed on the free lot on which it is dropped.</summary>
public abstract class BaseDraggableBuildingButton : BaseBuildingButton
{
    public DragItem drag = null!;
    public PlayAudioData dropSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT };

    static readonly int ground = HelperRaycast.GetLayerMask([LayerType.LOTS, LayerType.BUILDING]);

    /// <summary>Was marked when the card was taken.</summary>
    LotView? chosen;

    static CityReferencesData Town => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    /// <summary>Lies above everything that the card is carried over.</summary>
    public void SetDraggingParent(SceneObject parent) => drag.DragParent = parent;

    protected override void OnCreated()
    {
        base.OnCreated();
        drag.Takes = CheckItemDrag;
        drag.Taken = () =>
        {
            chosen = Town.SelectedLot;
            chosen?.LightUp(true);
        };
        drag.Released = Drop;
    }

    protected virtual bool CheckItemDrag() => canPlace && Town.canDragBuildings;

    protected override void OnStep()
    {
        if (drag.IsDragged)
            MarkLot();
    }

    /// <summary>The mark goes along to the free lot to which the card is carried; false when there is none, or when the menu was closed meanwhile and nothing is marked any more.</summary>
    bool MarkLot()
    {
        if (Town.SelectedLot is not { } marked || FindFreeLot() is not { } lot)
            return false;
        MoveMark(marked, lot);
        return true;
    }

    static void MoveMark(LotView from, LotView to)
    {
        if (from == to)
            return;
        from.LightUp(false);
        from.SetSelected(false);
        Town.SetSelectedLot(to);
        to.SetSelected(true);
        to.LightUp(true);
    }

    void Drop(DropSlot? slot)
    {
        var isOnLot = slot is not null && MarkLot();
        // a card that is put back has changed nothing
        if (!isOnLot && Town.SelectedLot is { } marked && chosen.OrNone() is { } before)
            MoveMark(marked, before);
        Town.SelectedLot?.LightUp(false);
        if (!isOnLot)
        {
            drag.FlyHome();
            return;
        }
        drag.PutHome();
        Object.SetActive(false);
        Send(new TriggerAudio(dropSound));
        SendAddBuilding();
    }

    /// <summary>The player's own lot under the finger, if nothing stands there and no part of a page lies over it.</summary>
    LotView? FindFreeLot() => World.Ui.Pointers.Raycast(World.Input.Pointer)?.Get<DropSlot>() is not null
        && HelperRaycast.GetObjectSeen(World.Cameras, World.Input.Pointer, ground)?.GetInParents<LotView>() is { unlocked: true } lot && !lot.LotIsInUse() ? lot : null;

    /// <summary>Begins to place it on the marked lot.</summary>
    public virtual void SendAddBuilding() => Send(new TriggerAddBuilding(GetSettingBuildingId(), null, GetBuildingType()));
}
