namespace Vantor.UI;

/// <summary>A slot of a building for one item. Callbacks decide which items it accepts and what happens to them.</summary>
public class SlotDropItem : Component, IHasTouchableParts
{
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> playerInventory = new();

    /// <summary>The parent object of the item cell that lies in the slot.</summary>
    public SceneObject dropParent = null!;

    /// <summary>The slot's number in the server's data.</summary>
    public int slotNumber;

    /// <summary>True if the item can be dragged out of the slot.</summary>
    public bool canDragBack;
    public bool showRemoveButton;
    public bool buttonSlotDisabledWhenOccupied;

    /// <summary>
    /// True to replace each dropped cell by a new one that is created from the slot's own template, itemPrefab. Cells that already come from this template are
    /// kept.
    /// </summary>
    public bool updatePrefab;

    /// <summary>True if the player can drop an item on an occupied slot to replace the item there.</summary>
    public bool canExchange;

    /// <summary>True if the player can tap this slot while it is empty.</summary>
    public bool activeSlotButton = true;

    /// <summary>The slot's button. A tap on it calls <see cref="onClick"/> while the slot is empty.</summary>
    public Button? button;
    public CallbackList onClick = new();
    public CallbackList onClickRemove = new();
    public Graphic[] hideImagesWhenOccupied = [];
    public CanvasGroup? buttonSlotCanvas;
    public Button? buttonRemoveItem;

    /// <summary>The transition that shows or hides the button for removing the item.</summary>
    public BaseTransition? removeItemButton;
    public Graphic? thisImage;

    /// <summary>The highlight that is shown while a cell is dragged over the slot.</summary>
    public SceneObject? dropHighlight;
    public PlayAudioData droppedSound = new() { audioClip = AudioList.GRAB_ITEM, audioType = AudioType.SFX };

    /// <summary>Decides whether the slot accepts an item. Null to accept all.</summary>
    public Func<SlotDropItem, ItemCell, Task<bool>>? callbackOnDrop;

    /// <summary>Ends when the player has answered all popups about the item that was put into the slot, such as a request to confirm it.</summary>
    public Task QuestionsAnswered = Task.CompletedTask;
    public Action<ItemCell>? callbackOnItemChangeSlot;
    public Action<SlotDropItem>? callbackOnItemRemovedSlot;
    public PooledTemplate<ItemCell> itemPrefab = null!;
    public PooledTemplate<ItemInfoView>? itemInfoPrefab;
    public SceneObject draggingParent = null!;
    public DraggableItemScrollView? currentItemScrollView;

    bool isOccupied, isChecking, slotIsEnable = true;

    public ItemCell? CurrentItemCell { get; private set; }

    public IEnumerable<SceneObject> TouchableParts => button is null ? [Object] : [Object, button.Object];

    PlayerInventoryData Inventory => playerInventory.Value.Data;

    protected override void OnCreated()
    {
        thisImage ??= Object.Get<BoxGraphic>();
        if (activeSlotButton)
            button?.Clicked.Add(OnSlotClicked);
    }

    public void InitializeSlot(int slotNumber, Func<SlotDropItem, ItemCell, Task<bool>>? callbackOnDrop, bool canDragBack,
        bool showRemoveButton = false, bool updatePrefab = false, bool canExchange = false)
    {
        this.slotNumber = slotNumber;
        this.callbackOnDrop = callbackOnDrop;
        this.canDragBack = canDragBack;
        this.showRemoveButton = showRemoveButton;
        this.updatePrefab = updatePrefab;
        this.canExchange = canExchange;
        buttonRemoveItem?.Clicked.Remove(OnSlotClicked);
        if (showRemoveButton)
            buttonRemoveItem?.Clicked.Add(OnSlotClicked);
        ShowRemoveButton();
    }

    public void SetExtraCallbacks(Action<ItemCell>? callbackOnItemChangeSlot, Action<SlotDropItem>? callbackOnItemRemovedSlot) =>
        (this.callbackOnItemChangeSlot, this.callbackOnItemRemovedSlot) = (callbackOnItemChangeSlot, callbackOnItemRemovedSlot);

