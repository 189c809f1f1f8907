using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Shows the 3D room of the selected collection, and lets the player look at single items from close by and turn them.</summary>
public class Collection3DController : Component
{
    // radius in metres above which the camera moves back to show the whole item; all smaller items are seen from the same distance
    const float MinFramedRadius = 0.8f;

    // the distance from an item's lower edge down to the centre of its plus button, in metres
    const float PinDistanceBelow = 0.15f;

    // the speed in degrees per second below which an item stops turning
    const float MinTurningSpeed = 1;

    const float HighlightGlow = 0.28f;

    public CollectionSceneryView[] collectionSceneriesViews = [];
    public VirtualCamera itemCamera = null!;
    public SceneObject collectiond3DContainer = null!;
    public PinCollection[] pinsCollection = [];

    /// <summary>Opens the page of the selected item.</summary>
    public Action triggerItemSelectedPage = static () => { };

    /// <summary>The speed at which a drag turns the selected item, in degrees per second for each unit of the interface that the finger moves in one
    /// frame.</summary>
    public float speedRotate = 22;

    /// <summary>How fast the rotation slows down after the drag. Greater values stop it sooner.</summary>
    public float speedDeceleration = 3.2f;

    readonly Listeners listeners = new();
    AddressableInstanceAsset? collection3DInstance;
    Collection3DView? spawnedCollection3D;
    CollectionSceneryView? currentScenary;
    CollectionPositionComponent? selectedCollectionPosition;

    /// <summary>The rotation that the selected pedestal had before the player looked at its item.</summary>
    Quaternion positionOriginalRotation;

    /// <summary>How fast the selected item turns, in degrees per second.</summary>
    Vector2 currentSpeed;

    /// <summary>True while the player's finger turns the selected item.</summary>
    bool rotating;
    bool arePinsShown;

    /// <summary>The number of rooms that were loaded or removed. A room that is still loading is dropped if this number changes.</summary>
    int loadCount;

    static bool IsPageChanging => GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState;

    public Collection3DView? CollectionRoom => spawnedCollection3D;

    protected override void OnCreated() => listeners
        .Add<OnWorldTap>(OnTap)
        .Add<OnStartClick>(OnStartClick)
        .Add<OnEndClick>(_ => rotating = false)
        .Add<OnPlayerDataChanged>(_ => UpdateVisiblePins());

    /// <summary>Updates the buttons for placing items, because the player may have got a missing item from a mystery box on this page.</summary>
    void UpdateVisiblePins()
    {
        if (arePinsShown)
            UpdateSlots();
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        DespawnCollection();
    }

    public bool HasSpawnedCollection() => spawnedCollection3D is not null;

    /// <summary>Sets what happens when the player taps the button that places an item.</summary>
    public void SetPiAddItemCallback(Action<PinCollection> callback) => Array.ForEach(pinsCollection, pin => pin.SetAddItemCallback(callback));

    // --- the room

