namespace Vantor.UI;

/// <summary>Lets an item cell be dragged from its list into a slot, between slots, and back.</summary>
public class DraggableItem : Component
{
    public const float TIME_TO_RETURN_ANIM = 0.15f;

    static readonly List<SceneObject> hitObjects = [];

    /// <summary>The component that recognises drags and moves the cell with the pointer.</summary>
    public DraggableElement dragItem = null!;
    public ItemCell thisItem = null!;
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> playerInventory = new();
    public CallbackList startDragEvent = new();

    /// <summary>The template of the panel that is shown while the cell is pressed or dragged.</summary>
    public PooledTemplate<ItemInfoView>? itemInfoPrefab;

    DraggableItemScrollView? originalItemScrollView;
    ItemInfoView? itemInfoView;
    Action<ItemCell>? callbackChangeItemPosition;
    SceneObject? originalParent;
    SlotDropItem? lastSlotDropDetected;

    /// <summary>The slots in which the dragged item can replace another one.</summary>
    List<SlotDropItem> exchangeSlots = [];
    Vector3 startPosition;
    int originalChildIndex = int.MaxValue;
    bool isDragAllowed;

    /// <summary>The slot that contains the cell, or null if the cell isn't in a slot.</summary>
    public SlotDropItem? currentSlot { get; private set; }

    /// <summary>True while the cell is pressed but not dragged yet.</summary>
    public bool isWaitingPotentialDrag { get; protected set; }

    public bool isDragging => dragItem.IsDragged;

    /// <summary>True while the cell is being dragged, is returning to its list, or is waiting for a slot to accept it.</summary>
    public bool IsBeingMoved { get; private set; }

    /// <summary>True if the cell isn't in its list.</summary>
    public bool IsOutsideList => IsBeingMoved || currentSlot is not null;

    /// <summary>True if the cell lies in a slot from which the player can't drag it.</summary>
    bool IsFixedInSlot => currentSlot is not null && !currentSlot.CanRemoveDraggedItem();

    public bool canDrag
    {
        get => dragItem.CanDrag;
        set => dragItem.CanDrag = value;
    }

    protected override void OnCreated()
    {
        dragItem.CanBeginDrag = PrepareDrag;
        dragItem.DragBegun = OnDragBegun;
        dragItem.Released = _ => DoEndDrag();
    }

    /// <summary>Prepares the cell for dragging.</summary>
    /// <param name="callbackChangeItemPosition">Called when the cell has been put into a slot or back into its list.</param>
    /// <param name="currentItemScrollView">The list to which the cell returns when it leaves its slot.</param>
    public void InitializeDraggableItem(
        Action<ItemCell>? callbackChangeItemPosition, SceneObject draggingParent,
        DraggableItemScrollView? currentItemScrollView, PooledTemplate<ItemInfoView>? itemInfoPrefab)
    {
        this.callbackChangeItemPosition = callbackChangeItemPosition;
        originalItemScrollView = currentItemScrollView;
        this.itemInfoPrefab = itemInfoPrefab;
        dragItem.ParentWhileDragged = draggingParent;
    }

    /// <summary>Sets the object to which the cell returns when it leaves its slot. Only used if the cell belongs to no list.</summary>
    public void SetOriginalParent(SceneObject parent) => originalParent = parent;

    /// <summary>Prevents the player from dragging the cell while a slot checks whether it accepts the item.</summary>
    public void BlockDragging() => IsBeingMoved = true;

    public virtual void OnPointerDown(Pointer pointer) => DoBeginDrag(pointer);

    /// <summary>Called when the player presses the cell. The cell is only dragged if the pointer then moves.</summary>
    protected virtual void DoBeginDrag(Pointer pointer)
    {
        var isAlreadyPressed = isDragging || isWaitingPotentialDrag;
        if (isAlreadyPressed || !canDrag || IsFixedInSlot)
            return;

        isWaitingPotentialDrag = true;
        UpdateInfoPanel();
    }

    public void OnPointerUp()
    {
        isWaitingPotentialDrag = false;
        UpdateInfoPanel();
    }

    /// <summary>Called before the cell leaves its place. Returns whether it may be dragged.</summary>
    bool PrepareDrag()
    {
        isDragAllowed = false;
        StartRealDrag();
        return isDragAllowed;
    }