    public void SetDraggableItemPrefab(PooledTemplate<ItemCell> itemPrefab, PooledTemplate<ItemInfoView>? itemInfoPrefab,
        SceneObject draggingParent, DraggableItemScrollView? currentItemScrollView) =>
        (this.itemPrefab, this.itemInfoPrefab, this.draggingParent, this.currentItemScrollView) =
            (itemPrefab, itemInfoPrefab, draggingParent, currentItemScrollView);

    public void UpdateSlotNumber(int number) => slotNumber = number;

    public void SetSlotIsEnable(bool enable) => slotIsEnable = enable;

    /// <summary>Puts a dropped cell into the slot if the slot accepts its item, and sends the cell back otherwise.</summary>
    /// <returns>True if the slot has accepted the item.</returns>
    public async Task<bool> ValidateDrop(ItemCell cell)
    {
        var item = cell.draggableItem!;
        var replaced = canExchange && isOccupied ? CurrentItemCell : null;
        if (!slotIsEnable)
            item.SetCurrentSlot(null, sendCallback: true);
        else if (isChecking || (isOccupied && !canExchange))
        {
            if (!isChecking)
                ShowMessage(new(TextTables.Common, "feedback_slot_taken"));
            SendCellBack(cell);
        }
        else if (replaced is not null && Inventory.HasExceededLimit())
        {
            item.SetCurrentSlot(null, sendCallback: true);
            InventoryFullPopup.Open();
        }
        else if (!await IsAccepted(cell))
            SendCellBack(cell);
        else if (cell.IsDestroyed)
            return true;
        else if (IsDestroyed)
            item.SetCurrentSlot(null, sendCallback: false);
        else
        {
            if (replaced is not null)
                callbackOnItemRemovedSlot?.Invoke(this);
            // destroy any other cell in the slot, because the dropped cell takes its place
            if (CurrentItemCell != cell)
                CurrentItemCell.NullIfDestroyed()?.Object.Destroy();
            isOccupied = true;
            item.SetCurrentSlot(this, sendCallback: true);
            return true;
        }

        return false;
    }

    async Task<bool> IsAccepted(ItemCell cell)
    {
        if (callbackOnDrop is null)
            return true;

        isChecking = true;
        cell.draggableItem!.BlockDragging();
        try
        {
            return await callbackOnDrop(this, cell);
        }
        catch (Exception failure)
        {
            if (failure is not OperationCanceledException)
                Log.Exception(failure, $"item \"{cell.runtimeItemData?.itemConfigId}\" in slot {slotNumber}");
            return false;
        }
        finally
        {
            isChecking = false;
        }
    }

    void SendCellBack(ItemCell cell)
    {
        if (cell.IsDestroyed)
            return;

        var item = cell.draggableItem!;

        // if the inventory has space, send the cell back to the inventory's list; otherwise, send the cell back to its previous slot
        item.SetCurrentSlot(Inventory.HasSpace() ? null : item.currentSlot, sendCallback: true);
        CantPutFeedback();
        Send(new TriggerCheckSlotOffer(cell));
    }

    /// <summary>Shows a floating text that says why the item wasn't accepted.</summary>
    public void ShowMessage(LocalizedText reason) =>
        Kit.EffectFactory.FloatingTextTemplate.Take(draggingParent).InitializeAndPlay(reason.GetText(), Object.Position, Theme.LossColour);

    /// <summary>Shakes the slot and flashes it red.</summary>
    public void CantPutFeedback()
    {
        if (IsDestroyed)
            return;

        Object.TweenPositionShake(0.75f, new Vector3(20, 20, 0));
        if (thisImage is null)
            return;

        World.Tweens.SkipToEnd(thisImage);
        var originalTint = thisImage.Tint;
        thisImage.Tint = new Colour(1, 0, 0);
        thisImage.TweenTint(originalTint, 0.25f);
    }

    /// <summary>Sets the cell that lies in the slot. Null empties the slot.</summary>
    public void SetDroppedItem(ItemCell? cell)
    {
        CurrentItemCell = cell;
        if (cell is null)
            MakeNonOccupied();
        else if (updatePrefab && cell.prefab != itemPrefab)
        {
            var item = cell.runtimeItemData;
            cell.Object.Destroy();
            CreateSlottedItemCell(item);
        }
        else
            MakeOccupied(cell);
    }

    public void MakeOccupied(ItemCell cell) => SetOccupied(cell);

