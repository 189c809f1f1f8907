namespace Vantor.UI;

/// <summary>Lets an item cell be dragged from its list into a slot, between slots, and back.</summary>
public class DraggableItem : Component
{
    public const float TIME_TO_RETURN_ANIM = 0.15f;

    static readonly List<SceneObject> hits = [];

    /// <summary>Recognises drags and moves the cell with the pointer.</summary>
    public DragItem dragItem = null!;
    public ItemCell thisItem = null!;
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> playerInventory = new();
    public CallbackList startDragEvent = new();

    /// <summary>The template of the panel that is shown while the cell is pressed or dragged.</summary>
    public Template<ItemInfoView>? itemInfoPrefab;

    DraggableItemScrollView? originalItemScrollView;
    ItemInfoView? itemInfoView;
    Action<ItemCell>? callbackChangeItemPosition;
    SceneObject? originalParent;
    SlotDropItem? lastSlotDropDetected;
    Vector3 startPosition;
    int originalChildIndex = int.MaxValue;
    bool takesDrag;

    /// <summary>The slot that contains the cell, or null while it is in its list.</summary>
    public SlotDropItem? currentSlot { get; private set; }

    /// <summary>True after a press that may become a drag.</summary>
    public bool isWaitingPotentialDrag { get; protected set; }

    public bool isDragging => dragItem.IsDragged;

    /// <summary>True while the cell is being dragged, is returning to its list, or is waiting for a slot to accept it.</summary>
    public bool IsUnderway { get; private set; }

    /// <summary>Blocks dragging while a slot is deciding whether it accepts the cell.</summary>
    public void WaitForSlot() => IsUnderway = true;

    /// <summary>True if the cell isn't in its list.</summary>
    public bool IsAway => IsUnderway || currentSlot is not null;

    public bool canDrag
    {
        get => dragItem.CanDrag;
        set => dragItem.CanDrag = value;
    }

    protected override void OnCreated()
    {
        dragItem.Takes = () =>
        {
            takesDrag = false;
            StartRealDrag();
            return takesDrag;
        };
        dragItem.Taken = () =>
        {
            IsUnderway = true;
            originalItemScrollView?.SetLockStatus(true);
            CheckShowItemInfo();
            startDragEvent.Invoke();
            StartRoutine(WatchSlots());
        };
        dragItem.Released = _ => DoEndDrag();
    }

    /// <param name="currentItemScrollView">The list to which the cell returns.</param>
    public void InitializeDraggableItem(
        Action<ItemCell>? callbackChangeItemPosition, SceneObject draggingParent, DraggableItemScrollView? currentItemScrollView, Template<ItemInfoView>? itemInfoPrefab)
    {
        (this.callbackChangeItemPosition, originalItemScrollView, this.itemInfoPrefab) = (callbackChangeItemPosition, currentItemScrollView, itemInfoPrefab);
        dragItem.DragParent = draggingParent;
    }

    /// <summary>Sets the parent to which a cell without a list returns.</summary>
    public void SetOriginalParent(SceneObject parent) => originalParent = parent;

    public virtual void OnPointerDown(Pointer pointer) => DoBeginDrag(pointer);

    protected virtual void DoBeginDrag(Pointer pointer)
    {
        if (isDragging || isWaitingPotentialDrag || !canDrag || currentSlot is { } slot && !slot.CanRemoveDraggedItem())
            return;
        isWaitingPotentialDrag = true;
        CheckShowItemInfo();
    }

    public void OnPointerUp()
    {
        isWaitingPotentialDrag = false;
        CheckShowItemInfo();
    }

    /// <summary>Called when a drag begins. An override that doesn't call the base method prevents the drag.</summary>
    protected virtual void StartRealDrag()
    {
        if (IsUnderway || currentSlot is { } slot && !slot.CanRemoveDraggedItem())
            return;
        isWaitingPotentialDrag = false;
        takesDrag = true;
        if (currentSlot is null)
            (startPosition, originalParent, originalChildIndex) = (Object.Position, Object.Parent, Object.SiblingIndex);
    }

    /// <summary>Highlights the slot under the pointer while the cell is dragged.</summary>
    IEnumerator WatchSlots()
    {
        while (isDragging)
        {
            var slot = FindSlot();
            if (slot != lastSlotDropDetected)
            {
                lastSlotDropDetected.OrNone()?.EndDetectedFromItemCell();
                lastSlotDropDetected = slot;
                slot?.DetectedFromItemCell();
            }
            yield return null;
        }
    }

