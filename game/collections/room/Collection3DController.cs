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
    async Task<bool> SetCollection3D(CollectionItemData selected)
    {
        var address = CollectionRoomFactory.GetRoomAssetAddress(selected.collectionData.collectionId);
        if (spawnedCollection3D?.Object.Name == address)
        {
            spawnedCollection3D.selectedSlotCollection = selected;
            SetCollectionCamera();
            UpdateCollection3D(updateSlotsToo: true);
            return true;
        }

        // shows the new backdrop while the room is loading
        GetCollectionScenery(selected);
        RemoveRoom();

        loadCount++;
        var loadNumber = loadCount;
        collection3DInstance = new(address, collectiond3DContainer);

        await BuildRoomMeshes(selected.collectionData.collectionId);
        var room = await collection3DInstance.Load();
        if (room is null || IsOutdated())
            return false;

        spawnedCollection3D = room.Get<Collection3DView>()!;
        SetCollectionCamera();
        await spawnedCollection3D.LoadAllCollectionItems(selected);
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

        room.ActiveAllItems(true);
        room.ShowAllItems();
        room.UpdateItemsState();

        const int buttonDelayMilliseconds = 300;
        await Wait.Milliseconds(buttonDelayMilliseconds);
        var isStillShown = room == spawnedCollection3D && !IsDestroyed;
        if (isStillShown)
            SetSlots(selected);
    }

    /// <summary>Removes the shown room, and stops loading another one.</summary>
    public void DespawnCollection()
    {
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

    /// <summary>Shows the backdrop of the collection's rarity instead of the previous one. It stays dark until the room is loaded.</summary>
    public void GetCollectionScenery(CollectionItemData selectedSlotCollection)
    {
        var rarity = selectedSlotCollection.collectionData.rarity;
        foreach (var scenery in collectionSceneriesViews)
        {
            if (scenery.rarityScenery == rarity)
                currentScenary = scenery;
            scenery.ShowScenery(rarity);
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

    /// <summary>Links each button with a slot of the collection, and shows it if the player can place the slot's item.</summary>
    public void SetSlots(CollectionItemData selectedSlotCollection)
    {
        arePinsShown = true;
        var collection = selectedSlotCollection.collectionData;
        foreach (var (slot, pin) in collection.slotsData.Zip(pinsCollection))
        {
            var position = GetCollectionPositionByIndex(slot.slotNumber);
            var collider = position?.GetItem()?.GetCollider();
            if (collider is null)
            {
                VtrLogger.LogException(position is null ? "Not found item position" : "Not found item collider");
                continue;
            }

            var isPlaced = selectedSlotCollection.SlotItemHasPlaced(slot.slotNumber);
            pin.SetSlotCollection(collection.collectionId, slot, isPlaced, collider.WorldBounds.Centre, spawnedCollection3D!.GetCamera());
        }
    }

    public PinCollection? GetPinCollectionByItemId(string itemConfigId) =>
        Array.Find(pinsCollection, pin => pin.GetCollectionSlotData()?.itemConfigId == itemConfigId);

    public PinCollection? GetPinCollectionBySlot(int slotNumber) => Array.Find(pinsCollection, pin => pin.GetSlotNumber() == slotNumber);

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

    /// <summary>Points the camera for single items at an item. For a large item, it also moves back to show the whole item.</summary>
    public void SetTargetItemCamera(CollectionPositionComponent position)
    {
        itemCamera.GroupTargets.Clear();
        var (target, radius) = position.GetCameraTarget();
        if (target is null)
            return;

        // with a radius of 0, the camera keeps its distance
        var framedRadius = radius > MinFramedRadius ? radius : 0;
        itemCamera.GroupTargets.Add(new(target, Radius: framedRadius));
    }

    // --- selecting an item

    /// <summary>Selects the tapped item, unless an item is selected already.</summary>
    void OnTap(OnWorldTap tap)
    {
        var isItemSelected = GameData.Collections.selectedItemIndex != -1;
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

    /// <summary>Hides everything but one item, and shows this item from close by.</summary>
    void SetSelectedItem(CollectionPositionComponent position, bool openSelectedPage)
    {
        if (position.GetItem() is not { } item)
            return;
        if (spawnedCollection3D is not { } room)
            return;

        if (selectedCollectionPosition is not null)
            DeselectCurrentItem();
        selectedCollectionPosition = position;

        // the player can turn the item, so its rotation is stored first
        positionOriginalRotation = position.Object.LocalRotation;
        position.Object.LocalRotation = Quaternion.Identity;
        GameData.Collections.SetSelectedItem(position.index);

        ResetSlots();
        room.HideOtherItems(item.Object.Name, immediate: false);
        room.ShowAllSceneryObjs(show: false);
        room.MoveAllItemsToCenter(toCenter: true);

        SetItemCamera(position);
        position.ShowItem(true, immediate: false);
        position.SetSelectedItemState(room.selectedSlotCollection!);
        if (openSelectedPage)
            triggerItemSelectedPage();
    }

    /// <summary>Hides the selected item before another one is selected.</summary>
    void DeselectCurrentItem()
    {
        if (selectedCollectionPosition is not { } position)
            return;

        position.Object.LocalRotation = positionOriginalRotation;
        position.UpdateItemState(spawnedCollection3D?.selectedSlotCollection?.collectionSaveData);
        position.ShowItem(false, immediate: false);
        ClearSelection();
    }

    /// <summary>Ends the selection of an item and shows the whole room again.</summary>
    public void DeselectAllItems()
    {
        if (selectedCollectionPosition is { } position)
            position.Object.LocalRotation = positionOriginalRotation;

        if (spawnedCollection3D is { } room)
        {
            room.ShowAllSceneryObjs(show: true);
            room.MoveAllItemsToCenter(toCenter: false);
            room.ShowAllItems();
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

    /// <summary>Turns the selected item with the finger, and a little further after the finger has let go of it. While no item is selected, moves the plus
    /// buttons together with the items.</summary>
    protected override void OnStep()
    {
        if (selectedCollectionPosition is not { } position)
        {
            MovePinsWithItems();
            return;
        }

        var touches = World.Input.Touches;
        if (touches.Count == 0)
            rotating = false;

        if (rotating)
        {
            if (!IsPageChanging && touches[0].State == TouchState.Moved)
                TurnWithFinger(position, touches[0]);
        }
        else if (currentSpeed != default)
            KeepTurning(position);
    }

    void TurnWithFinger(CollectionPositionComponent position, Touch touch)
    {
        currentSpeed = touch.Delta / World.Ui.PixelsPerUnit * speedRotate;
        RotateItem(position);
    }

    /// <summary>Turns the item further after the player has let go of it, more slowly in each frame.</summary>
    void KeepTurning(CollectionPositionComponent position)
    {
        RotateItem(position);
        currentSpeed = Vector2.Lerp(currentSpeed, default, Math.Clamp(speedDeceleration * World.Time.DeltaSeconds, 0, 1));
        if (currentSpeed.Length() < MinTurningSpeed)
            currentSpeed = default;
    }

    /// <summary>Keeps each plus button below its item, also while the item moves back to its pedestal.</summary>
    void MovePinsWithItems()
    {
        if (spawnedCollection3D is not { } room)
            return;

        foreach (var pin in pinsCollection)
            if (pin.addGroup.IsActiveSelf)
                MovePinBelowItem(pin, room);
    }

    static void MovePinBelowItem(PinCollection pin, Collection3DView room)
    {
        foreach (var position in room.itemsPositions)
        {
            if (position.index != pin.GetSlotNumber())
                continue;
            if (position.GetItem()?.GetCollider() is not { } collider)
                continue;

            var itemBounds = collider.WorldBounds;
            pin.SetPosition(itemBounds.Centre with { Y = itemBounds.Min.Y - PinDistanceBelow });
        }
    }

    /// <summary>Turns the item about its vertical axis, as far as it turns in one frame.</summary>
    void RotateItem(CollectionPositionComponent position)
    {
        var angle = currentSpeed.X * World.Time.DeltaSeconds * MathF.PI / 180;
        position.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle) * position.Object.LocalRotation;
    }
}