    public void MakeNonOccupied() => SetOccupied(null);

    void SetOccupied(ItemCell? cell)
    {
        isOccupied = cell is not null;
        CurrentItemCell = cell;
        if (activeSlotButton)
            button?.IsInteractable = !isOccupied;
        HideOccupiedImage(isOccupied);
        MakeNonInteractableWhenOccupied(!isOccupied);
        ShowRemoveButton();
    }

    public void HideOccupiedImage(bool hide)
    {
        foreach (var image in hideImagesWhenOccupied)
            image.Enabled = !hide;
    }

    public void ShowRemoveButton()
    {
        if (showRemoveButton)
            button?.IsInteractable = true;
        removeItemButton?.DoTween(showRemoveButton && isOccupied);
    }

    public void MakeNonInteractableWhenOccupied(bool make)
    {
        if (buttonSlotDisabledWhenOccupied)
            buttonSlotCanvas?.CatchesTouches = make;
    }

    /// <summary>
    /// True if the item in the slot still takes up its place in the inventory. Such an item can leave the slot even if the inventory is full.
    /// </summary>
    bool IsItemStillStored =>
        CurrentItemCell.NullIfDestroyed()?.runtimeItemData is { } item && Inventory.itemsData.Exists(stored => stored.playerItemId == item.playerItemId);

    void OnSlotClicked()
    {
        if (!isOccupied)
        {
            if (activeSlotButton)
                onClick.Invoke();
        }
        else if (!activeSlotButton && !showRemoveButton)
            return;
        else if (!Inventory.HasSpace() && !IsItemStillStored)
            InventoryFullPopup.Open();
        else
        {
            onClickRemove.Invoke();
            callbackOnItemRemovedSlot?.Invoke(this);
        }
    }

    /// <summary>Shows this item in the slot. Empties the slot if there is no item.</summary>
    public void UpdateItemCell(RuntimeItemData? item)
    {
        if (item is null or { playerItemId: "" })
            SetSlotEmpty(destroyItem: true);
        else if (CurrentItemCell.NullIfDestroyed()?.runtimeItemData?.playerItemId != item.playerItemId)
            UpdatePrefab(item);
    }

    /// <summary>Fills this slot with a new cell that shows the item.</summary>
    public void CreateSlottedItemCell(RuntimeItemData? item)
    {
        if (item is null or { playerItemId: "" })
            return;

        var cell = CurrentItemCell = ItemCell.Create(itemPrefab, dropParent);
        cell.SetItem(item).Forget();
        cell.draggableItem!.InitializeDraggableItem(callbackOnItemChangeSlot, draggingParent, currentItemScrollView, itemInfoPrefab);
        cell.draggableItem.SetCurrentSlot(this, sendCallback: false);
    }

    public void UpdatePrefab(RuntimeItemData item)
    {
        ResetItem();
        CreateSlottedItemCell(item);
    }

    public void SetSlotEmpty(bool destroyItem)
    {
        if (!isOccupied)
            return;

        if (destroyItem)
            ResetItem();
        MakeNonOccupied();
    }

    /// <summary>Destroys the cell without marking the slot as empty.</summary>
    public void ResetItem() => CurrentItemCell.NullIfDestroyed()?.Object.Destroy();

    /// <summary>Highlights the slot while a cell is dragged over it.</summary>
    public void DetectedFromItemCell() => ShowDropHighlight(true);

    public void EndDetectedFromItemCell() => ShowDropHighlight(false);

    void ShowDropHighlight(bool isDetected)
    {
        dropHighlight?.SetActive(isDetected && slotIsEnable);
        if (canExchange)
            CurrentItemCell.NullIfDestroyed()?.SetTransparent(isDetected);
    }

    public ItemCell? GetItemCell() => CurrentItemCell;

    public bool IsOccupied() => isOccupied;

    /// <summary>True if the slot is empty and isn't checking whether it accepts an item.</summary>
    public bool IsFree => !isOccupied && !isChecking;

    public bool SlotIsEnable() => slotIsEnable;

    public bool IsHideButton() => !activeSlotButton;

    public SceneObject GetDropParent() => dropParent;

    public int GetSlotNumber() => slotNumber;

    public bool CanRemoveDraggedItem() => canDragBack;

    public Button? GetButton() => button;
}
