using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Shows the 3D room of the selected collection, and lets the player look at single items from close by and turn them.</summary>
public class Collection3DController : Component
{
    // radius in metres above which the camera moves back to show the whole item; all smaller items are seen from the same distance
    const float MinFramedRadius = 0.8f;

    // the distance from an item's lower edge down to the centre of its plus button, in metres
    const float PinDistanceBelow = 0.15f;

    static readonly Colour highlight = new(0.7f, 0.7f, 0.7f);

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
    Quaternion positionOriginalRotation;
    Vector2 currentSpeed;
    bool rotating, arePinsShown;
    int loadCount;

    static bool IsPageChangeDelayed => GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState;

    public Collection3DView? CollectionRoom => spawnedCollection3D;

    protected override void OnCreated() =>
        listeners.Add<OnWorldTap>(OnTap).Add<OnStartClick>(OnStartClick).Add<OnEndClick>(_ => rotating = false).Add<OnPlayerDataChanged>(_ =>
        {
            // updates the buttons for placing items, because the player may have got a missing item from a mystery box on this page
            if (arePinsShown)
                UpdateSlots();
        });

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        DespawnCollection();
    }

    public bool HasSpawnedCollection() => spawnedCollection3D is not null;

    public void SetPiAddItemCallback(Action<PinCollection> callback) => Array.ForEach(pinsCollection, pin => pin.SetAddItemCallback(callback));

    // --- the room

    public async Task SetRunningCollection()
    {
        if (GameData.Collections.selectedSlotCollection is not { } selected)
        {
            if (HasSpawnedCollection())
            {
                ResetSlots();
                DespawnCollection();
            }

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

    /// <summary>Loads the 3D room of a collection. Returns false if another collection was requested meanwhile.</summary>
    async Task<bool> SetCollection3D(CollectionItemData selected)
    {
        var address = CollectionRoomFactory.GetRoomAssetAddress(selected.collectionData.collectionId);
        if (spawnedCollection3D?.Object.Name == address)
        {
            spawnedCollection3D.selectedSlotCollection = selected;
            SetCollectionCamera();
            UpdateCollection3D(true);
            return true;
        }

        GetCollectionScenery(selected);
        if (HasSpawnedCollection())
        {
            ResetSlots();
            DespawnCollection();
        }

        var loadNumber = ++loadCount;
        collection3DInstance = new(address, collectiond3DContainer);

        // builds the models on another thread, so that the game doesn't stutter
        await BackgroundWork.Run(() => ModelLibrary.Shared
            .BuildMeshes([($"{selected.collectionData.collectionId}_room", ""), ("pedestal", ""), ("pedestal", "lit")]));
        var spawned = await collection3DInstance.Load();
        if (spawned is null || loadNumber != loadCount || IsDestroyed)
            return false;

        spawnedCollection3D = spawned.Get<Collection3DView>()!;
        SetCollectionCamera();
        await spawnedCollection3D.LoadAllCollectionItems(selected);
        return loadNumber == loadCount && !IsDestroyed;
    }

    async Task ShowSpawnedCollection(CollectionItemData selected)
    {
        if (spawnedCollection3D is not { } room)
            return;

        room.ActiveAllItems(true);
        room.ShowAllItems();
        room.UpdateItemsState();
        await Wait.Milliseconds(300);
        if (room == spawnedCollection3D && !IsDestroyed)
            SetSlots(selected);
    }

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

    public void GetCollectionScenery(CollectionItemData selectedSlotCollection)
    {
        foreach (var scenery in collectionSceneriesViews)
        {
            var isOwn = scenery.rarityScenery == selectedSlotCollection.collectionData.rarity;
            if (isOwn)
                currentScenary = scenery;
            scenery.ShowScenery(selectedSlotCollection.collectionData.rarity);
        }

        currentScenary?.SetLightsOff();
    }

    /// <summary>Updates which items are shown on the pedestals.</summary>
    public void UpdateCollection3D(bool updateSlotsToo)
    {
        spawnedCollection3D?.UpdateItemsState();
        if (updateSlotsToo)
            UpdateSlots();
    }

    public void SendUpdateCollection3D() => UpdateCollection3D(true);

    /// <summary>Shows all items that were ever placed in the collection, not only those that are placed now.</summary>
    public void ShowAllCollection()
    {
        spawnedCollection3D?.ShowAllItemsState();
        ResetSlots();
    }

    // --- slots

    public void ResetSlots()
    {
        arePinsShown = false;
        Array.ForEach(pinsCollection, static pin => pin.ResetSlot());
    }

    public void UpdateSlots()
    {
        arePinsShown = true;
        Array.ForEach(pinsCollection, static pin => pin.UpdateSlotState());
    }

    public void SetSlots(CollectionItemData selectedSlotCollection)
    {
        arePinsShown = true;
        foreach (var (slot, pin) in selectedSlotCollection.collectionData.slotsData.Zip(pinsCollection))
            if (GetCollectionPositionByIndex(slot.slotNumber) is not { } position)
                VtrLogger.LogException("Not found item position");
            else if (position.GetItem()?.GetCollider() is not { } collider)
                VtrLogger.LogException("Not found item collider");
            else
                pin.SetSlotCollection(selectedSlotCollection.collectionData.collectionId, slot,
                    selectedSlotCollection.SlotItemHasPlaced(slot.slotNumber), collider.WorldBounds.Centre, spawnedCollection3D!.GetCamera());
    }

    public PinCollection? GetPinCollectionByItemId(string itemConfigId) =>
        Array.Find(pinsCollection, pin => pin.GetCollectionSlotData()?.itemConfigId == itemConfigId);

    public PinCollection? GetPinCollectionBySlot(int slotNumber) => Array.Find(pinsCollection, pin => pin.GetSlotNumber() == slotNumber);

    public CollectionPositionComponent? GetCollectionPositionByIndex(int index) => spawnedCollection3D?.GetCollectionPositionByIndex(index);

    public void SetHighlight(int itemSlotIndex, bool enable)
    {
        if (GetCollectionPositionByIndex(itemSlotIndex)?.GetItem() is { } item)
            item.SetGlowStrength(enable ? highlight.R * 0.4f : 0);
        else
            VtrLogger.LogException("Not found collection position");
    }

    // --- cameras

    public void SetCollectionCamera()
    {
        spawnedCollection3D?.SetCollectionCamera(true);
        TurnOnItemCamera(false);
        currentScenary?.SetCollectionSpots();
    }

    public void SetItemCamera(CollectionPositionComponent position)
    {
        spawnedCollection3D?.SetCollectionCamera(false);
        SetTargetItemCamera(position);
        TurnOnItemCamera(true);
        currentScenary?.SetItemSpot();
    }

    public void TurnOnItemCamera(bool turnOn) => itemCamera.Object.SetActive(turnOn);

    public void SetTargetItemCamera(CollectionPositionComponent position)
    {
        itemCamera.GroupTargets.Clear();
        if (position.GetCameraTarget() is ({ } target, var radius))
            itemCamera.GroupTargets.Add(new(target, Radius: radius > MinFramedRadius ? radius : 0));
    }

    // --- selecting an item

    void OnTap(OnWorldTap tap)
    {
        if (!HasSpawnedCollection() || GameData.Collections.selectedItemIndex != -1)
            return;

        var hit = HelperRaycast.GetVisibleObject(World.Cameras, tap.screenPosition, HelperRaycast.GetLayerMask([LayerType.ITEM]));
        if (hit?.GetInParents<ItemView>() is { } item)
            SelectItemBy3DItem(item, true);
    }

    public void SelectItemBy3DItem(ItemView itemView, bool openSelectedPage)
    {
        if (spawnedCollection3D?.GetCollectionPositionByName(itemView.Object.Name) is { } position)
            SetSelectedItem(position, openSelectedPage);
    }

    public void SelectItemByIndex(int index, bool openSelectedPage)
    {
        if (GetCollectionPositionByIndex(index) is { } position)
            SetSelectedItem(position, openSelectedPage);
    }

    void SetSelectedItem(CollectionPositionComponent position, bool openSelectedPage)
    {
        if (position.GetItem() is not { } item || spawnedCollection3D is not { } room)
            return;

        if (selectedCollectionPosition is not null)
            DeselectCurrentItem();
        selectedCollectionPosition = position;
        positionOriginalRotation = position.Object.LocalRotation;
        position.Object.LocalRotation = Quaternion.Identity;
        GameData.Collections.SetSelectedItem(position.index);
        ResetSlots();
        room.HideOtherItems(item.Object.Name, immediate: false);
        room.ShowAllSceneryObjs(false);
        room.MoveAllItemsToCenter(true);
        SetItemCamera(position);
        position.ShowItem(true, immediate: false);
        position.SetSelectedItemState(room.selectedSlotCollection!);
        if (openSelectedPage)
            triggerItemSelectedPage();
    }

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
            room.ShowAllSceneryObjs(true);
            room.MoveAllItemsToCenter(false);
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

    void OnStartClick(OnStartClick click)
    {
        if (click.isPointerOverUIObject || IsPageChangeDelayed || selectedCollectionPosition is null)
            return;
        rotating = true;
        currentSpeed = default;
    }

    protected override void OnStep()
    {
        if (selectedCollectionPosition is not { } position)
        {
            MovePinsWithItems();
            return;
        }

        var touches = World.Input.Touches;
        rotating &= touches.Count > 0;
        if (rotating && !IsPageChangeDelayed && touches[0].State == TouchState.Moved)
        {
            currentSpeed = touches[0].Delta / World.Ui.PixelsPerUnit * speedRotate;
            RotateItem(position);
        }
        else if (!rotating && currentSpeed != default)
        {
            RotateItem(position);
            currentSpeed = Vector2.Lerp(currentSpeed, default, Math.Clamp(speedDeceleration * World.Time.DeltaSeconds, 0, 1));
            if (currentSpeed.Length() < 1)
                currentSpeed = default;
        }
    }

    /// <summary>Keeps each plus button below its item, also while the item moves back to its pedestal.</summary>
    void MovePinsWithItems()
    {
        if (spawnedCollection3D is not { } room)
            return;

        foreach (var pin in pinsCollection)
            foreach (var position in room.itemsPositions)
                if (pin.addGroup.IsActiveSelf && position.index == pin.GetSlotNumber() && position.GetItem()?.GetCollider() is { } collider)
                    pin.SetPosition(collider.WorldBounds.Centre with { Y = collider.WorldBounds.Min.Y - PinDistanceBelow });
    }

    void RotateItem(CollectionPositionComponent position) =>
        position.Object.LocalRotation =
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, currentSpeed.X * World.Time.DeltaSeconds * MathF.PI / 180) * position.Object.LocalRotation;
}
