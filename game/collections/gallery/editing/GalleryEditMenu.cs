using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>The page on which the player edits a gallery room, and then publishes or undoes the changes.</summary>
public partial class GalleryEditMenu : Component
{
    public NewInventory inventory = null!;
    public GalleryEditingView galleryEditingView = null!;
    public GalleryView galleryView = null!;
    public GalleryItemEditMenu itemEditMenu = null!;
    public SkinsMenu skinsMenu = null!;
    public ItemFullView itemInfoView = null!;
    public BaseTransition selectedItemButtons = null!;

    readonly Listeners listeners = new();
    readonly SingleTaskRunner finishRunner = new();

    /// <summary>The items that were in the room before the changes, by their id.</summary>
    Dictionary<string, GalleryItemData> savedItems = [];

    /// <summary>The shelves, platforms and pedestals on which the items stood before the changes, by the item's id.</summary>
    Dictionary<string, SpaceGridObject?> savedSpaces = [];

    /// <summary>The seconds in which the picture moves from one camera to another.</summary>
    float cameraBlendTime;

    GridDrawer? gridDrawer => galleryView.GridDrawer;

    static GalleryRoomData? Room => GameData.Galleries.selectedGallery?.GetCurrentRoom();

    protected override void OnCreated()
    {
        skinsMenu.OnClose.Add(HandleSkinMenuClosed);
        listeners.Add<TriggerItemInfoRequest>(OnItemInfoRequested)
            .Add<TriggerUpdateAllUpdatableValueEvent>(_ => ReapplyUnsavedChanges())
            .Add<OnRequestRefused>(_ => LeaveAfterRefusal())
            .Add<TriggerChangePage>(change => selectedItemButtons.DoTween(change.pageState == GalleryPageNames.ItemEditing));
    }

    protected override void OnDestroyed()
    {
        skinsMenu.OnClose.Remove(HandleSkinMenuClosed);
        listeners.RemoveAll();
    }

    static void HandleSkinMenuClosed() => GoToVisualization();

    /// <summary>Opens the page that shows the player's own gallery.</summary>
    public static void GoToVisualization() => Send(new TriggerChangePage(GalleryPageNames.OwnGallery));

    /// <summary>Shows the large card of an item, if the room is being edited.</summary>
    public void OnItemInfoRequested(TriggerItemInfoRequest request)
    {
        if (request.runtimeItemData is not null && galleryEditingView.IsActiveAndEnabled)
            itemInfoView.FillView(request.runtimeItemData);
    }

    public void OnEnterPage()
    {
        inventory.FillList();
        galleryView.GoToEditCamera();
        StoreGalleryState();
        cameraBlendTime = World.Cameras.DefaultBlendSeconds;
        galleryEditingView.Enabled = true;
    }

    public void OnExitPage()
    {
        galleryEditingView.Enabled = false;
        savedItems = [];
        inventory.Close();
        inventory.Clear();
        galleryView.GoToViewCamera();
    }

    /// <summary>Locks the camera while the storage list is open, because dragging then scrolls the list.</summary>
    public static void OnInventoryOpened() => GameData.InputState.lockCameraInputs = true;

    public static void OnInventoryClosed() => GameData.InputState.lockCameraInputs = false;

    // --- the state before the changes

    /// <summary>Stores where all items of the room are, so that the changes can be undone.</summary>
    public void StoreGalleryState()
    {
        savedItems = [];
        savedSpaces = [];
        foreach (var placedItem in Room?.itemsData ?? [])
        {
            // a copy, because the editing changes the position and the rotation
            var id = placedItem.itemData.playerItemId;
            savedItems[id] = new()
            {
                itemData = placedItem.itemData,
                itemPosition = placedItem.itemPosition,
                itemRotation = placedItem.itemRotation,
            };

            // the shelf, platform or pedestal on which the item stands
            if (FindGridObject(id) is { } gridObject)
                savedSpaces[id] = gridObject.spaceGridObject;
        }
    }

    /// <summary>Returns the object of an item on the room's grid, or null if the item isn't in the room.</summary>
    ItemGridObject? FindGridObject(string playerItemId)
    {
        var view = galleryView.itemIdViews?.GetValueOrDefault(playerItemId);
        return view is null ? null : galleryView.itemGridObjects!.GetValueOrDefault(view);
    }

