namespace Vantor;

/// <summary>One room of a gallery and the items in it.</summary>
public class GalleryRoomView : Component
{
    const int SkinsCameraIndex = 2;

    /// <summary>The number of items that are placed in one frame while the room is loaded.</summary>
    const int ItemsPerFrame = 4;

    // how a dust sheet flies away: its duration, the pause before the next one, and the height in metres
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

    /// <summary>The objects that are hidden while the room is edited.</summary>
    public List<SceneObject> disableDuringEditing = [];

    /// <summary>The people who come in when the room is open to visitors.</summary>
    internal GalleryVisitors visitors = null!;

    /// <summary>The dust sheets that cover a room which isn't bought yet.</summary>
    public ModelView dustSheets = null!;
    internal GalleryRoomStyle roomStyle = null!;

    /// <summary>The shelves, platforms and pedestals of the room, by their colliders.</summary>
    public readonly Dictionary<BoxCollider, SpaceGridObject> spaceGridObjects = [];

    /// <summary>The items of the room, by the models that show them.</summary>
    public readonly Dictionary<ItemView, ItemGridObject> itemGridObjects = [];

    /// <summary>The models of the room's items, by the ids of the items.</summary>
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
    protected override void OnEnabled() => ItemNetworthTooltip.ShowRoomLabels(roomNumber, isShown: true);

    protected override void OnDisabled() => ItemNetworthTooltip.ShowRoomLabels(roomNumber, isShown: false);

    public GalleryRoomData? GetRoomData() => GameData.Galleries.selectedGallery?.GetRoom(roomNumber);

    /// <summary>Returns the name under which the skins of this room are stored.</summary>
    public string GetNumberAsPlacementInfo() => $"room{roomNumber}";

    // --- opening it

    /// <summary>Builds the grid, the items and the skins of the room. Completes when all of them are in place.</summary>
    public async Task Initialize(int roomNumber)
    {
        this.roomNumber = roomNumber;
        itemSpawner = new();
        skinSpawner.LampColour = roomStyle.LampColour;
        gridDrawer.SetGridEnabled(false);
        CreateSpaces();
        UpdateDustSheets();

        // an empty room gets a button that invites the player to fill it
        UpdatePin(doShow: true);
        await Task.WhenAll(SpawnInitialItems(), SpawnSkins());
    }

    /// <summary>Finds the shelves, platforms and pedestals of the room, and creates the grid on which items are placed there.</summary>
    void CreateSpaces()
    {
        foreach (var spaceObject in auctionSpaces.Children)
            foreach (var box in spaceObject.GetAllInBranch<BoxCollider>(withInactive: true))
                spaceGridObjects[box] = new(spaceObject, box, parent: Object);

        foreach (var space in spaceGridObjects.Values)
        {
            gridDrawer.SpawnGridForSpace(space);
            ReduceColliderToSurface(space);
        }
    }

    /// <summary>
    /// Reduces the collider of a shelf, platform or pedestal to a flat plate on its surface, so that a touch hits the surface and not the air above it.
    /// </summary>
    void ReduceColliderToSurface(SpaceGridObject space)
    {
        // until now, the collider is the free space above the surface
        var box = space.collider;
        var surfaceHeight = box.Centre.Y - box.Size.Y / 2;

        var grid = space.gridRange;
        var gridMiddle = ConvertToLocalPosition(positionInRoom: new(grid.MiddleX, 0, grid.MiddleZ), box.Object);
        box.Centre = gridMiddle with { Y = surfaceHeight };
        box.Size = new(grid.Width, 0, grid.Depth);
    }

    /// <summary>Converts a position that is relative to the room into one that is relative to an object in the room.</summary>
    Vector3 ConvertToLocalPosition(Vector3 positionInRoom, SceneObject target) => Object.Position - target.Position + positionInRoom;

