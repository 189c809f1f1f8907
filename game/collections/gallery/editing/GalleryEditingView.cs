namespace Vantor;

/// <summary>
/// Lets the player edit the current room by touch: add items from the storage, move, turn and remove them. Enabled only while a room is edited.
/// </summary>
public class GalleryEditingView : Component
{
    /// <summary>The time from opening an empty room until the storage opens by itself.</summary>
    const int OpenStorageMilliseconds = 500;
    const float QuarterTurn = 90;

    // how high a dragged item is above the ground, in metres: at the first moment, and after it was lifted
    const float FirstDragHeight = 0.01f, DragHeight = 0.22f;
    const float LiftSeconds = 0.12f, LowerSeconds = 0.16f;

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

    /// <summary>Value of <see cref="IsDragging"/>.</summary>
    bool draggingItem;

    /// <summary>True if the selected item has just come from the storage.</summary>
    bool editingNewItem;

    /// <summary>The position and rotation that the selected item had before the player moved it.</summary>
    Vector3 previousPosition;
    Quaternion previousRotation = Quaternion.Identity;

    /// <summary>The collider of the shelf, platform or pedestal on which the selected item stands.</summary>
    BoxCollider? currentSpaceCollider;

    /// <summary>The distance on the screen from the dragged item to the finger, in pixels.</summary>
    Vector2 initialTouchDiff;

    /// <summary>The item that the player has selected in the room; null for none.</summary>
    public ItemView? currentItem { get; private set; }

    /// <summary>True while a finger drags the selected item.</summary>
    bool IsDragging { get => draggingItem; set => draggingItem = value; }

    static GalleryRoomData? Room => GameData.Galleries.selectedGallery?.GetCurrentRoom();

    public GridDrawer? gridDrawer => galleryView.GridDrawer;

    /// <summary>The selected item on the room's grid.</summary>
    ItemGridObject? CurrentGridItem => currentItem is { } item ? galleryView.itemGridObjects?.GetValueOrDefault(item) : null;

    /// <summary>The shelf, platform or pedestal on which the selected item stands.</summary>
    SpaceGridObject? CurrentSpace => currentSpaceCollider is { } box ? galleryView.spaceGridObjects?.GetValueOrDefault(box) : null;

    protected override void OnCreated() => listeners
        .Add<TriggerAddGalleryItem>(add => AddFromInventory(add.runtimeItemData).Forget())
        .Add<OnItemCellClicked>(click => AddFromInventory(click.itemCell.runtimeItemData!).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Begins to edit the current room. In an empty room, the storage opens by itself.</summary>
    protected override void OnEnabled()
    {
        GameData.InputState.lockCameraInputs = false;
        gridDrawer?.SetGridEnabled(true);
        publishButton.SetEnabled(true);
        hasChanges = false;
        IsDragging = false;

        // a new item belongs to the first space until it is dragged to another one
        currentSpaceCollider = galleryView.spaceGridObjects?.Keys.FirstOrDefault();

        if (Room?.IsEmpty == true)
            OpenStorageLater().Forget();
    }

    /// <summary>Opens the storage after a moment, unless the player has selected an item meanwhile.</summary>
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
        IsDragging = false;
    }

    // --- touches

    protected override void OnStep()
    {
        var touches = World.Input.Touches;
        if (touches.Count == 1)
            HandleTouch(touches[0]);
        else if (IsDragging)
        {
            // there is a second finger, or the window has lost the focus
            StopDragging();
        }
    }

    /// <summary>Selects an item when a finger touches it, and drags it with the finger. A touch beside all items ends the selection.</summary>
    void HandleTouch(in Touch touch)
    {
        switch (touch.State)
        {
            case TouchState.Began when CanSelectAt(touch.Position):
                var touchedItem = FindItemAt(touch.Position);
                SelectAndDrag(touchedItem);
                break;
            case TouchState.Moved when IsDragging && currentItem is not null:
                HandleDrag();
                break;
            case TouchState.Ended or TouchState.Cancelled when IsDragging:
                StopDragging();
                break;
        }
    }

    /// <summary>Returns whether a touch at this point counts for the room: not on a button, and not while an item is being added.</summary>
    bool CanSelectAt(Vector2 screenPosition) =>
        !addRunner.IsBusy && !World.Ui.Input.IsTapIgnored && !World.Ui.Input.IsOverInterface(screenPosition);

    void StopDragging()
    {
        IsDragging = false;
        LowerItem();
    }

