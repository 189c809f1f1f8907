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
    Dictionary<string, GalleryItemData> savedItems = [];
    Dictionary<string, SpaceGridObject?> savedSpaces = [];
    float cameraBlendTime;
    readonly SingleTaskRunner finishRunner = new();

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

    public static void GoToVisualization() => Send(new TriggerChangePage(GalleryPageNames.OwnGallery));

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

    public void StoreGalleryState()
    {
        savedItems = [];
        savedSpaces = [];
        foreach (var placed in Room?.itemsData ?? [])
        {
            var id = placed.itemData.playerItemId;
            savedItems[id] = new() { itemData = placed.itemData, itemPosition = placed.itemPosition, itemRotation = placed.itemRotation };
            if (FindGridObject(id) is { } item)
                savedSpaces[id] = item.spaceGridObject;
        }
    }

    ItemGridObject? FindGridObject(string playerItemId) =>
        galleryView.itemIdViews?.GetValueOrDefault(playerItemId) is { } view ? galleryView.itemGridObjects!.GetValueOrDefault(view) : null;

    public async Task RestoreGallerySavedState()
    {
        HelperCore.StartLoading(LoadingScreenType.MINIMAL);
        try
        {
            foreach (var (id, view) in galleryView.itemIdViews?.ToArray() ?? [])
                if (!savedItems.ContainsKey(id))
                    galleryEditingView.DeleteItem(view, ignoreSpace: true);
            foreach (var additions in savedItems.Where(saved => galleryView.itemIdViews?.ContainsKey(saved.Key) == false)
                .Select(saved => galleryEditingView.AddGalleryItem(saved.Value.itemData)).ToArray())
                await additions;
            foreach (var (id, saved) in savedItems)
                if (FindGridObject(id) is { } item && (savedSpaces.GetValueOrDefault(id) ?? item.spaceGridObject) is { } space)
                    RestoreItem(item, saved, space);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.MINIMAL);
        }
    }

    void RestoreItem(ItemGridObject item, GalleryItemData saved, SpaceGridObject space)
    {
        item.SetRotation(saved.itemRotation, isInitialRotation: true);
        item.CacheSizes();
        item.SetPosition(saved.itemPosition, space, clampToLimits: true, isWorld: false, isInitialPosition: true);
        item.hasChanges = false;
        item.UpdateGridRange();
        gridDrawer?.DeselectItem(item, space);
        Room?.UpdateItem(saved.itemData, saved.itemPosition, saved.itemRotation);
    }

    /// <summary>Applies the unsaved changes to the storage again, after data from the server has replaced the storage.</summary>
    void ReapplyUnsavedChanges()
    {
        if (!galleryEditingView.IsActiveAndEnabled || Room is not { } room || finishRunner.IsBusy)
            return;

        var isChanged = GameData.Inventory.itemsData.RemoveAll(item => room.FindGalleryItem(item) is not null) > 0;
        foreach (var saved in savedItems.Values)
            if (room.FindGalleryItem(saved.itemData) is null && !GameData.Inventory.itemsData.Exists(item => item.playerItemId == saved.itemData.playerItemId))
            {
                GameData.Inventory.itemsData.Add(saved.itemData);
                isChanged = true;
            }

        if (isChanged)
            inventory.FillList();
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

    public void Cancel()
    {
        if (galleryEditingView.hasChanges)
            Send(new TriggerOpenPopup(GalleryPageNames.CancelPopup));
        else
            ConfirmCancel();
    }

    public void ConfirmCancel() => FinishEditing(async () =>
    {
        galleryEditingView.CancelItem();
        await RestoreGallerySavedState();
    }).Forget();

    public void Publish() => FinishEditing(async () =>
    {
        galleryEditingView.ConfirmItem(keepPage: false);
        await GameData.Galleries.selectedGallery!.Save();
        HelperCore.TriggerAudio(AudioList.GALLERY_PUBLISH);
    }).Forget();

    /// <summary>Runs a task that ends the editing, and ignores further taps meanwhile. If the task fails, the page stays open.</summary>
    Task FinishEditing(Func<Task> finish) => finishRunner.RunUnlessBusy(async () =>
    {
        await finish();
        if (!IsDestroyed)
            GoToViewMode();
    });

    public void GoToViewMode()
    {
        inventory.Close();
        GoToVisualization();
    }

    public void ChangeEditCamera()
    {
        galleryView.ChangeEditCamera();
        itemEditMenu.AutoUpdateForSeconds(cameraBlendTime);
    }
}