    /// <summary>Allows the drag by setting <see cref="isDragAllowed"/>, unless the cell can't leave its place.</summary>
    protected virtual void StartRealDrag()
    {
        if (IsBeingMoved || IsFixedInSlot)
            return;

        isDragAllowed = true;
        isWaitingPotentialDrag = false;

        var isInList = currentSlot is null;
        if (isInList)
            StorePlaceInList();
    }

    /// <summary>Stores the place to which the cell returns if it isn't dropped on a slot.</summary>
    void StorePlaceInList()
    {
        startPosition = Object.Position;
        originalParent = Object.Parent;
        originalChildIndex = Object.SiblingIndex;
    }

    /// <summary>Called when the cell has left its place and follows the pointer.</summary>
    void OnDragBegun()
    {
        IsBeingMoved = true;
        LockListScrolling(true);
        UpdateInfoPanel();
        startDragEvent.Invoke();

        // FindSlot needs these slots while the cell is dragged
        var allSlots = World.Scenes.FindAll<SlotDropItem>();
        exchangeSlots = allSlots.FindAll(static slot => slot.canExchange);
        StartRoutine(HighlightSlotUnderPointer());
    }

    void LockListScrolling(bool isLocked) => originalItemScrollView.NullIfDestroyed()?.SetLockStatus(isLocked);

    /// <summary>Highlights the slot under the pointer while the cell is dragged.</summary>
    IEnumerator HighlightSlotUnderPointer()
    {
        while (isDragging)
        {
            var slot = FindSlot();
            if (slot != lastSlotDropDetected)
                HighlightSlot(slot);
            yield return null;
        }
    }

    /// <summary>Highlights a slot, or none if it is null. The slot that was highlighted before gets its normal look again.</summary>
    void HighlightSlot(SlotDropItem? slot)
    {
        lastSlotDropDetected.NullIfDestroyed()?.HideDropHighlight();
        lastSlotDropDetected = slot;
        slot?.ShowDropHighlight();
    }

    /// <summary>Returns the topmost slot under the pointer, or null.</summary>
    SlotDropItem? FindSlot()
    {
        var position = World.Input.PointerPosition;
        World.Ui.Input.FindElementsAt(position, hitObjects);
        foreach (var hit in hitObjects)
            if (hit.Get<SlotDropItem>() is { } slot)
                return slot;

        // some occupied slots have no visible frame, so the search above doesn't find them
        foreach (var slot in exchangeSlots)
            if (slot.IsOccupied() && slot.Rect.Contains(position))
                return slot;

        return null;
    }

    /// <summary>Puts the released cell into the slot under the pointer. After an interrupted drag, the cell returns to its previous place.</summary>
    void DoEndDrag()
    {
        LockListScrolling(false);
        UpdateInfoPanel();
        HighlightSlot(slot: null);

        var wasInterrupted = dragItem.IsCancelled;
        var newSlot = wasInterrupted ? currentSlot : FindSlot();
        if (newSlot is null)
            DropOutsideSlots();
        else if (newSlot == currentSlot)
            ReturnToSlot();
        else
            newSlot.PutCellIfAccepted(thisItem).Forget();
    }

    /// <summary>Returns the cell to its list. If the cell was in a slot and the inventory is full, it returns to this slot.</summary>
    void DropOutsideSlots()
    {
        var wasInSlot = currentSlot is not null;
        if (wasInSlot && !playerInventory.Value.Data.HasSpace())
        {
            ReturnToSlot();
            InventoryFullPopup.Open();
            return;
        }

        FlyBackToList();

        // if all slots are taken, this event offers the player to rent another one
        var wasInterrupted = dragItem.IsCancelled;
        if (!wasInterrupted)
            Send(new TriggerCheckSlotOffer(thisItem));
    }

    /// <summary>Puts the dragged cell back into the slot from which it came.</summary>
    public void ReturnToSlot() => SetCurrentSlot(currentSlot, sendCallback: true);

    void PutBackIntoList() => SetCurrentSlot(slot: null, sendCallback: true);

    /// <summary>Lets the cell fly back to the place in the list from which it was dragged.</summary>
    void FlyBackToList()
    {
        // a cell that was created in a slot was never dragged out of the list, so it returns without a flight
        var wasDraggedFromList = startPosition != default;
        if (!wasDraggedFromList)
        {
            PutBackIntoList();
            return;
        }

        var flight = new ValueTween<Vector3>(
            target: this, read: () => Object.Position, to: startPosition, write: position => Object.Position = position, mix: Vector3.Lerp)
        {
            Seconds = TIME_TO_RETURN_ANIM,
            IgnoresTimeScale = true,
        };
        flight.OnEnd = PutBackIntoList;
    }

