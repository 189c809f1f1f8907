using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Shows the 3D room of the selected collection, and lets the player look at single items from close by and turn them.</summary>
public class Collection3DController : Component
{
    // radius in metres above which the camera moves back to show the whole item; all smaller items are seen from the same distance
    const float MinFramedRadius = 0.8f;

    // the distance from an item's lower edge down to the centre of its plus button, in metres
    const float PlusButtonDistance = 0.15f;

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
    bool arePlusButtonsShown;

    /// <summary>The number of rooms that were loaded or removed. A room that is still loading is dropped if this number changes.</summary>
    int loadCount;

    static bool IsPageChanging => GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState;

    public Collection3DView? CollectionRoom => spawnedCollection3D;

    protected override void OnCreated() => listeners
        .Add<OnWorldTap>(OnTap)
        .Add<OnStartClick>(OnStartClick)
        .Add<OnEndClick>(_ => rotating = false)
        .Add<OnPlayerDataChanged>(_ => UpdateVisiblePlusButtons());

    /// <summary>Updates the buttons for placing items, because the player may have got a missing item from a mystery box on this page.</summary>
    void UpdateVisiblePlusButtons()
    {
        if (arePlusButtonsShown)
            UpdatePlusButtons();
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

    /// <summary>Loads the room of the selected collection behind the current page, so that it is complete when the page opens the view to it.</summary>
    public async Task PrepareRoom()
    {
        if (GameData.Collections.selectedSlotCollection is not { } selected)
            return;

        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            var isStillSelected = await SetCollection3D(selected);
            if (isStillSelected)
                spawnedCollection3D?.ShowLoadedItems();
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }
    }

    void RemoveRoom()
    {
        if (!HasSpawnedCollection())
            return;

        HidePlusButtons();
        DespawnCollection();
    }

    /// <summary>Loads the 3D room of a collection, or only updates the room if it is shown already.
    /// Returns false if another collection was requested meanwhile.</summary>
    Task<bool> SetCollection3D(CollectionItemData selected)
    {
        var address = CollectionRoomFactory.GetRoomAssetAddress(selected.collectionData.collectionId);
        var isAlreadyShown = spawnedCollection3D?.Object.Name == address;
        if (!isAlreadyShown)
            return LoadRoom(selected, address);

        spawnedCollection3D!.selectedSlotCollection = selected;
        SetCollectionCamera();
        UpdateItemsAndPlusButtons();
        return Task.FromResult(true);
    }

    /// <summary>Loads a room and its items, and shows the room's backdrop meanwhile. Returns false if another collection was requested meanwhile.</summary>
    async Task<bool> LoadRoom(CollectionItemData collection, string address)
    {
        ShowBackdrop(collection);
        RemoveRoom();

        // another room, or the removal of this one, changes the count again
        var loadNumber = ++loadCount;
        collection3DInstance = new(address, collectiond3DContainer);

        await BuildModelsInBackground(collection.collectionData.collectionId);
        var room = await collection3DInstance.Load();
        if (room is null || IsOutdated())
            return false;

        spawnedCollection3D = room.Get<Collection3DView>()!;
        SetCollectionCamera();

        // shows the room at once, without a movement of the camera from far away
        World.Cameras.EndBlend();
        await spawnedCollection3D.LoadAllCollectionItems(collection);
        return !IsOutdated();

        bool IsOutdated() => loadNumber != loadCount || IsDestroyed;
    }

    /// <summary>Builds the models of a room on another thread, so that the game doesn't stutter.</summary>
    static Task BuildModelsInBackground(string collectionId)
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
        CancelLoading();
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

    /// <summary>Prevents a room that is still loading from being shown.</summary>
    void CancelLoading() => loadCount++;

    /// <summary>Returns the backdrop for the collection's rarity, or null if there is none.</summary>
    public CollectionSceneryView? GetCollectionScenery(CollectionItemData selectedSlotCollection) =>
        Array.FindLast(collectionSceneriesViews, backdrop => backdrop.rarityScenery == selectedSlotCollection.collectionData.rarity);