    /// <summary>Shows the room of the selected collection, or removes the shown room if no collection is selected.</summary>
    public async Task SetRunningCollection()
    {
        if (GameData.Collections.selectedSlotCollection is not { } selected)
        {
            RemoveRoom();
            return;
        }

        HelperCore.StartLoading(LoadingScreenType.MINIMAL);
        try
        {
            if (await SetCollection3D(selected))
                await ShowSpawnedCollection(selected);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.MINIMAL);
        }
    }

    void RemoveRoom()
    {
        if (!HasSpawnedCollection())
            return;

        ResetSlots();
        DespawnCollection();
    }

    /// <summary>Loads the 3D room of a collection, unless it is shown already. Returns false if another collection was requested meanwhile.</summary>
    Task<bool> SetCollection3D(CollectionItemData selected)
    {
        var address = CollectionRoomFactory.GetRoomAssetAddress(selected.collectionData.collectionId);
        var isAlreadyShown = spawnedCollection3D?.Object.Name == address;
        if (!isAlreadyShown)
            return LoadRoom(selected, address);

        spawnedCollection3D!.selectedSlotCollection = selected;
        SetCollectionCamera();
        UpdateCollection3D(updateSlotsToo: true);
        return Task.FromResult(true);
    }

    /// <summary>Loads a room and its items, and shows the room's backdrop meanwhile. Returns false if another collection was requested meanwhile.</summary>
    async Task<bool> LoadRoom(CollectionItemData collection, string address)
    {
        ShowBackdrop(collection.collectionData.rarity);
        RemoveRoom();

        loadCount++;
        var loadNumber = loadCount;
        collection3DInstance = new(address, collectiond3DContainer);

        await BuildRoomMeshes(collection.collectionData.collectionId);
        var room = await collection3DInstance.Load();
        if (room is null || IsOutdated())
            return false;

        spawnedCollection3D = room.Get<Collection3DView>()!;
        SetCollectionCamera();
        await spawnedCollection3D.LoadAllCollectionItems(collection);
        return !IsOutdated();

        bool IsOutdated() => loadNumber != loadCount || IsDestroyed;
    }

    /// <summary>Builds the models of a room on another thread, so that the game doesn't stutter.</summary>
    static Task BuildRoomMeshes(string collectionId)
    {
        (string Model, string State)[] meshes = [($"{collectionId}_room", ""), ("pedestal", ""), ("pedestal", "lit")];
        return BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(meshes));
    }

    /// <summary>Shows the items on their pedestals, and a moment later the buttons that place missing items.</summary>
    async Task ShowSpawnedCollection(CollectionItemData selected)
    {
        if (spawnedCollection3D is not { } room)
            return;

        room.ShowLoadedItems();
        const int buttonDelayMilliseconds = 300;
        await Wait.Milliseconds(buttonDelayMilliseconds);
        var isStillShown = room == spawnedCollection3D && !IsDestroyed;
        if (isStillShown)
            SetSlots(selected);
    }

    /// <summary>Removes the shown room, and stops loading another one.</summary>
    public void DespawnCollection()
    {
        // a room that is still loading compares this number, and isn't shown
        loadCount++;

        if (spawnedCollection3D is { IsDestroyed: false } room)
        {
            currentScenary?.SetLightsOff();
            room.ReleaseAllItems3D();
        }

        collection3DInstance?.Release();
        collection3DInstance = null;
        spawnedCollection3D = null;
        selectedCollectionPosition = null;
    }

    /// <summary>Shows the backdrop of the collection's rarity.</summary>
    public void GetCollectionScenery(CollectionItemData selectedSlotCollection) => ShowBackdrop(selectedSlotCollection.collectionData.rarity);

    /// <summary>Shows the backdrop for a rarity, and hides the others. It stays dark until the room is loaded.</summary>
    void ShowBackdrop(Rarity rarity)
    {
        foreach (var backdrop in collectionSceneriesViews)
        {
            if (backdrop.rarityScenery == rarity)
                currentScenary = backdrop;

            // hides the backdrop if it is for another rarity
            backdrop.ShowScenery(rarity);
        }

        currentScenary?.SetLightsOff();
    }

    /// <summary>Updates which items are shown on the pedestals, and also the buttons that place missing items if this is wanted.</summary>
    public void UpdateCollection3D(bool updateSlotsToo)
    {
        spawnedCollection3D?.UpdateItemsState();
        if (updateSlotsToo)
            UpdateSlots();
    }

    public void SendUpdateCollection3D() => UpdateCollection3D(updateSlotsToo: true);

    /// <summary>Shows all items that were ever placed in the collection, not only those that are placed now.</summary>
    public void ShowAllCollection()
    {
        spawnedCollection3D?.ShowAllItemsState();
        ResetSlots();
    }

    // --- slots

    /// <summary>Hides the buttons that place missing items.</summary>
    public void ResetSlots()
    {
        arePinsShown = false;
        Array.ForEach(pinsCollection, static pin => pin.ResetSlot());
    }

    /// <summary>Shows a button at each pedestal whose missing item the player can place now.</summary>
    public void UpdateSlots()
    {
        arePinsShown = true;
        Array.ForEach(pinsCollection, static pin => pin.UpdateSlotState());
    }

    /// <summary>Links each plus button with a slot of the collection. The button then appears by itself if the player can place the slot's item.</summary>
    public void SetSlots(CollectionItemData selectedSlotCollection)
    {
        arePinsShown = true;
        var collection = selectedSlotCollection.collectionData;
        foreach (var (slot, plusButton) in collection.slotsData.Zip(pinsCollection))
        {
            var pedestal = GetCollectionPositionByIndex(slot.slotNumber);
            var itemCollider = pedestal?.GetItem()?.GetCollider();
            if (itemCollider is null)
            {
                VtrLogger.LogException(pedestal is null ? "Not found item position" : "Not found item collider");
                continue;
            }

            var isPlaced = selectedSlotCollection.SlotItemHasPlaced(slot.slotNumber);
            var itemCentre = itemCollider.WorldBounds.Centre;
            plusButton.SetSlotCollection(collection.collectionId, slot, addedItem: isPlaced, itemCentre, spawnedCollection3D!.GetCamera());
        }
    }

    public PinCollection? GetPinCollectionByItemId(string itemConfigId) =>
        Array.Find(pinsCollection, pin => pin.GetCollectionSlotData()?.itemConfigId == itemConfigId);

    public PinCollection? FindPlusButton(int slotNumber) => Array.Find(pinsCollection, pin => pin.GetSlotNumber() == slotNumber);

    public CollectionPositionComponent? GetCollectionPositionByIndex(int index) => spawnedCollection3D?.GetCollectionPositionByIndex(index);

    /// <summary>Lets the item in a slot glow, or ends this.</summary>
    public void SetHighlight(int itemSlotIndex, bool enable)
    {
        if (GetCollectionPositionByIndex(itemSlotIndex)?.GetItem() is { } item)
            item.SetGlowStrength(enable ? HighlightGlow : 0);
        else
            VtrLogger.LogException("Not found collection position");
    }

    // --- cameras

    /// <summary>Shows the whole room.</summary>
    public void SetCollectionCamera()
    {
        spawnedCollection3D?.SetCollectionCamera(show: true);
        TurnOnItemCamera(turnOn: false);
        currentScenary?.SetCollectionSpots();
    }

    /// <summary>Shows one item from close by.</summary>
    public void SetItemCamera(CollectionPositionComponent position)
    {
        spawnedCollection3D?.SetCollectionCamera(show: false);
        SetTargetItemCamera(position);
        TurnOnItemCamera(turnOn: true);
        currentScenary?.SetItemSpot();
    }

    public void TurnOnItemCamera(bool turnOn) => itemCamera.Object.SetActive(turnOn);

    /// <summary>Points the camera for single items at an item.</summary>
    public void SetTargetItemCamera(CollectionPositionComponent position)
    {
        itemCamera.GroupTargets.Clear();
        var (target, itemRadius) = position.GetCameraTarget();
        if (target is null)
            return;

        // the camera moves back until it shows everything within this radius. With a radius of 0, it keeps its distance
        var isLargeItem = itemRadius > MinFramedRadius;
        var shownRadius = isLargeItem ? itemRadius : 0;
        itemCamera.GroupTargets.Add(new(target, Radius: shownRadius));
    }

    // --- selecting an item

    /// <summary>Selects the tapped item, unless an item is selected already.</summary>
    void OnTap(OnWorldTap tap)
    {
        const int noItem = -1;
        var isItemSelected = GameData.Collections.selectedItemIndex != noItem;
        if (!HasSpawnedCollection() || isItemSelected)
            return;

        var tappedObject = HelperRaycast.GetVisibleObject(World.Cameras, tap.screenPosition, HelperRaycast.GetLayerMask([LayerType.ITEM]));
        if (tappedObject?.GetInParents<ItemView>() is { } item)
            SelectItemBy3DItem(item, openSelectedPage: true);
    }

    public void SelectItemBy3DItem(ItemView itemView, bool openSelectedPage)
    {
        if (spawnedCollection3D?.GetCollectionPositionByName(itemView.Object.Name) is { } position)
            SetSelectedItem(position, openSelectedPage);
    }

    /// <summary>Selects the item in a slot.</summary>
    /// <param name="index">The number of the slot, starting at 1.</param>
    public void SelectItemByIndex(int index, bool openSelectedPage)
    {
        if (GetCollectionPositionByIndex(index) is { } position)
            SetSelectedItem(position, openSelectedPage);
    }

    /// <summary>Selects the item on a pedestal. Hides everything else, and shows this item from close by.</summary>
    void SetSelectedItem(CollectionPositionComponent pedestal, bool openSelectedPage)
    {
        if (pedestal.GetItem() is not { } item)
            return;
        if (spawnedCollection3D is not { } room)
            return;

        if (selectedCollectionPosition is not null)
            DeselectCurrentItem();
        selectedCollectionPosition = pedestal;

        // the player can turn the pedestal with the item, so its rotation is stored first
        positionOriginalRotation = pedestal.Object.LocalRotation;
        pedestal.Object.LocalRotation = Quaternion.Identity;
        GameData.Collections.SetSelectedItem(pedestal.index);

        ResetSlots();
        room.ShowOnlyItem(item.Object.Name);
        SetItemCamera(pedestal);

        // the pedestal may have been hidden while another item was selected
        pedestal.ShowItem(true, immediate: false);
        pedestal.SetSelectedItemState(room.selectedSlotCollection!);
        if (openSelectedPage)
            triggerItemSelectedPage();
    }

    /// <summary>Ends the selection of an item, and hides its pedestal, because another item is selected next.</summary>
    void DeselectCurrentItem()
    {
        if (selectedCollectionPosition is not { } pedestal)
            return;

        pedestal.Object.LocalRotation = positionOriginalRotation;
        pedestal.UpdateItemState(spawnedCollection3D?.selectedSlotCollection?.collectionSaveData);
        pedestal.ShowItem(false, immediate: false);
        ClearSelection();
    }

    /// <summary>Ends the selection of an item and shows the whole room again.</summary>
    public void DeselectAllItems()
    {
        if (selectedCollectionPosition is { } pedestal)
            pedestal.Object.LocalRotation = positionOriginalRotation;

        if (spawnedCollection3D is { } room)
        {
            room.ShowWholeRoom();
            selectedCollectionPosition?.UpdateItemState(room.selectedSlotCollection?.collectionSaveData);
        }

        ClearSelection();
    }

    void ClearSelection()
    {
        GameData.Collections.ResetSelectedItem();
        selectedCollectionPosition = null;
        currentSpeed = default;
    }

    // --- turning the selected item

    /// <summary>Lets the finger that has just touched the 3D world turn the selected item.</summary>
    void OnStartClick(OnStartClick click)
    {
        var canTurnItem = selectedCollectionPosition is not null && !click.isPointerOverUIObject && !IsPageChanging;
        if (!canTurnItem)
            return;

        rotating = true;
        currentSpeed = default;
    }

    protected override void OnStep()
    {
        if (selectedCollectionPosition is { } pedestal)
            TurnSelectedItem(pedestal);
        else
            MovePinsWithItems();
    }

    /// <summary>Turns the selected item with the finger, and a little further after the finger has let go of it.</summary>
    void TurnSelectedItem(CollectionPositionComponent pedestal)
    {
        var touches = World.Input.Touches;
        if (touches.Count == 0)
            rotating = false;

        if (rotating)
        {
            var hasFingerMoved = touches[0].State == TouchState.Moved;
            if (hasFingerMoved && !IsPageChanging)
                TurnWithFinger(pedestal, touches[0]);
        }
        else if (currentSpeed != default)
            KeepTurning(pedestal);
    }

    void TurnWithFinger(CollectionPositionComponent pedestal, Touch touch)
    {
        currentSpeed = touch.Delta / World.Ui.PixelsPerUnit * speedRotate;
        RotateItem(pedestal);
    }

    /// <summary>Turns the item further after the player has let go of it, more slowly in each frame.</summary>
    void KeepTurning(CollectionPositionComponent pedestal)
    {
        RotateItem(pedestal);
        currentSpeed = Vector2.Lerp(currentSpeed, default, Math.Clamp(speedDeceleration * World.Time.DeltaSeconds, 0, 1));
        if (currentSpeed.Length() < MinTurningSpeed)
            currentSpeed = default;
    }

    /// <summary>Keeps each plus button below its item, also while the item moves back to its pedestal.</summary>
    void MovePinsWithItems()
    {
        if (spawnedCollection3D is not { } room)
            return;

        foreach (var plusButton in pinsCollection)
            if (plusButton.IsShown)
                MoveBelowItem(plusButton, room);
    }

    /// <summary>Moves a plus button below the item of the same slot.</summary>
    static void MoveBelowItem(PinCollection plusButton, Collection3DView room)
    {
        foreach (var pedestal in room.itemsPositions)
        {
            var isSameSlot = pedestal.index == plusButton.GetSlotNumber();
            if (!isSameSlot)
                continue;
            if (pedestal.GetItem()?.GetCollider() is not { } collider)
                continue;

            var itemBounds = collider.WorldBounds;
            plusButton.SetPosition(itemBounds.Centre with { Y = itemBounds.Min.Y - PinDistanceBelow });
        }
    }

    /// <summary>Turns the item about its vertical axis, as far as it turns in one frame.</summary>
    void RotateItem(CollectionPositionComponent pedestal)
    {
        var angle = currentSpeed.X * World.Time.DeltaSeconds * MathF.PI / 180;
        pedestal.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle) * pedestal.Object.LocalRotation;
    }
}