    /// <summary>Moves the cell into a slot, or back into its list if the slot is null. The slot that it leaves becomes empty.</summary>
    public void SetCurrentSlot(SlotDropItem? slot, bool sendCallback)
    {
        currentSlot.NullIfDestroyed()?.MakeNonOccupied();
        SetForceSlot(slot, sendCallback);
    }

    /// <summary>Moves the cell like <see cref="SetCurrentSlot"/>, but doesn't mark the slot that it leaves as empty.</summary>
    public void SetForceSlot(SlotDropItem? slot, bool sendCallback) => MoveCell(slot, sendCallback);

    /// <summary>Moves the cell into a slot, or back into its list if the slot is null.</summary>
    void MoveCell(SlotDropItem? newSlot, bool sendCallback)
    {
        currentSlot = newSlot;
        IsBeingMoved = false;

        // in the list, sideways movements scroll the list instead of dragging the cell
        var isInSlot = newSlot is not null;
        dragItem.DragsInAnyDirection = isInSlot;
        thisItem.UpdateDetailsButton();

        if (newSlot is not null)
            MoveIntoSlot(newSlot);
        else
            MoveIntoList();

        if (sendCallback)
            callbackChangeItemPosition?.Invoke(thisItem);
    }

    void MoveIntoSlot(SlotDropItem slot) => SetSlot(slot);

    void MoveIntoList() => SetEmptySlot();

    /// <summary>Moves the cell from its list into the slot.</summary>
    void SetSlot(SlotDropItem slot)
    {
        originalItemScrollView?.RemoveItem(thisItem);
        dragItem.MoveInto(slot.GetDropParent());
        var canBeDraggedOut = slot.CanRemoveDraggedItem();
        SetInteractable(canBeDraggedOut);

        // a cell that was outside the visible part of the list doesn't show its item yet
        thisItem.SetContentVisible(true);
        thisItem.FitContent();
        slot.SetDroppedItem(thisItem);
    }

    /// <summary>Moves the cell back into its list, or to its original parent if it belongs to no list. Destroys the cell if both no longer exist.</summary>
    void SetEmptySlot()
    {
        var listContent = originalItemScrollView.NullIfDestroyed()?.scrollRect.Content.Object;
        var newParent = (listContent ?? originalParent).NullIfDestroyed();
        if (newParent is null)
        {
            Object.Destroy();
            return;
        }

        dragItem.MoveInto(newParent);
        SetInteractable(true);
        if (originalItemScrollView is not null)
            originalItemScrollView.AddItem(thisItem);
        else
            Object.SiblingIndex = originalChildIndex;
    }

    /// <summary>Sets whether the cell reacts to input or lets it through.</summary>
    public void SetInteractable(bool interactable)
    {
        // a cell without this component reacts to input anyway
        var group = Object.Get<CanvasGroup>();
        if (group is null && interactable)
            return;

        group ??= Object.Add<CanvasGroup>();
        group.IsInteractable = interactable;
        group.CatchesTouches = interactable;
    }

    /// <summary>Shows the panel with information while the cell is pressed or dragged, and hides it otherwise.</summary>
    public void CheckShowItemInfo()
    {
        if (itemInfoPrefab is null)
            return;

        var mustBeVisible = isDragging || isWaitingPotentialDrag;
        if (itemInfoView.NullIfDestroyed() is null)
        {
            // the panel is created when it is needed for the first time
            if (!mustBeVisible)
                return;

            itemInfoView = itemInfoPrefab.Take(Object);
            itemInfoView.SetItemInfo(thisItem);
        }

        if (itemInfoView!.isActive != mustBeVisible)
            itemInfoView.SetActiveItemInfoView(mustBeVisible);
        PlaceInfoPanel(itemInfoView.Rect);
    }

    /// <summary>Moves the panel above a dragged cell. Otherwise, the panel stays inside the cell, because the list would cut it off.</summary>
    void PlaceInfoPanel(AnchoredRect panel)
    {
        const float heightInsideCell = 4;
        var height = isDragging ? panel.Height : heightInsideCell;
        panel.AnchoredPosition = new(0, height);
    }

    /// <summary>Shows or hides the panel with information, when the cell is pressed, dragged or released.</summary>
    void UpdateInfoPanel() => CheckShowItemInfo();

    protected override void OnDestroyed()
    {
        if (isDragging)
            LockListScrolling(false);
        HighlightSlot(slot: null);
    }
}