    /// <summary>Returns the item under the finger, or an item close beside the finger.</summary>
    ItemView? FindItemAt(Vector2 screenPosition)
    {
        var ray = World.Cameras.GetRay(screenPosition);
        if (World.Colliders.CastRayAtBoxes(ray, touchableLayers) is not { } hit)
            return null;

        var hasHitItem = hit.HitObject.Layer == (int)LayerType.ITEM;
        return hasHitItem ? hit.FindComponent<ItemView>() : FindItemInGridCell(hit.Collider, hit.Point);
    }

    /// <summary>Returns an item that covers the grid cell at a point of a shelf, platform or pedestal, or null.</summary>
    ItemView? FindItemInGridCell(BoxCollider spaceCollider, Vector3 point)
    {
        var space = galleryView.spaceGridObjects?.GetValueOrDefault(spaceCollider);
        var itemsInCell = space is null ? null : gridDrawer?.GetItemsAtPosition(space, point);
        if (itemsInCell is null || itemsInCell.Count == 0)
            return null;

        // the selected item stays selected if it shares the cell with others
        var isCurrentItemInCell = itemsInCell.Exists(item => item.itemView == currentItem);
        return isCurrentItemInCell ? currentItem : itemsInCell[0].itemView;
    }

    /// <summary>Selects the touched item and starts to drag it. If no item was touched, ends the selection.</summary>
    void SelectAndDrag(ItemView? touchedItem)
    {
        var gridItem = touchedItem is null ? null : galleryView.itemGridObjects?.GetValueOrDefault(touchedItem);
        if (gridItem is null)
        {
            EndSelection();
            return;
        }

        var isAlreadySelected = touchedItem == currentItem;
        if (!isAlreadySelected)
        {
            StartEditingItem(gridItem.itemView, isNew: false);
            currentSpaceCollider = gridItem.spaceGridObject?.collider;
            UpdateGridAndUI();
        }

        StartDraggingCurrentItem();
    }

    /// <summary>Starts to drag the selected item, which keeps its distance from the finger.</summary>
    public void StartDraggingCurrentItem()
    {
        if (CurrentGridItem is not { } item)
            return;

        IsDragging = true;
        var screenPosition = World.Cameras.WorldToScreen(item.transform.Position);
        initialTouchDiff = World.Input.PointerPosition - new Vector2(screenPosition.X, screenPosition.Y);
    }

    /// <summary>Moves the dragged item to the grid cell below the finger, or to the nearest one on which it fits.</summary>
    public void HandleDrag()
    {
        if (CurrentGridItem is not { } item)
            return;
        if (galleryView.spaceGridObjects is not { } spaces)
            return;

        LiftItem(item);

        // the finger keeps its distance from the middle of the item
        var itemScreenPosition = World.Input.PointerPosition - initialTouchDiff;
        var ray = World.Cameras.GetRay(itemScreenPosition);
        var (space, point) = FindTargetSpace(item, spaces, ray);
        if (space is null)
            return;

        currentSpaceCollider = space.collider;
        var hasMoved = item.DragTo(point with { Y = space.SurfaceHeight }, space);
        if (!hasMoved)
            return;

        hasChanges = true;
        UpdateGridAndUI();
    }

    /// <summary>
    /// Returns the shelf, platform or pedestal to which the ray points, and the point there. If the item doesn't fit there, returns the nearest place that is
    /// large enough, or null if there is none.
    /// </summary>
    (SpaceGridObject? Space, Vector3 Point) FindTargetSpace(ItemGridObject item, Dictionary<BoxCollider, SpaceGridObject> spaces, in Ray ray)
    {
        if (World.Colliders.CastRayAtBoxes(ray, spaceLayer) is { } hit)
        {
            // the ray points to another room if this room doesn't have the space
            if (!spaces.TryGetValue(hit.Collider, out var hitSpace))
                return (null, default);

            if (hitSpace.DoesItemFit(item))
                return (hitSpace, hit.Point);
        }

        return FindNearestSpace(item, spaces.Values, ray);
    }

    /// <summary>Returns the shelf, platform or pedestal that is nearest to the ray and large enough for the item, and the nearest point on it.</summary>
    static (SpaceGridObject? Space, Vector3 Point) FindNearestSpace(ItemGridObject item, IEnumerable<SpaceGridObject> spaces, in Ray ray)
    {
        (SpaceGridObject? Space, Vector3 Point) nearest = default;
        var smallestDistance = float.MaxValue;
        foreach (var space in spaces)
        {
            if (!space.DoesItemFit(item))
                continue;
            if (ray.FindDistanceTo(space.SurfaceHeight) is not { } rayLength)
                continue;

            // the point at which the ray would hit the surface if the surface were large enough
            var rayPoint = ray.GetPoint(rayLength);
            var spacePoint = space.collider.WorldBounds.GetClosestPoint(rayPoint);
            var distance = Vector3.Distance(rayPoint, spacePoint);
            if (distance >= smallestDistance)
                continue;

            smallestDistance = distance;
            nearest = (space, spacePoint);
        }

        return nearest;
    }