    /// <summary>Returns the topmost slot under the pointer, or null.</summary>
    SlotDropItem? FindSlot()
    {
        World.Ui.Pointers.RaycastAll(World.Input.Pointer, hits);
        foreach (var hit in hits)
            if (hit.Get<SlotDropItem>() is { } slot)
                return slot;
        return null;
    }

    void DoEndDrag()
    {
        originalItemScrollView.OrNone()?.SetLockStatus(false);
        CheckShowItemInfo();
        lastSlotDropDetected.OrNone()?.EndDetectedFromItemCell();
        lastSlotDropDetected = null;
        var slot = dragItem.IsCancelled ? currentSlot : FindSlot();
        if (slot is not null && slot != currentSlot)
            slot.ValidateDrop(thisItem).Forget();
        else if (slot is not null)
            SetCurrentSlot(slot, sendCallback: true);
        else if (currentSlot is not null && !playerInventory.Value.Data.HasSpace())
        {
            SetCurrentSlot(currentSlot, sendCallback: true);
            InventoryIsFull.Open();
        }
        else
        {
            FlyHome();
            if (!dragItem.IsCancelled)
                Send(new TriggerCheckSlotOffer(thisItem));
        }
    }

    void FlyHome()
    {
        if (startPosition == default)
            SetCurrentSlot(null, sendCallback: true);
        else
            new ValueTween<Vector3>(this, () => Object.Position, startPosition, place => Object.Position = place, Vector3.Lerp) { Seconds = TIME_TO_RETURN_ANIM, IsUnscaled = true }
                .OnEnd = () => SetCurrentSlot(null, sendCallback: true);
    }

    /// <summary>Puts the cell into a slot, or back into its list if the slot is null. The previous slot becomes empty.</summary>
    public void SetCurrentSlot(SlotDropItem? slot, bool sendCallback)
    {
        currentSlot.OrNone()?.MakeNonOccupied();
        SetForceSlot(slot, sendCallback);
    }

    /// <summary>Puts the cell into a slot or its list without emptying the previous slot.</summary>
    public void SetForceSlot(SlotDropItem? slot, bool sendCallback)
    {
        (currentSlot, IsUnderway, dragItem.IsLoose) = (slot, false, slot is not null);
        if (slot is not null)
            SetSlot(slot);
        else
            SetEmptySlot();
        if (sendCallback)
            callbackChangeItemPosition?.Invoke(thisItem);
    }

    void SetSlot(SlotDropItem slot)
    {
        originalItemScrollView?.RemoveItem(thisItem);
        dragItem.PutInto(slot.GetDropParent());
        SetInteractable(slot.CanRemoveDraggedItem());
        thisItem.ShowFace(true);
        thisItem.FitFace();
        slot.SetDroppedItem(thisItem);
    }

    void SetEmptySlot()
    {
        if ((originalItemScrollView.OrNone()?.scrollRect.Content.Object ?? originalParent).OrNone() is not { } home)
        {
            Object.Destroy();
            return;
        }
        dragItem.PutInto(home);
        SetInteractable(true);
        if (originalItemScrollView is null)
            Object.SiblingIndex = originalChildIndex;
        else
            originalItemScrollView.AddItem(thisItem);
    }

    /// <summary>Sets whether the cell reacts to input or lets it through.</summary>
    public void SetInteractable(bool interactable)
    {
        if (Object.Get<CanvasGroup>() is { } group)
        {
            group.Interactable = interactable;
            group.BlocksRays = interactable;
        }
        else if (!interactable)
            Object.Add<CanvasGroup>(static group =>
            {
                group.Interactable = false;
                group.BlocksRays = false;
            });
    }

    /// <summary>Shows the panel with information while the cell is pressed or dragged, and hides it otherwise.</summary>
    public void CheckShowItemInfo()
    {
        var isShown = isDragging || isWaitingPotentialDrag;
        if (itemInfoPrefab is null || !isShown && itemInfoView is null)
            return;
        if (itemInfoView.OrNone() is null)
        {
            itemInfoView = itemInfoPrefab.Take(Object);
            itemInfoView.SetItemInfo(thisItem);
        }
        if (isShown != itemInfoView!.isActive)
            itemInfoView.SetActiveItemInfoView(isShown);
        // above the cell the list would cut the panel off, so it is only placed there while the cell is dragged
        itemInfoView.Rect.AnchoredPosition = new(0, isDragging ? itemInfoView.Rect.Height : 4);
    }

    protected override void OnDestroyed()
    {
        if (isDragging)
            originalItemScrollView.OrNone()?.SetLockStatus(false);
        lastSlotDropDetected.OrNone()?.EndDetectedFromItemCell();
    }
}