    /// <summary>Adds the saved items to the room, a few in each frame, so that the game doesn't stutter.</summary>
    async Task SpawnInitialItems()
    {
        if (GetRoomData() is not { } room)
            return;

        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(GalleryRoomFactory.GetRoomModelsInDefaultState(room)));
        var handledItemCount = 0;
        foreach (var savedItem in room.itemsData.ToArray())
        {
            if (IsDestroyed)
                return;

            var view = await SpawnItem(savedItem.itemData, spawnInvisible: true);
            if (view is not null)
                PlaceSavedItem(view, savedItem, room);

            handledItemCount++;
            if (handledItemCount % ItemsPerFrame == 0)
                await HelperCore.WaitAtLeastOneFrame();
        }
    }

    /// <summary>Moves an item to its saved position, and shows it.</summary>
    void PlaceSavedItem(ItemView view, GalleryItemData savedItem, GalleryRoomData room)
    {
        var item = itemGridObjects[view];
        item.SetRotation(savedItem.itemRotation, isInitialRotation: true);
        MoveToSavedPosition(item, savedItem);
        room.UpdateItem(savedItem.itemData, item.transform.LocalPosition, item.GetRotation());
        view.SetVisibility(true, rendererOnly: true);
    }

    /// <summary>Puts an item on the shelf, platform or pedestal at its saved position, and notes which grid cells it covers there.</summary>
    void MoveToSavedPosition(ItemGridObject item, GalleryItemData savedItem)
    {
        // saved positions are relative to the room
        var position = savedItem.itemPosition + Object.Position;
        var itemCentre = position with { Y = position.Y + item.gridSize.Y / 2 };
        var space = FindSpaceBelow(itemCentre);
        if (space is not null)
            position.Y = space.SurfaceHeight;
        else
        {
            Log.Warning($"Couldn't determine gallery space for {savedItem.itemData.playerItemId}-{savedItem.itemData.itemConfigId}, "
                + "choosing one arbitrarily.");
            space = spaceGridObjects.Values.First();
        }

        item.SetPosition(position, space, clampToLimits: false, isWorld: true, isInitialPosition: true);
        item.CacheSizes();
        gridDrawer.NoteCoveredCells(item, space);
    }

    /// <summary>Returns the highest shelf, platform or pedestal below a point, or null if there is none.</summary>
    SpaceGridObject? FindSpaceBelow(Vector3 point)
    {
        SpaceGridObject? highestSpace = null;
        foreach (var space in spaceGridObjects.Values)
        {
            var surface = space.collider.WorldBounds;
            var isPointAbove = surface.Min.Y <= point.Y
                && surface.Min.X <= point.X && point.X <= surface.Max.X
                && surface.Min.Z <= point.Z && point.Z <= surface.Max.Z;
            if (!isPointAbove)
                continue;

            var isHigher = highestSpace is null || surface.Min.Y > highestSpace.collider.WorldBounds.Min.Y;
            if (isHigher)
                highestSpace = space;
        }

        return highestSpace;
    }

    // --- items

    /// <summary>Adds the model of an item to the room. Returns null if the item is already there.</summary>
    /// <param name="item">The item; null chooses a random one.</param>
    /// <param name="spawnInvisible">True for a saved item, which stays invisible until it is at its saved position.</param>
    public async Task<ItemView?> SpawnItem(RuntimeItemData? item, bool spawnInvisible)
    {
        item ??= CreateRandomItem();

        // SpawnInitialItems has already built the models of all saved items
        var isSavedItem = spawnInvisible;
        if (!isSavedItem)
            await GalleryRoomFactory.BuildModelInBackground(item.itemConfigId);
        if (IsDestroyed)
            return null;

        if (itemIdViews.ContainsKey(item.playerItemId))
        {
            Log.Error($"Item id {item.playerItemId} is repeated, will remove item.");
            return null;
        }

        var view = CreateItemModel(item);
        view.SetVisibility(!spawnInvisible, rendererOnly: true);
        AddToGrid(view, item.playerItemId);
        if (GameData.Galleries.networthTooltipsEnabled)
            SpawnNetworthTooltip(view);
        return view;
    }

    static RuntimeItemData CreateRandomItem() =>
        GameData.Items.CreateRuntimeItemById(RandomUtils.GetRandomFromList(GameData.Items.items).Data.id);

    ItemView CreateItemModel(RuntimeItemData item)
    {
        var view = itemSpawner.SpawnItem(item, offScreenTransform);
        GalleryRoomFactory.SetDisplaySizeAndRotation(view);
        return view;
    }

    void AddToGrid(ItemView view, string playerItemId)
    {
        var gridObject = new ItemGridObject(view.Object, view.GetCollider()!, view, Object);
        if (!DoesItemFitGallery(gridObject))
            Log.Error($"Item id {playerItemId} cant fit the gallery");
        itemGridObjects[view] = gridObject;
        itemIdViews[playerItemId] = view;
    }

    /// <summary>Returns whether the room has a place that is large enough for the item.</summary>
    public bool DoesItemFitGallery(ItemGridObject item) => spaceGridObjects.Values.Any(space => space.DoesItemFit(item));

    /// <summary>Removes an item from the room. Its model shrinks and disappears.</summary>
    public void DeleteItem(ItemView view)
    {
        var item = itemGridObjects[view];
        gridDrawer.DeleteItem(item);
        itemGridObjects.Remove(view);
        itemIdViews.Remove(view.itemData!.playerItemId);

        // the player can't tap the item any more
        view.GetCollider()!.Enabled = false;
        item.transform.TweenScale(Vector3.Zero, seconds: 0.2f, Ease.QuadIn).OnEnd = item.transform.Destroy;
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

    /// <summary>Shows the room through the next camera for editing.</summary>
    public void ChangeEditCamera()
    {
        currentEditCamera = (currentEditCamera + 1) % editCameras.Count;
        GoToEditCamera();
    }

    // --- pages

    /// <summary>Adapts the room to the page that opens.</summary>
    void ChangePage(string page)
    {
        var isEditing = GalleryPageNames.IsEditorPage(page);
        UpdatePin(doShow: page == GalleryPageNames.OwnGallery);
        UpdateDisableDuringEditing(isEditing);
        OnEditModeChanged.Invoke(isEditing);
    }

    /// <summary>Shows the button that starts the editing, if this is wanted and the player's own room is empty.</summary>
    public void UpdatePin(bool doShow)
    {
        var isOwnGallery = GameData.Galleries.selectedGallery?.galleryType == GalleryType.Edit;
        var isEmptyRoom = GetRoomData() is { IsEmpty: true, bought: true };
        pinButton?.SetActive(doShow && isOwnGallery && isEmptyRoom);
    }

    public void UpdateDisableDuringEditing(bool isEditing) => disableDuringEditing.ForEach(target => target.SetActive(!isEditing));

    public void GoToEditMode()
    {
        Send(new TriggerChangePage(GalleryPageNames.RoomEditing));
        GameData.Galleries.OnClickEditPin();
    }

    /// <summary>Shows the skins that the player has chosen for this room.</summary>
    public Task SpawnSkins()
    {
        var skins = GameData.Get<RuntimePlayerSkinsScriptable>().Data;
        return skinSpawner.ApplySkins(skins.GetAppliedSkinsByGalleryRoom(SkinType.INTERN_GALLERY, GetNumberAsPlacementInfo()));
    }

    // --- dust sheets

    void UpdateDustSheets() => dustSheets.Object.SetActive(GetRoomData()?.bought == false);

    /// <summary>Removes the dust sheets one after another. Called after the room was bought.</summary>
    public void RemoveDustSheets() => StartRoutine(AnimateDustSheets());

    /// <summary>Lets the sheets fly away, one shortly after the other.</summary>
    IEnumerator AnimateDustSheets()
    {
        dustSheets.Object.SetActive(true);
        foreach (var part in dustSheets.Model.Parts)
        {
            var sheet = dustSheets.FindPart(part.Name);
            var isParentOfSheets = sheet == dustSheets.Object;
            if (sheet is null || isParentOfSheets)
                continue;

            LetFlyAway(sheet);
            yield return new WaitSeconds(UnveilDelay);
        }

        yield return new WaitSeconds(UnveilSeconds);
        dustSheets.Object.SetActive(false);
    }

    /// <summary>Lets a sheet fly up and to the front, away from the middle of the room. It becomes narrower and longer on its way.</summary>
    static void LetFlyAway(SceneObject sheet)
    {
        var sidewaysMovement = sheet.LocalPosition.X * 0.4f;
        var movement = new Vector3(sidewaysMovement, UnveilHeight, 1.5f);
        sheet.TweenLocalPosition(sheet.LocalPosition + movement, UnveilSeconds, Ease.QuadIn);
        sheet.TweenScale(new(0.3f, 1.3f, 0.3f), UnveilSeconds, Ease.QuadIn);
    }

    // --- net worth labels

    public void SpawnNetworthTooltips()
    {
        foreach (var view in itemGridObjects.Keys)
            SpawnNetworthTooltip(view);
    }

    /// <summary>Adds a label with the net worth of an item.</summary>
    public void SpawnNetworthTooltip(ItemView view)
    {
        if (GameData.Galleries.tooltipParent.NullIfDestroyed() is { } parent && GetRoomData() is { } room)
            ItemNetworthTooltip.LabelTemplate.Take(parent).Initialize(view, room);
    }

    /// <summary>Removes the net worth labels of all rooms.</summary>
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