    // --- the selected item

    /// <summary>Selects an item, and stores its position, so that the player can move it back.</summary>
    public void StartEditingItem(ItemView item, bool isNew)
    {
        // leaves the previously selected item where it is
        ConfirmItem(keepPage: true);
        inventory.Close();
        GameData.InputState.lockCameraInputs = true;

        currentItem = item;
        editingNewItem = isNew;
        var itemObject = CurrentGridItem!.transform;
        previousPosition = itemObject.LocalPosition;
        previousRotation = itemObject.LocalRotation;
        Send(new TriggerChangePage(GalleryPageNames.ItemEditing));
    }

    /// <summary>Leaves the selected item where it is, and opens the page without a selected item.</summary>
    void EndSelection() => ConfirmItem(keepPage: false);

    /// <summary>Ends the selection, and stores the item's new position in the room's data.</summary>
    /// <param name="keepPage">True if another item is selected next, so that the page stays the same.</param>
    public void ConfirmItem(bool keepPage)
    {
        if (currentItem is null)
            return;
        if (CurrentGridItem is not { } gridItem)
            return;

        LowerItem();
        Room?.UpdateItem(currentItem.itemData!, gridItem.transform.LocalPosition, gridItem.GetRotation());
        gridDrawer?.DeselectItem(gridItem, CurrentSpace);
        FinishEditingItem(keepPage);
    }

    /// <summary>Ends the selection. Opens the page without a selected item, unless another item is selected next.</summary>
    public void FinishEditingItem(bool keepPage)
    {
        currentItem = null;
        IsDragging = false;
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
            MoveToStorage(currentItem!, evenIfFull: true);
            return;
        }

