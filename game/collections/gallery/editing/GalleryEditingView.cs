namespace Vantor;

/// <summary>
/// Lets the player edit the current room by touch: add items from the storage, move, turn and remove them. Enabled only while a room is edited.
/// </summary>
public class GalleryEditingView : Component
{
    const int OpenStorageMilliseconds = 500;
    const float QuarterTurn = 90, DragHeight = 0.22f, FirstDragHeight = 0.01f, LiftSeconds = 0.12f, LowerSeconds = 0.16f;

    static readonly int touchableLayers = HelperRaycast.GetLayerMask([LayerType.ITEM, LayerType.AUCTION_SPACE]),
        spaceLayer = HelperRaycast.GetLayerMask([LayerType.AUCTION_SPACE]);

    public GalleryItemEditMenu editItemMenu = null!;
    public NewInventory inventory = null!;
    public GalleryView galleryView = null!;
    public ButtonUI publishButton = null!;

    /// <summary>True if an item was added, moved, turned or removed since the editing began.</summary>
    public bool hasChanges;

    readonly Listeners listeners = new();
    readonly SingleTaskRunner addRunner = new();
    bool draggingItem, editingNewItem;
    Vector3 previousPosition;
    Quaternion previousRotation = Quaternion.Identity;
    BoxCollider? currentSpaceCollider;
    Vector2 initialTouchDiff;

    /// <summary>The item that the player has selected in the room; null for none.</summary>
    public ItemView? currentItem { get; private set; }

    static GalleryRoomData? Room => GameData.Galleries.selectedGallery?.GetCurrentRoom();

    public GridDrawer? gridDrawer => galleryView.GridDrawer;

    ItemGridObject? CurrentGridItem => currentItem is { } item ? galleryView.itemGridObjects?.GetValueOrDefault(item) : null;

    SpaceGridObject? CurrentSpace => currentSpaceCollider is { } box ? galleryView.spaceGridObjects?.GetValueOrDefault(box) : null;