    /// <summary>Undoes all changes of the room.</summary>
    public async Task RestoreGallerySavedState()
    {
        HelperCore.StartLoading(LoadingScreenType.MINIMAL);
        try
        {
            RemoveNewItems();
            await AddMissingItems();

            // the room has the same items as before again, but some are in other places
            foreach (var (id, saved) in savedItems)
                RestoreItem(id, saved);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.MINIMAL);
        }
    }

    /// <summary>Moves the items that the player has added to the room back to the storage, even if the storage is full.</summary>
    void RemoveNewItems()
    {
        // goes through a copy, because the room's items change in the loop
        foreach (var (id, view) in galleryView.itemIdViews?.ToArray() ?? [])
            if (!savedItems.ContainsKey(id))
                galleryEditingView.MoveToStorage(view, evenIfFull: true);
    }

    /// <summary>Adds the items that the player has removed from the room. Their models are loaded at the same time.</summary>
    async Task AddMissingItems()
    {
        var missingItems = savedItems.Where(saved => galleryView.itemIdViews?.ContainsKey(saved.Key) == false);
        var additions = missingItems.Select(saved => galleryEditingView.AddGalleryItem(saved.Value.itemData)).ToArray();
        foreach (var addition in additions)
            await addition;
    }

    /// <summary>Moves an item back to where it was.</summary>
    void RestoreItem(string id, GalleryItemData saved)
    {
        if (FindGridObject(id) is not { } item)
            return;

        // no space was saved if the item had no object in the room when the editing began
        var space = savedSpaces.GetValueOrDefault(id) ?? item.spaceGridObject;
        if (space is null)
            return;

        MoveBack(item, space, saved);

        // updates the cells of the grid that the item covers, and the data of the room
        item.UpdateGridRange();
        gridDrawer?.DeselectItem(item, space);
        Room?.UpdateItem(saved.itemData, saved.itemPosition, saved.itemRotation);
    }

    /// <summary>Gives an item its saved rotation and position. It then counts as unchanged.</summary>
    static void MoveBack(ItemGridObject item, SpaceGridObject space, GalleryItemData saved)
    {
        // turns the item first, because SetPosition needs its size on the grid in this rotation
        item.SetRotation(saved.itemRotation, isInitialRotation: true);
        item.CacheSizes();
        item.SetPosition(saved.itemPosition, space, clampToLimits: true, isWorld: false, isInitialPosition: true);
        item.hasChanges = false;
    }

    /// <summary>Applies the unsaved changes to the storage again, after data from the server has replaced the storage.</summary>
    void ReapplyUnsavedChanges()
    {
        // after the player has tapped "publish" or "cancel", the changes are being saved or undone
        var isEditing = galleryEditingView.IsActiveAndEnabled && !finishRunner.IsBusy;
        if (!isEditing)
            return;
        if (Room is not { } room)
            return;

        // removes the items that the player has placed in the room
        var storage = GameData.Inventory.itemsData;
        var placedCount = storage.RemoveAll(IsInRoom);

        // adds the items that the player has taken out of the room
        var roomItemsBeforeChanges = savedItems.Values.Select(static saved => saved.itemData);
        var takenItems = roomItemsBeforeChanges.Where(item => !IsInRoom(item) && !IsInStorage(item)).ToList();
        storage.AddRange(takenItems);

        if (placedCount > 0 || takenItems.Count > 0)
            inventory.FillList();

        bool IsInRoom(RuntimeItemData item) => room.FindGalleryItem(item) is not null;

        bool IsInStorage(RuntimeItemData item) => storage.Exists(stored => stored.playerItemId == item.playerItemId);
    }

    // --- the end

    /// <summary>
    /// Returns to the city after the server has refused a request, because the gallery's data is then out of date. Shows an error message. Unsaved changes are
    /// lost.
    /// </summary>
    void LeaveAfterRefusal()
    {
        if (galleryEditingView.IsActiveAndEnabled)
            HelperCity.RunWithCityVisible(static () => Send(new TriggerOpenPopup(GenericErrorPopup.PageName)));
    }

    /// <summary>Ends the editing without saving. If the player has changed something, asks first.</summary>
    public void Cancel()
    {
        if (galleryEditingView.hasChanges)
            Send(new TriggerOpenPopup(GalleryPageNames.CancelPopup));
        else
            ConfirmCancel();
    }

    public void ConfirmCancel() => FinishEditing(UndoChanges).Forget();

    public void Publish() => FinishEditing(SaveChanges, afterwards: LetVisitorsIn).Forget();

    void LetVisitorsIn() => galleryView.GetCurrentRoomView()?.visitors.WalkIn();

    async Task UndoChanges()
    {
        galleryEditingView.CancelItem();
        await RestoreGallerySavedState();
    }

    async Task SaveChanges()
    {
        galleryEditingView.ConfirmItem(keepPage: false);
        await GameData.Galleries.selectedGallery!.Save();

        // the net worth flies from the middle of the room to the balance
        if (galleryView.GetCurrentRoomView() is { } room)
            Send(new TriggerRewardStartPosition(room.Object.Position + new Vector3(0, 1.2f, 0)));
        HelperCore.TriggerAudio(AudioList.GALLERY_PUBLISH);
    }

    /// <summary>Runs a task that ends the editing, and ignores further taps meanwhile. If the task fails, the page stays open.</summary>
    /// <param name="afterwards">Called when the player sees the room without the editor.</param>
    Task FinishEditing(Func<Task> finish, Action? afterwards = null) => finishRunner.RunUnlessBusy(async () =>
    {
        await finish();
        if (IsDestroyed)
            return;

        GoToViewMode();
        afterwards?.Invoke();
    });

    public void GoToViewMode()
    {
        inventory.Close();
        GoToVisualization();
    }

    /// <summary>Shows the room from another side. The buttons beside the selected item follow the item until the camera has arrived.</summary>
    public void ChangeEditCamera()
    {
        galleryView.ChangeEditCamera();
        itemEditMenu.AutoUpdateForSeconds(cameraBlendTime);
    }
}