        item.transform.LocalPosition = previousPosition;
        item.transform.LocalRotation = previousRotation;
        EndSelection();
    }

    /// <summary>Turns the selected item by 90 degrees. If it is too large for its shelf or platform that way, turns it further.</summary>
    public void RotateItem()
    {
        if (CurrentGridItem is not { } item)
            return;
        if (CurrentSpace is not { } space)
            return;

        hasChanges = true;

        // after the fourth turn, the item has its old rotation again
        for (var turn = 1; turn <= 4; turn++)
        {
            item.TurnFurther(QuarterTurn);
            var isSmallEnough = space.DoesItemFit(item);
            if (!isSmallEnough)
                continue;

            item.MoveAwayFromEdges(space);
            break;
        }

        UpdateGridAndUI();
    }

    /// <summary>
    /// Moves the buttons to the selected item, and marks the grid cells under it. Disables the button that publishes the room while items overlap.
    /// </summary>
    public void UpdateGridAndUI()
    {
        if (CurrentGridItem is { } item)
        {
            item.UpdateGridRange();
            MoveButtonsTo(item.gridRange);
            gridDrawer?.MarkSelectedItem(item, CurrentSpace);
        }

        var hasOverlap = gridDrawer?.IsGridValid() == false;
        publishButton.SetEnabled(!hasOverlap);
    }

    /// <summary>Moves the buttons for the selected item to the left and right end of the item's front side.</summary>
    void MoveButtonsTo(in GridRange range) =>
        editItemMenu.UpdatePosition(leftX: range.minRealBoundX, rightX: range.maxRealBoundX, bottomY: range.y, bottomZ: range.maxRealBoundZ);

    /// <summary>Lifts the item a little above its shadow while it is dragged.</summary>
    void LiftItem(ItemGridObject item)
    {
        if (item.liftHeight > 0)
            return;

        // the small first step marks the item as lifted, so that the animation starts only once
        item.SetLiftHeight(FirstDragHeight);
        this.TweenValue(() => item.liftHeight, DragHeight, item.SetLiftHeight, LiftSeconds);
    }

    /// <summary>Stops the animation that lifts or lowers an item.</summary>
    void StopHeightAnimation() => World.Tweens.Kill(this);

    /// <summary>Lowers the item to the ground after dragging.</summary>
    void LowerItem()
    {
        StopHeightAnimation();
        if (CurrentGridItem is not { liftHeight: > 0 } item)
            return;

        this.TweenValue(() => item.liftHeight, 0, item.SetLiftHeight, LowerSeconds, Ease.QuadIn);
        HelperCore.TriggerAudio(AudioList.HAUL_ADD_ITEM);
    }

    // --- between storage and room

    /// <summary>
    /// Adds an item from the storage to the room. Adds only one item at a time, because two simultaneous calls could exceed the room's limit.
    /// </summary>
    Task AddFromInventory(RuntimeItemData item) => addRunner.RunUnlessBusy(() => AddAndSelect(item));

    /// <summary>Adds an item from the storage to the room and selects it, or opens a popup with the reason why this isn't possible.</summary>
    async Task AddAndSelect(RuntimeItemData item)
    {
        // does nothing if the same touch has already dragged this item into the room
        var isInStorage = GameData.Inventory.itemsData.Exists(stored => stored.playerItemId == item.playerItemId);
        if (!IsActiveAndEnabled || !isInStorage)
            return;

        if (Room?.HasSpace != true)
        {
            OpenPopupGalleryIsFull();
            return;
        }

        // vehicles never fit
        var view = GalleryData.IsItemAllowed(item) ? await AddGalleryItem(item, mustFit: true) : null;
        if (view is null)
        {
            OpenPopupItemTooBig();
            return;
        }

        StartEditingItem(view, isNew: true);
        PlaceBelowFinger();
    }

    /// <summary>
    /// Moves the selected new item to the point that the player has touched last. If the finger is still on the screen, it drags the item from now on.
    /// </summary>
    void PlaceBelowFinger()
    {
        IsDragging = World.Input.Touches.Count > 0;
        initialTouchDiff = Vector2.Zero;
        HandleDrag();
        UpdateGridAndUI();
        if (!IsDragging)
            LowerItem();
    }

    /// <summary>Moves an item from the storage to the room. Returns null if the item stays in the storage.</summary>
    /// <param name="mustFit">True to leave the item in the storage if it fits nowhere in the room. False to add it anyway.</param>
    public async Task<ItemView?> AddGalleryItem(RuntimeItemData item, bool mustFit = false)
    {
        var view = await galleryView.SpawnItem(item);
        if (view is null)
            return null;
        if (Room is not { } room)
            return null;

        // the item's size is known only after its model was loaded
        var isTooLarge = mustFit && !FitsInCurrentRoom(view);
        if (isTooLarge)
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

    /// <summary>Returns whether the room has a shelf, platform or pedestal that is large enough for the item.</summary>
    bool FitsInCurrentRoom(ItemView view)
    {
        var room = galleryView.GetCurrentRoomView();
        return room is null || room.DoesItemFitGallery(room.itemGridObjects[view]);
    }

    /// <summary>Moves the selected item back to the storage.</summary>
    public void DeleteItem()
    {
        if (currentItem is null)
            return;

        hasChanges = true;
        MoveToStorage(currentItem, evenIfFull: false);
    }

    /// <summary>Moves an item from the room back to the storage. If the storage is full, opens a popup instead.</summary>
    /// <param name="evenIfFull">True to move the item even if the storage is full.</param>
    public void MoveToStorage(ItemView item, bool evenIfFull) => DeleteItem(item, ignoreSpace: evenIfFull);

    /// <summary>Moves an item from the room back to the storage. If the storage is full, opens a popup instead.</summary>
    /// <param name="ignoreSpace">True to move the item even if the storage is full.</param>
    public void DeleteItem(ItemView itemToDelete, bool ignoreSpace)
    {
        if (!ignoreSpace && !GameData.Inventory.HasSpace())
        {
            OpenPopupInventoryIsFull();
            return;
        }

        StopHeightAnimation();
        var itemData = itemToDelete.itemData!;
        Room?.RemoveItem(itemData);
        Room?.CalculateNetworth();
        GameData.Inventory.AddItem(itemData);
        galleryView.DeleteItem(itemToDelete);

        HelperCore.TriggerAudio(AudioList.GALLERY_REMOVE_ITEM);
        FinishEditingItem(keepPage: false);
        UpdateGridAndUI();
    }

    public static void OpenPopupGalleryIsFull() => Send(new TriggerOpenPopup(GalleryPageNames.RoomFullPopup));

    public static void OpenPopupInventoryIsFull() => InventoryFullPopup.Open();

    public static void OpenPopupItemTooBig() => Send(new TriggerOpenPopup(GalleryPageNames.ItemTooBigPopup));
}
