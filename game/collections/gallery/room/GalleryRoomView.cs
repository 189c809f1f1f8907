namespace Vantor;

/// <summary>One room of a gallery and the items in it.</summary>
public class GalleryRoomView : Component
{
    const int SkinsCameraIndex = 2, ItemsPerFrame = 4;
    const float UnveilSeconds = 0.9f, UnveilDelay = 0.09f, UnveilHeight = 7;

    /// <summary>The parent of the shelves, platforms and pedestals on which items can stand. Each direct child is one of them.</summary>
    public SceneObject auctionSpaces = null!;
    public VirtualCamera viewCamera = null!;

    /// <summary>The parent of new items until they have a position.</summary>
    public SceneObject offScreenTransform = null!;
    public GridDrawer gridDrawer = null!;

    /// <summary>The button that invites the player to fill an empty room.</summary>
    public SceneObject? pinButton;
    public GallerySkinSpawner skinSpawner = null!;

    /// <summary>The cameras for editing. The third one shows the whole room while skins are chosen.</summary>
    public List<VirtualCamera> editCameras = [];
    public List<SceneObject> disableDuringEditing = [];

    /// <summary>The dust sheets that cover a room which isn't bought yet.</summary>
    public ModelView dustSheets = null!;
    internal GalleryRoomStyle roomStyle = null!;

    public readonly Dictionary<BoxCollider, SpaceGridObject> spaceGridObjects = [];
    public readonly Dictionary<ItemView, ItemGridObject> itemGridObjects = [];
    public readonly Dictionary<string, ItemView> itemIdViews = [];

    readonly Listeners listeners = new();
    ItemSpawner itemSpawner = null!;
    int currentEditCamera;

    /// <summary>Called by each loaded room whenever the page changes. The value is true while a room is edited.</summary>
    public static CallbackList<bool> OnEditModeChanged => World.Current.GetSingleton<GalleryEditModeListeners>().EditModeChanged;

    public int roomNumber { get; private set; }

    public GridDrawer GridDrawer => gridDrawer;

    public GallerySkinSpawner SkinSpawner => skinSpawner;

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(change => ChangePage(change.pageState));

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the net worth labels of this room. They are hidden while the room is out of view.</summary>
    protected override void OnEnabled() => ItemNetworthTooltip.ShowRoomLabels(roomNumber, true);

    protected override void OnDisabled() => ItemNetworthTooltip.ShowRoomLabels(roomNumber, false);

    public GalleryRoomData? GetRoomData() => GameData.Galleries.selectedGallery?.GetRoom(roomNumber);

    /// <summary>Returns the name under which the skins of this room are stored.</summary>
    public string GetNumberAsPlacementInfo() => $"room{roomNumber}";

    // --- opening it

    /// <summary>Builds the grid, the items and the skins of the room. Completes when all of them are in place.</summary>
    public async Task Initialize(int roomNumber)
    {
        this.roomNumber = roomNumber;
        itemSpawner = new();
        gridDrawer.SetGridEnabled(false);
        skinSpawner.LampColour = roomStyle.LampColour;
        foreach (var spaceObject in auctionSpaces.Children)
            foreach (var box in spaceObject.GetAllInBranch<BoxCollider>(withInactive: true))
                spaceGridObjects[box] = new(spaceObject, box, Object);
        foreach (var space in spaceGridObjects.Values)
        {
            gridDrawer.SpawnGridForSpace(space);
            FlattenCollider(space);
        }

        UpdateDustSheets();
        UpdatePin(true);
        await Task.WhenAll(SpawnInitialItems(), SpawnSkins());
    }

    /// <summary>
    /// Reduces the collider of a shelf, platform or pedestal to a flat plate on its surface, so that a touch hits the surface and not the air above it.
    /// </summary>
    void FlattenCollider(SpaceGridObject space)
    {
        var box = space.collider;
        var range = space.gridRange;
        var offset = Object.Position - box.Object.Position;
        box.Centre = new(offset.X + (range.minRealBoundX + range.maxRealBoundX) / 2, box.Centre.Y - box.Size.Y / 2,
            offset.Z + (range.minRealBoundZ + range.maxRealBoundZ) / 2);
        box.Size = new(range.maxRealBoundX - range.minRealBoundX, 0, range.maxRealBoundZ - range.minRealBoundZ);
    }

