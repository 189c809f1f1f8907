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
        // the dragged card is small and above the finger, so that the player sees the lot
        dragItem.DragScale = new(0.6f);
        dragItem.PointUnderFinger = new(0.5f, -0.6f);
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
        var lot = dragItem.IsDragged ? FindLotUnderCard() : null;
        if (lot is not null)
            MoveSelectionTo(lot);
    }

    /// <summary>Returns the free lot under the dragged card. Null if there is none, or if the menu has been closed in the meantime.</summary>
    LotView? FindLotUnderCard()
    {
        var isMenuOpen = GameData.City.SelectedLot is not null;
        return isMenuOpen ? FindFreeLot() : null;
    }

    /// <summary>Selects another lot instead of the selected one, and lets its mark pulse while the card is dragged.</summary>
    static void MoveSelectionTo(LotView lot)
    {
        // no lot is selected if the build menu has been closed in the meantime
        var previousLot = GameData.City.SelectedLot;
        if (previousLot is null || previousLot == lot)
            return;

        previousLot.SetSelectionMarkPulsing(false);
        previousLot.SetSelected(false);
        GameData.City.SetSelectedLot(lot);
        lot.SetSelected(true);
        lot.SetSelectionMarkPulsing(true);
    }

    /// <summary>Places the building if the card was dropped on a free lot. Otherwise returns the card to the menu.</summary>
    /// <param name="slot">Area for cards on which the card was dropped; null if it was dropped elsewhere.</param>
    void HandleDrop(DropSlot? slot)
    {
        var lotUnderCard = slot is null ? null : FindLotUnderCard();
        if (lotUnderCard is null)
        {
            SelectLotAfterDrag(initialLot.NullIfDestroyed());
            dragItem.FlyToOrigin();
        }
        else
        {
            SelectLotAfterDrag(lotUnderCard);
            HideInMenu();
            Send(new TriggerAudio(dropSound));
            SendAddBuilding();
        }
    }

    /// <summary>Selects the given lot, if any. The mark of the selected lot stops pulsing.</summary>
    static void SelectLotAfterDrag(LotView? lot)
    {
        if (lot is not null)
            MoveSelectionTo(lot);
        GameData.City.SelectedLot?.SetSelectionMarkPulsing(false);
    }

    /// <summary>Puts the card back into the menu at once, and hides it there until the menu is filled again.</summary>
    void HideInMenu()
    {
        dragItem.ReturnToOrigin();
        Object.SetActive(false);
    }

    /// <summary>Returns the player's free lot under the pointer. Null if there is none, or if a part of the menu covers it.</summary>
    LotView? FindFreeLot()
    {
        var pointerPosition = World.Input.PointerPosition;
        // where the menu doesn't cover the city, there is an invisible slot for cards
        var isCityUncovered = World.Ui.Input.FindElementAt(pointerPosition)?.Get<DropSlot>() is not null;
        if (!isCityUncovered)
            return null;

        var lot = HelperRaycast.FindVisibleObject(World.Cameras, pointerPosition, lotLayers)?.GetInParents<LotView>();
        var isFree = lot is { unlocked: true } && !lot.LotIsInUse();
        return isFree ? lot : null;
    }

    /// <summary>Starts to place the building on the selected lot.</summary>
    public virtual void SendAddBuilding() => Send(new TriggerAddBuilding(GetSettingBuildingId(), playerBuildingId: null, GetBuildingType()));
}
