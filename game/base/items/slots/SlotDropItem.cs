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

    /// <summary>True if an occupied slot has a button that takes the item out. A tap on <see cref="button"/> then does the same.</summary>
    public bool showRemoveButton;

    /// <summary>True if <see cref="buttonSlotCanvas"/> lets touches through while the slot is occupied.</summary>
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

    /// <summary>Called when the player taps an occupied slot or its remove button, to take the item out.</summary>
    public CallbackList onClickRemove = new();

    /// <summary>The graphics that only an empty slot shows, such as a plus sign.</summary>
    public Graphic[] hideImagesWhenOccupied = [];
    public CanvasGroup? buttonSlotCanvas;
    public Button? buttonRemoveItem;

    /// <summary>The transition that shows or hides the button for removing the item.</summary>
    public BaseTransition? removeItemButton;

    /// <summary>The slot's background. It flashes red when the slot refuses an item.</summary>
    public Graphic? thisImage;

    /// <summary>The highlight that is shown while a cell is dragged over the slot.</summary>
    public SceneObject? dropHighlight;
    public PlayAudioData droppedSound = new() { audioClip = AudioList.GRAB_ITEM, audioType = AudioType.SFX };

    /// <summary>Decides whether the slot accepts an item, and tells the building about an accepted one. Null to accept all.</summary>
    public Func<SlotDropItem, ItemCell, Task<bool>>? callbackOnDrop;

    /// <summary>Ends when the player has answered all popups about the item that was put into the slot, such as a request to confirm it.</summary>
    public Task TaskBeforeAddedMessage = Task.CompletedTask;

    /// <summary>Called when a cell that this slot has created was put into a slot or back into its list.</summary>
    public Action<ItemCell>? callbackOnItemChangeSlot;

    /// <summary>
    /// Called when the player wants to take the item out with a tap, or replaces it by another one. The item's cell lies in the slot until the callback
    /// removes it. Not called when the item is dragged out.
    /// </summary>
    public Action<SlotDropItem>? callbackOnItemRemovedSlot;

    /// <summary>The template of the cells that the slot creates itself.</summary>
    public PooledTemplate<ItemCell> itemPrefab = null!;
    public PooledTemplate<ItemInfoView>? itemInfoPrefab;

    /// <summary>The parent of a cell while the player drags it.</summary>
    public SceneObject draggingParent = null!;

    /// <summary>The list to which a cell returns when it leaves the slot.</summary>
    public DraggableItemScrollView? currentItemScrollView;

    bool isOccupied, slotIsEnable = true;

    /// <summary>True while <see cref="callbackOnDrop"/> decides about a dropped item.</summary>
    bool isChecking;

    public ItemCell? CurrentItemCell { get; private set; }

    public IEnumerable<SceneObject> TouchableParts => button is null ? [Object] : [Object, button.Object];

    PlayerInventoryData Inventory => playerInventory.Value.Data;

    /// <summary>Whether the slot contains an item, which a dropped one would replace.</summary>
    bool WouldReplaceItem => isOccupied && CurrentItemCell is not null;

    protected override void OnCreated()
    {
        thisImage ??= Object.Get<BoxGraphic>();
        if (activeSlotButton)
            button?.Clicked.Add(OnSlotClicked);
    }

    /// <summary>Sets how the slot behaves. The fields with the same names describe the parameters.</summary>
    public void InitializeSlot(int slotNumber, Func<SlotDropItem, ItemCell, Task<bool>>? callbackOnDrop, bool canDragBack,
        bool showRemoveButton = false, bool updatePrefab = false, bool canExchange = false)
    {
        this.slotNumber = slotNumber;
        this.callbackOnDrop = callbackOnDrop;
        this.canDragBack = canDragBack;
        this.showRemoveButton = showRemoveButton;
        this.updatePrefab = updatePrefab;
        this.canExchange = canExchange;

        // a slot can be initialized several times, but a tap must call OnSlotClicked only once
        buttonRemoveItem?.Clicked.Remove(OnSlotClicked);
        if (showRemoveButton)
            buttonRemoveItem?.Clicked.Add(OnSlotClicked);

        UpdateRemoveButton();
    }

    /// <summary>Sets what is called after a cell has been moved, and when the item is taken out. The fields with the same names say more.</summary>
    public void SetExtraCallbacks(Action<ItemCell>? callbackOnItemChangeSlot, Action<SlotDropItem>? callbackOnItemRemovedSlot)
    {
        this.callbackOnItemChangeSlot = callbackOnItemChangeSlot;
        this.callbackOnItemRemovedSlot = callbackOnItemRemovedSlot;
    }

    /// <summary>Sets what the slot needs in order to create cells that the player can drag.</summary>
    public void SetDraggableItemPrefab(PooledTemplate<ItemCell> itemPrefab, PooledTemplate<ItemInfoView>? itemInfoPrefab,
        SceneObject draggingParent, DraggableItemScrollView? currentItemScrollView)
    {
        this.itemPrefab = itemPrefab;
        this.itemInfoPrefab = itemInfoPrefab;
        this.draggingParent = draggingParent;
        this.currentItemScrollView = currentItemScrollView;
    }

    /// <summary>Sets the button that takes the item out, and the transition that shows and hides this button.</summary>
    public void SetRemoveButton(Button removeButton, BaseTransition transition)
    {
        buttonRemoveItem = removeButton;
        removeItemButton = transition;
    }

    public void UpdateSlotNumber(int number) => slotNumber = number;

    public void SetSlotIsEnable(bool enable) => slotIsEnable = enable;

    /// <summary>Puts a dropped cell into the slot if the slot accepts its item, and sends the cell back otherwise.</summary>
    /// <returns>True if the slot has accepted the item.</returns>
    public async Task<bool> ValidateDrop(ItemCell cell)
    {
        var wasSentBack = SendBackIfSlotIsUnavailable(cell);
        if (wasSentBack)
            return false;

        var replacesItem = WouldReplaceItem;
        var isAccepted = await RunDropCallback(cell);
        if (isAccepted)
            return PlaceAcceptedCell(cell, replacesItem);

        RefuseCell(cell);
        return false;
    }

    /// <summary>Puts an accepted cell into the slot, if both still exist. Returns false if the item can't stay in the slot.</summary>
    bool PlaceAcceptedCell(ItemCell cell, bool replacesItem)
    {
        // the page was closed meanwhile. The item belongs to the slot now, but there is no cell left to show it
        if (cell.IsDestroyed)
            return true;

        // only the slot was removed meanwhile
        if (IsDestroyed)
        {
            ReturnToList(cell, sendCallback: false);
            return false;
        }

        // the building takes the previous item out
        if (replacesItem)
            callbackOnItemRemovedSlot?.Invoke(this);
        PutIntoSlot(cell);
        return true;
    }

    /// <summary>Puts a dropped cell into the slot if the slot accepts its item, and sends the cell back otherwise. Returns whether it was accepted.</summary>
    public Task<bool> PutCellIfAccepted(ItemCell cell) => ValidateDrop(cell);

    /// <summary>Sends a dropped cell back if the slot can't take any item now. Returns whether the cell was sent back.</summary>
    bool SendBackIfSlotIsUnavailable(ItemCell cell)
    {
        if (!slotIsEnable)
        {
            ReturnToList(cell);
            return true;
        }

        if (isChecking)
        {
            RefuseCell(cell);
            return true;
        }

        if (isOccupied && !canExchange)
        {
            ShowMessage(new(TextTables.Common, "feedback_slot_taken"));
            RefuseCell(cell);
            return true;
        }

        return SendBackIfReplacedItemHasNoSpace(cell);
    }

    /// <summary>Sends a dropped cell back if the slot contains an item that can't return to the inventory.</summary>
    bool SendBackIfReplacedItemHasNoSpace(ItemCell cell)
    {
        // the two items change places, so this only fails if the inventory already contains more items than allowed
        var isInventoryTooFull = WouldReplaceItem && Inventory.HasExceededLimit();
        if (!isInventoryTooFull)
            return false;

        ReturnToList(cell);
        InventoryFullPopup.Open();
        return true;
    }

    /// <summary>Asks <see cref="callbackOnDrop"/> whether the slot accepts the cell's item. If the callback fails, the item is refused.</summary>
    async Task<bool> RunDropCallback(ItemCell cell)
    {
        if (callbackOnDrop is null)
            return true;

        // meanwhile, the slot refuses other cells, and the player can't drag this one
        isChecking = true;
        cell.draggableItem!.BlockDragging();
        try
        {
            return await callbackOnDrop(this, cell);
        }
        catch (OperationCanceledException)
        {
            // the server has refused a request of the callback, and a popup has already told the player
            return false;
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"item \"{cell.runtimeItemData?.itemConfigId}\" in slot {slotNumber}");
            return false;
        }
        finally
        {
            isChecking = false;
        }
    }

    /// <summary>Puts a cell into the slot. Destroys the cell that was there before.</summary>
    void PutIntoSlot(ItemCell cell)
    {
        if (CurrentItemCell != cell)
            CurrentItemCell.NullIfDestroyed()?.Object.Destroy();

        isOccupied = true;
        cell.draggableItem!.SetCurrentSlot(this, sendCallback: true);
    }

    static void ReturnToList(ItemCell cell, bool sendCallback = true) => cell.draggableItem!.SetCurrentSlot(slot: null, sendCallback);

    /// <summary>Sends a cell back, and shows the player that the slot refuses it.</summary>
    void RefuseCell(ItemCell cell)
    {
        if (cell.IsDestroyed)
            return;

        // a full inventory has no space for a cell from another slot
        var isFromOtherSlot = cell.draggableItem!.currentSlot is not null;
        if (isFromOtherSlot && !Inventory.HasSpace())
            cell.draggableItem.ReturnToSlot();
        else
            ReturnToList(cell);

        CantPutFeedback(); // shakes the slot

        // if all slots are taken, this event offers the player to rent another one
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

        Object.TweenPositionShake(seconds: 0.75f, maxOffset: new(20, 20, 0));
        if (thisImage is null)
            return;

        // ends the previous flash, because its red would otherwise be taken for the original tint
        World.Tweens.SkipToEnd(thisImage);
        var originalTint = thisImage.Tint;
        thisImage.Tint = new Colour(1, 0, 0);
        thisImage.TweenTint(originalTint, seconds: 0.25f);
    }

    /// <summary>Sets the cell that lies in the slot. Null empties the slot.</summary>
    public void SetDroppedItem(ItemCell? cell)
    {
        CurrentItemCell = cell;
        if (cell is null)
        {
            MakeNonOccupied();
            return;
        }

        // some slots create their own cells, which look different than those in the inventory
        var mustCreateOwnCell = updatePrefab && cell.prefab != itemPrefab;
        if (mustCreateOwnCell)
            ReplaceByOwnCell(cell);
        else
            MakeOccupied(cell);
    }

    void ReplaceByOwnCell(ItemCell cell)
    {
        var item = cell.runtimeItemData;
        cell.Object.Destroy();
        CreateSlottedItemCell(item);
    }

    public void MakeOccupied(ItemCell cell) => SetOccupied(cell);

    /// <summary>Marks the slot as empty, without moving or destroying the cell that was in it.</summary>
    public void MakeNonOccupied() => SetOccupied(cell: null);

    /// <summary>Stores which cell lies in the slot, or null for none, and adapts the buttons and graphics of the slot.</summary>
    void SetOccupied(ItemCell? cell)
    {
        CurrentItemCell = cell;
        isOccupied = cell is not null;

        if (activeSlotButton)
            button?.IsInteractable = !isOccupied;
        ShowGraphicsOfEmptySlot(!isOccupied);

        MakeNonInteractableWhenOccupied(isOccupied); // only if the slot has this setting
        UpdateRemoveButton();
    }

    /// <summary>Hides or shows the graphics that only an empty slot has, such as a plus sign.</summary>
    public void HideOccupiedImage(bool hide) => ShowGraphicsOfEmptySlot(!hide);

    void ShowGraphicsOfEmptySlot(bool show)
    {
        foreach (var image in hideImagesWhenOccupied)
            image.Enabled = show;
    }

    /// <summary>Shows the remove button if the slot has one and is occupied, and hides it otherwise.</summary>
    public void ShowRemoveButton()
    {
        // a tap on the slot itself also takes the item out
        if (showRemoveButton)
            button?.IsInteractable = true;
        removeItemButton?.DoTween(showRemoveButton && isOccupied);
    }

    /// <summary>Shows the remove button if the slot has one and is occupied, and hides it otherwise.</summary>
    void UpdateRemoveButton() => ShowRemoveButton();

    /// <summary>Lets touches through an occupied slot, if <see cref="buttonSlotDisabledWhenOccupied"/> is set.</summary>
    public void MakeNonInteractableWhenOccupied(bool isOccupied)
    {
        if (buttonSlotDisabledWhenOccupied)
            buttonSlotCanvas?.CatchesTouches = !isOccupied;
    }

    void OnSlotClicked()
    {
        if (isOccupied)
            RequestItemRemoval();
        else if (activeSlotButton)
            onClick.Invoke();
    }

    /// <summary>Called when the player taps the item in the slot. Takes the item out if the inventory has space for it.</summary>
    void RequestItemRemoval()
    {
        var canTapItemOut = activeSlotButton || showRemoveButton;
        if (!canTapItemOut)
            return;

        // in some buildings, the item in the slot still has its place in the inventory
        var hasPlaceInInventory = Inventory.HasSpace() || IsItemInInventory();
        if (!hasPlaceInInventory)
        {
            InventoryFullPopup.Open();
            return;
        }

        // each building uses one of these callbacks to take the item out
        onClickRemove.Invoke();
        callbackOnItemRemovedSlot?.Invoke(this);
    }

    /// <summary>Returns whether the inventory still contains the item that lies in the slot.</summary>
    bool IsItemInInventory()
    {
        var item = CurrentItemCell.NullIfDestroyed()?.runtimeItemData;
        return item is not null && Inventory.itemsData.Exists(stored => stored.playerItemId == item.playerItemId);
    }

    /// <summary>Shows this item in the slot. Empties the slot if there is no item, or if the item has no id.</summary>
    public void UpdateItemCell(RuntimeItemData? item)
    {
        if (item is null or { playerItemId: "" })
        {
            SetSlotEmpty(destroyItem: true);
            return;
        }

        var shownItem = CurrentItemCell.NullIfDestroyed()?.runtimeItemData;
        var isAlreadyShown = shownItem?.playerItemId == item.playerItemId;
        if (!isAlreadyShown)
            ReplaceCell(item);
    }

    /// <summary>Fills this slot with a new cell that shows the item. Does nothing if there is no item, or if the item has no id.</summary>
    public void CreateSlottedItemCell(RuntimeItemData? item)
    {
        if (item is null or { playerItemId: "" })
            return;

        var cell = ItemCell.Create(itemPrefab, dropParent);
        CurrentItemCell = cell;
        cell.SetItem(item).Forget();

        // when the cell leaves the slot, it moves into the list currentItemScrollView
        var draggableItem = cell.draggableItem!;
        draggableItem.InitializeDraggableItem(callbackOnItemChangeSlot, draggingParent, currentItemScrollView, itemInfoPrefab);
        draggableItem.SetCurrentSlot(this, sendCallback: false);
    }

    /// <summary>Replaces the cell in the slot by a new one that shows the item.</summary>
    public void UpdatePrefab(RuntimeItemData item) => ReplaceCell(item);

    void ReplaceCell(RuntimeItemData item)
    {
        DestroyCell();
        CreateSlottedItemCell(item);
    }

    /// <summary>Removes the item from the slot. Does nothing if the slot is already empty.</summary>
    /// <param name="destroyItem">True to destroy the item's cell, false if the cell is used elsewhere.</param>
    public void SetSlotEmpty(bool destroyItem)
    {
        if (!isOccupied)
            return;

        if (destroyItem)
            DestroyCell();
        MakeNonOccupied();
    }

    /// <summary>Destroys the cell without marking the slot as empty.</summary>
    public void ResetItem() => DestroyCell();

    void DestroyCell() => CurrentItemCell.NullIfDestroyed()?.Object.Destroy();

    /// <summary>Highlights the slot, because a cell is dragged over it. The item that this cell would replace becomes transparent.</summary>
    public void DetectedFromItemCell()
    {
        dropHighlight?.SetActive(slotIsEnable);
        if (canExchange)
            CurrentItemCell.NullIfDestroyed()?.SetTransparent(true);
    }

    /// <summary>Highlights the slot, because a cell is dragged over it.</summary>
    public void ShowDropHighlight() => DetectedFromItemCell();

    /// <summary>Gives the slot and its item their normal look again.</summary>
    public void EndDetectedFromItemCell()
    {
        dropHighlight?.SetActive(false);
        if (canExchange)
            CurrentItemCell.NullIfDestroyed()?.SetTransparent(false);
    }

    /// <summary>Gives the slot its normal look again.</summary>
    public void HideDropHighlight() => EndDetectedFromItemCell();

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