    async Task SpawnInitialItems()
    {
        if (GetRoomData() is not { } room)
            return;

        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(GalleryRoomFactory.GetRoomModelsInDefaultState(room)));
        var spawned = 0;
        foreach (var entry in room.itemsData.ToArray())
        {
            if (IsDestroyed)
                return;

            if (await SpawnItem(entry.itemData, spawnInvisible: true) is { } view)
                PlaceSavedItem(view, entry, room);
            if (++spawned % ItemsPerFrame == 0)
                await HelperCore.WaitAtLeastOneFrame();
        }
    }

    void PlaceSavedItem(ItemView view, GalleryItemData entry, GalleryRoomData room)
    {
        var item = itemGridObjects[view];
        item.SetRotation(entry.itemRotation, isInitialRotation: true);
        var point = entry.itemPosition + Object.Position;
        if (FindSpaceBelow(point with { Y = point.Y + item.gridSize.Y / 2 }) is not { } space)
        {
            Log.Warning($"Couldn't determine gallery space for {entry.itemData.playerItemId}-{entry.itemData.itemConfigId}, choosing one arbitrarily.");
            space = spaceGridObjects.Values.First();
        }
        else
            point.Y = space.gridRange.y;
        item.SetPosition(point, space, clampToLimits: false, isWorld: true, isInitialPosition: true);
        item.CacheSizes();
        gridDrawer.DeselectItem(item, space);
        room.UpdateItem(entry.itemData, item.transform.LocalPosition, item.GetRotation());
        view.SetVisibility(true, rendererOnly: true);
    }

    /// <summary>Returns the highest shelf, platform or pedestal below a point, or null if there is none.</summary>
    SpaceGridObject? FindSpaceBelow(Vector3 point)
    {
        SpaceGridObject? found = null;
        foreach (var space in spaceGridObjects.Values)
            if (space.collider.WorldBounds is var plate && plate.Min.X <= point.X && point.X <= plate.Max.X && plate.Min.Z <= point.Z && point.Z <= plate.Max.Z
                && plate.Min.Y <= point.Y && !(plate.Min.Y <= found?.collider.WorldBounds.Min.Y))
                found = space;
        return found;
    }

    // --- items

    /// <summary>Adds an item to the room. Returns null if the item is already there. If <paramref name="item"/> is null, a random item is added.</summary>
    public async Task<ItemView?> SpawnItem(RuntimeItemData? item, bool spawnInvisible)
    {
        item ??= GameData.Items
            .CreateRuntimeItemById(RandomUtils.GetRandomFromList(GameData.Items.items).Data.id);
        if (!spawnInvisible && ModelLibrary.Shared.ContainsModel(item.itemConfigId))
            await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes([(item.itemConfigId, "")]));
        if (IsDestroyed)
            return null;

        if (itemIdViews.ContainsKey(item.playerItemId))
        {
            Log.Error($"Item id {item.playerItemId} is repeated, will remove item.");
            return null;
        }

        var view = itemSpawner.SpawnItem(item, offScreenTransform);
        GalleryRoomFactory.SetDisplaySizeAndRotation(view);
        view.SetVisibility(!spawnInvisible, rendererOnly: true);
        var grid = new ItemGridObject(view.Object, view.GetCollider()!, view, Object);
        if (!DoesItemFitGallery(grid))
            Log.Error($"Item id {item.playerItemId} cant fit the gallery");
        itemGridObjects[view] = grid;
        itemIdViews[item.playerItemId] = view;
        if (GameData.Galleries.networthTooltipsEnabled)
            SpawnNetworthTooltip(view);
        return view;
    }

    public bool DoesItemFitGallery(ItemGridObject item) => spaceGridObjects.Values.Any(space => space.DoesItemFit(item));

    public void DeleteItem(ItemView view)
    {
        gridDrawer.DeleteItem(itemGridObjects[view]);
        itemGridObjects.Remove(view, out var item);
        itemIdViews.Remove(view.itemData!.playerItemId);
        item!.transform.Destroy();
    }

    public void SetItemsVisibility(bool visible)
    {
        foreach (var view in itemGridObjects.Keys)
            view.Object.SetActive(visible);
    }

    // --- cameras

    public void GoToViewCamera()
    {
        DisableCameras();
        viewCamera.Object.SetActive(true);
    }

    public void GoToEditCamera()
    {
        DisableCameras();
        editCameras[currentEditCamera].Object.SetActive(true);
    }

    public void GoToSkinsCamera() => editCameras[SkinsCameraIndex].Object.SetActive(true);

    public void DisableCameras()
    {
        viewCamera.Object.SetActive(false);
        editCameras.ForEach(static camera => camera.Object.SetActive(false));
    }

    public void ChangeEditCamera()
    {
        currentEditCamera = (currentEditCamera + 1) % editCameras.Count;
        GoToEditCamera();
    }

    // --- pages

    void ChangePage(string page)
    {
        var isEditing = GalleryPageNames.IsEditorPage(page);
        var isSkins = page == GalleryPageNames.RoomSkins;
        UpdatePin(page == GalleryPageNames.OwnGallery);
        UpdateDisableDuringEditing(isEditing);
        OnEditModeChanged.Invoke(isEditing);
        SetItemsVisibility(!isSkins);
    }

    public void UpdatePin(bool doShow) =>
        pinButton?.SetActive(doShow && GameData.Galleries.selectedGallery?.galleryType == GalleryType.Edit && GetRoomData() is { IsEmpty: true, bought: true });

    public void UpdateDisableDuringEditing(bool isEditing) => disableDuringEditing.ForEach(one => one.SetActive(!isEditing));

    public void GoToEditMode()
    {
        Send(new TriggerChangePage(GalleryPageNames.RoomEditing));
        GameData.Galleries.OnClickEditPin();
    }

    public Task SpawnSkins() =>
        skinSpawner.ApplySkins(GameData.Get<RuntimePlayerSkinsScriptable>().Data
            .GetAppliedSkinsByGalleryRoom(SkinType.INTERN_GALLERY, GetNumberAsPlacementInfo()));

    // --- dust sheets

    void UpdateDustSheets() => dustSheets.Object.SetActive(GetRoomData()?.bought == false);

    /// <summary>Removes the dust sheets one after another. Called after the room was bought.</summary>
    public void RemoveDustSheets() => StartRoutine(AnimateDustSheets());

    IEnumerator AnimateDustSheets()
    {
        dustSheets.Object.SetActive(true);
        foreach (var part in dustSheets.Model.Parts)
            if (dustSheets.FindPart(part.Name) is { } sheet && sheet != dustSheets.Object)
            {
                var movement = new Vector3(sheet.LocalPosition.X * 0.4f, UnveilHeight, 1.5f);
                sheet.TweenLocalPosition(sheet.LocalPosition + movement, UnveilSeconds, Ease.QuadIn);
                sheet.TweenScale(new(0.3f, 1.3f, 0.3f), UnveilSeconds, Ease.QuadIn);
                yield return new WaitSeconds(UnveilDelay);
            }

        yield return new WaitSeconds(UnveilSeconds);
        dustSheets.Object.SetActive(false);
    }

    // --- net worth labels

    public void SpawnNetworthTooltips()
    {
        foreach (var view in itemGridObjects.Keys)
            SpawnNetworthTooltip(view);
    }

    public void SpawnNetworthTooltip(ItemView view)
    {
        if (GameData.Galleries.tooltipParent.NullIfDestroyed() is { } parent && GetRoomData() is { } room)
            ItemNetworthTooltip.LabelTemplate.Take(parent).Initialize(view, room);
    }

    public static void DespawnNetworthTooltips()
    {
        foreach (var label in GameData.Galleries.tooltipParent.NullIfDestroyed()?.Children.ToArray() ?? [])
            label.ReturnToPool();
    }

    sealed class GalleryEditModeListeners
    {
        public readonly CallbackList<bool> EditModeChanged = new();
    }
}
