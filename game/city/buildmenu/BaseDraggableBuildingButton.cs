namespace Vantor;

/// <summary>Card that the player can drag onto a free lot to place its building there.</summary>
public abstract class BaseDraggableBuildingButton : BaseBuildingButton
{
    public DraggableElement dragItem = null!;
    public PlayAudioData dropSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT };

    static readonly int lotLayers = HelperRaycast.GetLayerMask([LayerType.LOTS, LayerType.BUILDING]);

    /// <summary>The lot that was selected when the player started to drag this building card.</summary>
    LotView? initialLot;

    /// <summary>Sets the object that holds the card while it is dragged. That object must be drawn above the other parts of the page.</summary>
    public void SetDraggingParent(SceneObject parent) => dragItem.ParentWhileDragged = parent;

    protected override void OnCreated()
    {
        base.OnCreated();
        dragItem.CanBeginDrag = CheckItemDrag;
        dragItem.DragBegun = HandleDragBegun;
        dragItem.Released = HandleDrop;
    }

    void HandleDragBegun()
    {
        initialLot = GameData.City.SelectedLot;
        initialLot?.SetSelectionMarkPulsing(true);
    }

    protected virtual bool CheckItemDrag() => canPlace && GameData.City.canDragBuildings;

    protected override void OnStep()
    {
        if (dragItem.IsDragged)
            SelectLotUnderCard();
    }

    /// <summary>Selects the free lot under the dragged card. Returns false if there is none, or if the menu has been closed in the meantime.</summary>
    bool SelectLotUnderCard()
    {
        var selectedLot = GameData.City.SelectedLot;
        var freeLot = selectedLot is null ? null : FindFreeLot();
        if (freeLot is null)
            return false;

        MoveSelection(selectedLot!, freeLot);
        return true;
    }

    /// <summary>Selects another lot, and lets its mark pulse while the card is dragged.</summary>
    static void MoveSelection(LotView from, LotView to)
    {
        if (from == to)
            return;

        from.SetSelectionMarkPulsing(false);
        from.SetSelected(false);
        GameData.City.SetSelectedLot(to);
        to.SetSelected(true);
        to.SetSelectionMarkPulsing(true);
    }

    /// <summary>Places the building if the card was dropped on a free lot. Otherwise returns the card to the menu.</summary>
    void HandleDrop(DropSlot? slot)
    {
        var isOnLot = slot is not null && SelectLotUnderCard();
        if (!isOnLot)
            SelectInitialLot();
        GameData.City.SelectedLot?.SetSelectionMarkPulsing(false);

        if (!isOnLot)
        {
            dragItem.FlyToOrigin();
            return;
        }

        dragItem.ReturnToOrigin();
        Object.SetActive(false);
        Send(new TriggerAudio(dropSound));
        SendAddBuilding();
    }

    /// <summary>Selects the lot again that was selected before the card was dragged.</summary>
    void SelectInitialLot()
    {
        var selectedLot = GameData.City.SelectedLot;
        var previousLot = initialLot.NullIfDestroyed();
        if (selectedLot is not null && previousLot is not null)
            MoveSelection(selectedLot, previousLot);
    }

    /// <summary>Returns the player's free lot under the pointer, or null if there is none or a page covers it.</summary>
    LotView? FindFreeLot()
    {
        var pointerPosition = World.Input.PointerPosition;
        // only the area around the build menu accepts cards
        var isMenuAreaUnderPointer = World.Ui.Input.FindElementAt(pointerPosition)?.Get<DropSlot>() is not null;
        if (!isMenuAreaUnderPointer)
            return null;

        var lot = HelperRaycast.GetVisibleObject(World.Cameras, pointerPosition, lotLayers)?.GetInParents<LotView>();
        var isFree = lot is { unlocked: true } && !lot.LotIsInUse();
        return isFree ? lot : null;
    }

    /// <summary>Starts to place the building on the selected lot.</summary>
    public virtual void SendAddBuilding() => Send(new TriggerAddBuilding(GetSettingBuildingId(), null, GetBuildingType()));
}