    /// <summary>Shows the backdrop for the collection's rarity, and hides the others. It stays dark until the room is loaded.</summary>
    void ShowBackdrop(CollectionItemData collection)
    {
        foreach (var backdrop in collectionSceneriesViews)
            backdrop.ShowOnlyForRarity(collection.collectionData.rarity);

        currentScenary = GetCollectionScenery(collection) ?? currentScenary;
        currentScenary?.SetLightsOff();
    }

    /// <summary>Updates which items are shown on the pedestals, and also the buttons that place missing items if this is wanted.</summary>
    public void UpdateCollection3D(bool updateSlotsToo)
    {
        spawnedCollection3D?.UpdateItemsState();
        if (updateSlotsToo)
            UpdatePlusButtons();
    }

    public void SendUpdateCollection3D() => UpdateCollection3D(updateSlotsToo: true);

    void UpdateItemsAndPlusButtons() => SendUpdateCollection3D();

    /// <summary>Shows all items that were ever placed in the collection, not only those that are placed now.</summary>
    public void ShowAllCollection()
    {
        spawnedCollection3D?.ShowAllItemsState();
        HidePlusButtons();
    }

    // --- plus buttons, which place the missing items

    /// <summary>Hides all plus buttons.</summary>
    public void ResetSlots()
    {
        arePlusButtonsShown = false;
        Array.ForEach(pinsCollection, static plusButton => plusButton.ResetSlot());
    }

    public void HidePlusButtons() => ResetSlots();

    /// <summary>Shows a plus button at each pedestal whose missing item the player can place now.</summary>
    public void UpdateSlots()
    {
        arePlusButtonsShown = true;
        Array.ForEach(pinsCollection, static plusButton => plusButton.UpdateSlotState());
    }

    void UpdatePlusButtons() => UpdateSlots();

    /// <summary>Links each plus button with a slot of the collection, and shows those whose items the player can place now.</summary>
    public void SetSlots(CollectionItemData selectedSlotCollection)
    {
        arePlusButtonsShown = true;
        foreach (var (slot, plusButton) in selectedSlotCollection.collectionData.slotsData.Zip(pinsCollection))
            LinkWithSlot(plusButton, slot, selectedSlotCollection);
    }

    void LinkWithSlot(PinCollection plusButton, CollectionSlotData slot, CollectionItemData collection)
    {
        if (GetCollectionPositionByIndex(slot.slotNumber) is not { } pedestal)
        {
            VtrLogger.LogException("Not found item position");
            return;
        }

        if (pedestal.GetItem()?.GetCollider() is not { } itemCollider)
        {
            VtrLogger.LogException("Not found item collider");
            return;
        }

        var isPlaced = collection.SlotItemHasPlaced(slot.slotNumber);
        var itemCentre = itemCollider.WorldBounds.Centre;
        var collectionId = collection.collectionData.collectionId;
        plusButton.SetSlotCollection(collectionId, slot, addedItem: isPlaced, itemCentre, spawnedCollection3D!.GetCamera());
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
        // by changing cameras, the view moves smoothly to this item, even if it shows another one now
        SetCollectionCamera();
        SetTargetItemCamera(position);
        TurnOnItemCamera(turnOn: true);
        spawnedCollection3D?.SetCollectionCamera(show: false);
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

        // the camera moves back until the whole radius is in view. For small items, the radius is 0, and the camera keeps its distance
        var isLargeItem = itemRadius > MinFramedRadius;
        itemCamera.GroupTargets.Add(new(target, Radius: isLargeItem ? itemRadius : 0));
    }

    // --- selecting an item