    protected override void OnCreated() => listeners.Add<TriggerAddGalleryItem>(add => AddFromInventory(add.runtimeItemData).Forget())
        .Add<OnItemCellClicked>(click => AddFromInventory(click.itemCell.runtimeItemData!).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled()
    {
        GameData.InputState.lockCameraInputs = false;
        gridDrawer?.SetGridEnabled(true);
        publishButton.SetEnabled(true);
        hasChanges = draggingItem = false;
        currentSpaceCollider = galleryView.spaceGridObjects?.Keys.FirstOrDefault();
        if (Room is { IsEmpty: true })
            OpenStorageLater().Forget();
    }

    async Task OpenStorageLater()
    {
        await Wait.Milliseconds(OpenStorageMilliseconds);
        if (IsActiveAndEnabled && currentItem is null)
            inventory.Open();
    }

    protected override void OnDisabled()
    {
        gridDrawer?.SetGridEnabled(false);
        GameData.InputState.lockCameraInputs = false;
        currentItem = null;
        draggingItem = false;
    }

    // --- touches

    protected override void OnStep()
    {
        if (World.Input.Touches is [var touch])
            HandleTouch(touch);
        // puts the item down if a second finger touches the screen, or if the finger has disappeared because the window has lost the focus
        else if (draggingItem)
            StopDragging();
    }

    void HandleTouch(in Touch touch)
    {
        if (touch.State == TouchState.Began)
        {
            if (!addRunner.IsBusy && !World.Ui.Input.IsTapIgnored && !World.Ui.Input.IsOverInterface(touch.Position))
                SelectItem(FindTarget(touch.Position));
        }
        else if (touch.State == TouchState.Moved && draggingItem && currentItem is not null)
            HandleDrag();
        else if (touch.State is TouchState.Ended or TouchState.Cancelled && draggingItem)
            StopDragging();
    }

    void StopDragging()
    {
        draggingItem = false;
        LowerItem();
    }

    /// <summary>Returns the item under the finger, or an item that covers the grid cell there.</summary>
    ItemView? FindTarget(Vector2 screenPosition)
    {
        if (World.Colliders.CastRayAtBoxes(World.Cameras.GetRay(screenPosition), touchableLayers) is not { } hit)
            return null;
        if (hit.HitObject.Layer == (int)LayerType.ITEM)
            return hit.FindComponent<ItemView>();
        if (galleryView.spaceGridObjects?.GetValueOrDefault(hit.Collider) is not { } space
            || gridDrawer?.GetItemsAtPosition(space, hit.Point) is not [var first, ..] items)
            return null;

        return items.Exists(item => item.itemView == currentItem) ? currentItem : first.itemView;
    }

    void SelectItem(ItemView? target)
    {
        if (target is null || galleryView.itemGridObjects?.GetValueOrDefault(target) is not { } item)
        {
            ConfirmItem(keepPage: false);
            return;
        }

        if (target != currentItem)
        {
            StartEditingItem(target, isNew: false);
            currentSpaceCollider = item.spaceGridObject?.collider;
            UpdateGridAndUI();
        }

        StartDraggingCurrentItem();
    }

    /// <summary>Starts to drag the selected item, which keeps its distance from the finger.</summary>
    public void StartDraggingCurrentItem()
    {
        if (CurrentGridItem is not { } item)
            return;

        draggingItem = true;
        var screenPosition = World.Cameras.WorldToScreen(item.transform.Position);
        initialTouchDiff = World.Input.PointerPosition - new Vector2(screenPosition.X, screenPosition.Y);
    }

    public void HandleDrag()
    {
        if (CurrentGridItem is not { } item || galleryView.spaceGridObjects is not { } spaces)
            return;

        LiftItem(item);
        var ray = World.Cameras.GetRay(World.Input.PointerPosition - initialTouchDiff);
        SpaceGridObject? space = null;
        var point = Vector3.Zero;
        if (World.Colliders.CastRayAtBoxes(ray, spaceLayer) is { } hit)
        {
            if (!spaces.TryGetValue(hit.Collider, out var hitSpace))
                return;
            point = hit.Point;
            space = hitSpace.DoesItemFit(item) ? hitSpace : null;
        }

        space ??= FindNearestSpace(item, spaces.Values, ray, ref point);
        if (space is null)
            return;

        currentSpaceCollider = space.collider;
        if (!item.SetPosition(point with { Y = space.gridRange.y }, space, clampToLimits: true, isWorld: true, isInitialPosition: false))
            return;

        hasChanges = true;
        UpdateGridAndUI();
    }

    /// <summary>
    /// Returns the shelf, platform or pedestal that is nearest to the pointer and large enough for the item.
    /// Sets <paramref name="point"/> to the nearest position on it.
    /// </summary>
    static SpaceGridObject? FindNearestSpace(ItemGridObject item, IEnumerable<SpaceGridObject> spaces, in Ray ray, ref Vector3 point)
    {
        SpaceGridObject? found = null;
        var nearest = float.MaxValue;
        foreach (var space in spaces)
        {
            if (!space.DoesItemFit(item) || ray.FindDistanceTo(space.gridRange.y) is not { } distance)
                continue;
            var crossing = ray.GetPoint(distance);
            var closest = space.collider.WorldBounds.GetClosestPoint(crossing);
            if (Vector3.Distance(crossing, closest) is var separation && separation < nearest)
            {
                nearest = separation;
                found = space;
                point = closest;
            }
        }

        return found;
    }

    // --- the selected item

    public void StartEditingItem(ItemView item, bool isNew)
    {
        ConfirmItem(keepPage: true);
        inventory.Close();
        currentItem = item;
        GameData.InputState.lockCameraInputs = true;
        var holder = CurrentGridItem!.transform;
        previousPosition = holder.LocalPosition;
        previousRotation = holder.LocalRotation;
        editingNewItem = isNew;
        Send(new TriggerChangePage(GalleryPageNames.ItemEditing));
    }

    /// <summary>Ends the selection, and leaves the item where it is.</summary>
    /// <param name="keepPage">True if another item is selected next, so that the page stays the same.</param>
    public void ConfirmItem(bool keepPage)
    {
        if (currentItem is null || CurrentGridItem is not { } item)
            return;

        LowerItem();
        Room?.UpdateItem(currentItem.itemData!, item.transform.LocalPosition, item.GetRotation());
        gridDrawer?.DeselectItem(item, CurrentSpace);
        FinishEditingItem(keepPage);
    }

    public void FinishEditingItem(bool keepPage)
    {
        currentItem = null;
        draggingItem = false;
        GameData.InputState.lockCameraInputs = false;
        if (!keepPage)
            Send(new TriggerChangePage(GalleryPageNames.RoomEditing));
    }

    /// <summary>Moves the selected item back to where it was: to its old position, or to the storage if it was just added.</summary>
    public void CancelItem()
    {
        if (CurrentGridItem is not { } item)
            return;

        if (editingNewItem)
        {
            DeleteItem(currentItem!, ignoreSpace: true);
            return;
        }

        item.transform.LocalPosition = previousPosition;
        item.transform.LocalRotation = previousRotation;
        ConfirmItem(keepPage: false);
    }

    /// <summary>Turns the selected item by 90 degrees. If it doesn't fit on its shelf or platform that way, turns it further.</summary>
    public void RotateItem()
    {
        if (CurrentGridItem is not { } item || CurrentSpace is not { } space)
            return;

        hasChanges = true;
        for (var turn = 1; turn <= 360 / QuarterTurn; turn++)
        {
            item.SetRotation(item.GetRotation() + QuarterTurn, isInitialRotation: false);
            item.CacheSizes();
            if (!space.DoesItemFit(item))
                continue;
            item.SetPosition(item.transform.LocalPosition, space, clampToLimits: true, isWorld: false, isInitialPosition: false);
            break;
        }

        UpdateGridAndUI();
    }

    public void UpdateGridAndUI()
    {
        if (CurrentGridItem is { } item)
        {
            item.UpdateGridRange();
            var range = item.gridRange;
            editItemMenu.UpdatePosition(range.minRealBoundX, range.maxRealBoundX, range.y, range.maxRealBoundZ);
            gridDrawer?.UpdateGrid(item, CurrentSpace, deletedItem: false, deselectedItem: false);
        }

        publishButton.SetEnabled(gridDrawer?.IsGridValid() != false);
    }

    /// <summary>Lifts the item a little above its shadow while it is dragged.</summary>
    void LiftItem(ItemGridObject item)
    {
        if (item.liftHeight > 0)
            return;
        item.SetLiftHeight(FirstDragHeight);
        this.TweenValue(() => item.liftHeight, DragHeight, item.SetLiftHeight, LiftSeconds);
    }

    /// <summary>Lowers the item to the ground after dragging.</summary>
    void LowerItem()
    {
        World.Tweens.Kill(this);
        if (CurrentGridItem is not { liftHeight: > 0 } item)
            return;

        this.TweenValue(() => item.liftHeight, 0, item.SetLiftHeight, LowerSeconds, Ease.QuadIn);
        HelperCore.TriggerAudio(AudioList.HAUL_ADD_ITEM);
    }

    // --- between storage and room

    /// <summary>
    /// Adds an item from the storage to the room. Adds only one item at a time, because two simultaneous calls could exceed the room's limit.
    /// </summary>
    Task AddFromInventory(RuntimeItemData item) => addRunner.RunUnlessBusy(async () =>
    {
        // does nothing if the same touch has already dragged this item into the room
        if (!IsActiveAndEnabled || !GameData.Inventory.itemsData.Exists(stored => stored.playerItemId == item.playerItemId))
            return;

        if (Room is not { HasSpace: true })
        {
            OpenPopupGalleryIsFull();
            return;
        }

        if (!GalleryData.IsItemAllowed(item))
        {
            OpenPopupItemTooBig();
            return;
        }

        if (await AddGalleryItem(item, mustFit: true) is not { } view)
        {
            OpenPopupItemTooBig();
            return;
        }

        StartEditingItem(view, isNew: true);

        // lets the player drag the new item only if the finger is still on the screen after the item was loaded
        draggingItem = World.Input.Touches.Count > 0;
        initialTouchDiff = Vector2.Zero;
        HandleDrag();
        UpdateGridAndUI();
        if (!draggingItem)
            LowerItem();
    });

    /// <summary>Moves an item from the storage to the room. Returns null if the item stays in the storage.</summary>
    /// <param name="mustFit">True to leave the item in the storage if it fits nowhere in the room. False to add it anyway.</param>
    public async Task<ItemView?> AddGalleryItem(RuntimeItemData item, bool mustFit = false)
    {
        if (await galleryView.SpawnItem(item) is not { } view || Room is not { } room)
            return null;

        if (mustFit && galleryView.GetCurrentRoomView()?.DoesItemFitGallery(galleryView.itemGridObjects![view]) == false)
        {
            galleryView.DeleteItem(view);
            return null;
        }

        GameData.Inventory.RemoveItem(item);
        room.AddItem(item);
        room.CalculateNetworth();
        hasChanges = true;
        return view;
    }

    /// <summary>Moves the selected item back to the storage.</summary>
    public void DeleteItem()
    {
        if (currentItem is null)
            return;
        hasChanges = true;
        DeleteItem(currentItem, ignoreSpace: false);
    }

    public void DeleteItem(ItemView itemToDelete, bool ignoreSpace)
    {
        if (!ignoreSpace && !GameData.Inventory.HasSpace())
        {
            OpenPopupInventoryIsFull();
            return;
        }

        World.Tweens.Kill(this);
        Room?.RemoveItem(itemToDelete.itemData!);
        Room?.CalculateNetworth();
        GameData.Inventory.AddItem(itemToDelete.itemData!);
        galleryView.DeleteItem(itemToDelete);
        HelperCore.TriggerAudio(AudioList.GALLERY_REMOVE_ITEM);
        FinishEditingItem(keepPage: false);
        UpdateGridAndUI();
    }

    public static void OpenPopupGalleryIsFull() => Send(new TriggerOpenPopup(GalleryPageNames.RoomFullPopup));

    public static void OpenPopupInventoryIsFull() => InventoryFullPopup.Open();

    public static void OpenPopupItemTooBig() => Send(new TriggerOpenPopup(GalleryPageNames.ItemTooBigPopup));
}
