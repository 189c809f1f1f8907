namespace Vantor;

/// <summary>Card that the player can drag onto a free lot to place its building there.</summary>
public abstract class BaseDraggableBuildingButton : BaseBuildingButton
{
    public DragItem drag = null!;
    public PlayAudioData dropSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT };

    static readonly int ground = HelperRaycast.GetLayerMask([LayerType.LOTS, LayerType.BUILDING]);

    /// <summary>The lot that was selected when the player picked up the card.</summary>
    LotView? chosen;

    static CityReferencesData Town => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    /// <summary>Sets the parent of the card while it is dragged. It must be drawn above everything that the card passes.</summary>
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

    /// <summary>Selects the free lot under the dragged card. Returns false if there is none, or if the menu has been closed in the meantime.</summary>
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
        // when a card is put back, the previous lot is selected again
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

    /// <summary>Returns the player's free lot under the pointer, or null if there is none or a page covers it.</summary>
    LotView? FindFreeLot() => World.Ui.Pointers.Raycast(World.Input.Pointer)?.Get<DropSlot>() is not null
        && HelperRaycast.GetObjectSeen(World.Cameras, World.Input.Pointer, ground)?.GetInParents<LotView>() is { unlocked: true } lot && !lot.LotIsInUse() ? lot : null;

    /// <summary>Starts to place the building on the selected lot.</summary>
    public virtual void SendAddBuilding() => Send(new TriggerAddBuilding(GetSettingBuildingId(), null, GetBuildingType()));
}