    /// <summary>Selects the tapped item, unless an item is selected already.</summary>
    void OnTap(OnWorldTap tap)
    {
        var isItemSelected = GameData.Collections.selectedItemIndex >= 0;
        if (!HasSpawnedCollection() || isItemSelected)
            return;

        var tappedObject = HelperRaycast.FindVisibleObject(World.Cameras, tap.screenPosition, HelperRaycast.GetLayerMask([LayerType.ITEM]));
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

    /// <summary>Selects the item on a pedestal. Moves it to the front of the room, and shows it from close by.</summary>
    void SetSelectedItem(CollectionPositionComponent pedestal, bool openSelectedPage)
    {
        if (pedestal.GetItem() is null)
            return;
        if (spawnedCollection3D is not { } room)
            return;

        DeselectCurrentItem();
        selectedCollectionPosition = pedestal;
        GameData.Collections.SetSelectedItem(pedestal.index);

        // the player can turn the pedestal from now on. It gets its original rotation back when the selection ends
        positionOriginalRotation = pedestal.Object.LocalRotation;
        pedestal.Object.LocalRotation = Quaternion.Identity;

        HidePlusButtons();
        room.MoveItemToFront(pedestal);
        SetItemCamera(pedestal);
        pedestal.SetSelectedItemState(room.selectedSlotCollection!);
        if (openSelectedPage)
            triggerItemSelectedPage();
    }

    /// <summary>If an item is selected, ends its selection, because another item is selected next.</summary>
    void DeselectCurrentItem()
    {
        if (selectedCollectionPosition is not { } pedestal)
            return;

        RestorePedestal(pedestal);
        ClearSelection();
    }

    /// <summary>Ends the selection of an item and shows the whole room again.</summary>
    public void DeselectAllItems()
    {
        if (selectedCollectionPosition is { } pedestal)
            RestorePedestal(pedestal);

        spawnedCollection3D?.ShowWholeRoom();
        ClearSelection();
    }

    /// <summary>Gives a pedestal and its item the look that they had before the item was selected.</summary>
    void RestorePedestal(CollectionPositionComponent pedestal)
    {
        pedestal.Object.LocalRotation = positionOriginalRotation;
        pedestal.UpdateItemState(spawnedCollection3D?.selectedSlotCollection?.collectionSaveData);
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
            MovePlusButtonsWithItems();
    }

    /// <summary>Turns the selected item with the finger, and a little further after the finger has let go of it.</summary>
    void TurnSelectedItem(CollectionPositionComponent pedestal)
    {
        var touches = World.Input.Touches;
        if (touches.Count == 0)
            rotating = false;

        if (!rotating)
            KeepTurning(pedestal);
        else if (touches[0].State == TouchState.Moved && !IsPageChanging)
            TurnWithFinger(pedestal, touches[0]);
    }

    void TurnWithFinger(CollectionPositionComponent pedestal, Touch touch)
    {
        currentSpeed = touch.Delta / World.Ui.PixelsPerUnit * speedRotate;
        RotateItem(pedestal);
    }

    /// <summary>Turns the item further after the player has let go of it, more slowly in each frame.</summary>
    void KeepTurning(CollectionPositionComponent pedestal)
    {
        if (currentSpeed == default)
            return;

        RotateItem(pedestal);
        currentSpeed = Vector2.Lerp(currentSpeed, default, Math.Clamp(speedDeceleration * World.Time.DeltaSeconds, 0, 1));
        if (currentSpeed.Length() < MinTurningSpeed)
            currentSpeed = default;
    }

    /// <summary>Keeps each plus button below its item, also while the item moves back to its pedestal.</summary>
    void MovePlusButtonsWithItems()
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
            if (pedestal.index == plusButton.GetSlotNumber() && pedestal.GetItem()?.GetCollider() is { } collider)
            {
                var item = collider.WorldBounds;
                plusButton.SetPosition(item.Centre with { Y = item.Min.Y - PlusButtonDistance });
            }
    }

    /// <summary>Turns the item about its vertical axis, as far as it turns in one frame.</summary>
    void RotateItem(CollectionPositionComponent pedestal)
    {
        var angle = currentSpeed.X * World.Time.DeltaSeconds * MathF.PI / 180;
        pedestal.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle) * pedestal.Object.LocalRotation;
    }
}
