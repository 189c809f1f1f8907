namespace Vantor;

/// <summary>Controls an open gallery: loads its rooms, moves from room to room, and gives access to the current room.</summary>
public class GalleryView : Component
{
    const string GALLERY_BUILDING_ID = "gallery_path";
    const float CHANGE_ROOM_COOLDOWN = 0.7f;

    /// <summary>The time from an upgrade of the gallery to the update of its page.</summary>
    const int MillisecondsAfterUpgrade = 500;

    // the longest distance that a finger may move during a tap, as a share of the screen
    const float MaxTapDistance = 0.015f;

    /// <summary>The parent of the net worth labels over the items.</summary>
    public SceneObject tooltipParent = null!;

    readonly Listeners listeners = new();

    /// <summary>The seconds until the player can change the room again.</summary>
    float changingRoomCooldown;
    Vector2 touchStart;

    /// <summary>Called when the rooms are loaded and the first one is shown.</summary>
    public CallbackList OnLoadGallery { get; } = new();
    public CallbackList<GalleryRoomView> OnRoomChanged { get; } = new();

    /// <summary>The row of gallery rooms; null until the rooms are loaded.</summary>
    public GalleryRoomScrollObjects? scrollRooms { get; private set; }

    public GalleryRoomView? GetCurrentRoomView() => scrollRooms.NullIfDestroyed()?.GetSelectedCell()?.galleryRoomView.NullIfDestroyed();

    public Dictionary<BoxCollider, SpaceGridObject>? spaceGridObjects => GetCurrentRoomView()?.spaceGridObjects;

    public Dictionary<ItemView, ItemGridObject>? itemGridObjects => GetCurrentRoomView()?.itemGridObjects;

    public Dictionary<string, ItemView>? itemIdViews => GetCurrentRoomView()?.itemIdViews;

    public GridDrawer? GridDrawer => GetCurrentRoomView()?.GridDrawer;

    protected override void OnCreated()
    {
        GameData.Galleries.isAnyGalleryOnScreen = true;
        listeners
            .Add<OnUpgradeBuilding>(upgrade => UpdateAfterUpgrade(upgrade.buildingSaveData).Forget())
            .Add<TriggerChangePage>(change => ChangePage(change.pageState))
            .Add<OnStartClick>(_ => touchStart = World.Input.PointerPosition)
            .Add<OnTap>(OnTap);

        // all pages are rebuilt after a refused request, and after a change of the language
        listeners.Add<OnRequestRefused>(_ => ReopenPage());
        StringTables.TextsChanged += ReopenPage;

        // the labels over the items belong to no page, and languages have different thousands separators
        StringTables.TextsChanged += ItemNetworthTooltip.UpdateNetworthTexts;
        Load().Forget();
    }

    protected override void OnDestroyed()
    {
        StringTables.TextsChanged -= ReopenPage;
        StringTables.TextsChanged -= ItemNetworthTooltip.UpdateNetworthTexts;
        listeners.RemoveAll();
        GameData.Galleries.isAnyGalleryOnScreen = false;
        GameData.Galleries.tooltipParent = null;
    }

    /// <summary>Loads the rooms of the selected gallery behind a loading screen, and then opens its first page.</summary>
    async Task Load()
    {
        var gallery = GameData.Galleries.selectedGallery ?? throw new InvalidOperationException("no gallery is selected");
        var loadingScreen = HelperGallery.GetGalleryLoadingType(gallery.galleryType);
        HelperCore.StartLoading(loadingScreen);
        try
        {
            StartVisit(gallery.galleryType);
            await gallery.LoadGalleryScene();
            if (IsDestroyed)
                return;

            await ShowRooms(gallery);
        }
        finally
        {
            // opens the page even if loading has failed, so that the player can return to the city
            HelperCore.FinishLoading(loadingScreen);
            if (!IsDestroyed)
                OpenPageOfRoom();
        }

        ShowMigrationPopup();
        if (gallery.galleryType == GalleryType.Visit)
        {
            GameData.Galleries.OnVisitOtherGallery();

            // the player isn't the only visitor
            GetCurrentRoomView()?.visitors.WalkIn();
        }

        OnLoadGallery.Invoke();
    }

    /// <summary>Begins to record the visit for analytics, and hides the net worth labels until the player switches them on.</summary>
    void StartVisit(GalleryType galleryType)
    {
        GameData.Galleries.StartSessionGallery(galleryType);
        GameData.Galleries.tooltipParent = tooltipParent;
        GameData.Galleries.networthTooltipsEnabled = false;
    }

    /// <summary>Fills the row of rooms, and shows the first one.</summary>
    async Task ShowRooms(GalleryData gallery)
    {
        scrollRooms = World.Scenes.Find<GalleryRoomScrollObjects>();
        if (scrollRooms is not null)
        {
            scrollRooms.OnIndexChange.Add(_ => ShowNewRoom().Forget());
            await scrollRooms.UpdateItems([.. gallery.GetVisibleRooms()]);
        }

        // shows the first room at once, without a movement of the camera
        GoToViewCamera();
        World.Cameras.EndBlend();
        ReportRoom();
    }

    // --- from room to room

    protected override void OnStep()
    {
        if (changingRoomCooldown > 0)
            changingRoomCooldown -= World.Time.DeltaSeconds;
    }

    public void GoToNextRoom()
    {
        if (CheckAndUpdateCooldown())
            scrollRooms?.Next();
    }

    public void GoToPreviousRoom()
    {
        if (CheckAndUpdateCooldown())
            scrollRooms?.Previous();
    }

    /// <summary>
    /// Returns true if the player may change the room now, and starts the waiting time until the next change. Returns false during this time.
    /// </summary>
    public bool CheckAndUpdateCooldown()
    {
        if (changingRoomCooldown > 0)
            return false;

        changingRoomCooldown = CHANGE_ROOM_COOLDOWN;
        return true;
    }

    /// <summary>Shows a room after an arrow or a swipe has led to it. Waits for its items, which may still be loading.</summary>
    async Task ShowNewRoom()
    {
        // the player can't go on to the next room immediately
        changingRoomCooldown = CHANGE_ROOM_COOLDOWN;

        var newRoom = scrollRooms!.GetSelectedCell();
        await newRoom.RoomLoadingTask;
        var hasMovedOn = newRoom != scrollRooms.GetSelectedCell();
        if (IsDestroyed || hasMovedOn)
            return;

        // each room has its own cameras
        GoToViewCamera();
        ReloadPage();
    }

    /// <summary>Opens the page for the current room again, which may have been bought meanwhile.</summary>
    public void ReloadPage()
    {
        ReportRoom();
        OpenPageOfRoom();
    }

    void ReportRoom() => UpdateRoomNumber();

    /// <summary>Tells the other parts of the gallery, and analytics, which room is shown.</summary>
    public void UpdateRoomNumber()
    {
        if (GetCurrentRoomView() is not { } room)
            return;

        GameData.Galleries.OnVisitRoom(room.roomNumber);
        GameData.Galleries.selectedGallery!.currentRoomNumber = room.roomNumber;
        OnRoomChanged.Invoke(room);
    }

    static void OpenPageOfRoom() => SetGalleryPage();

    /// <summary>Opens the page that fits the current room. It depends on who owns the gallery, and on whether the room is bought.</summary>
    public static void SetGalleryPage()
    {
        var gallery = GameData.Galleries.selectedGallery;
        if (gallery?.galleryType == GalleryType.Visit)
            Send(new TriggerChangePage(GalleryPageNames.VisitedGallery));
        else if (gallery?.galleryType == GalleryType.Edit)
        {
            // the player's own gallery
            var isLocked = gallery.GetCurrentRoom()?.bought == false;
            Send(new TriggerChangePage(isLocked ? GalleryPageNames.LockedRoom : GalleryPageNames.OwnGallery));
        }
    }

    /// <summary>Opens the current page again after all pages were rebuilt.</summary>
    void ReopenPage()
    {
        var page = GameData.Pages.currentPage;
        if (page is GalleryPageNames.LockedRoom or GalleryPageNames.UnlockedRoom or GalleryPageNames.RoomSkins)
            ReopenInNextFrame(page).Forget();
    }

    async Task ReopenInNextFrame(string page)
    {
        // the rebuilt pages start to work in the next frame
        await Wait.NextFrame();
        if (IsDestroyed)
            return;

        // opens the gallery's main page first, because the player returns to the city from there
        Send(new TriggerChangePage(GalleryPageNames.OwnGallery));
        Send(new TriggerChangePage(page));
    }

    /// <summary>Tells the player once that the items were moved to the new rooms of version 1.12.</summary>
    static void ShowMigrationPopup()
    {
        var isOwnGallery = GameData.Galleries.selectedGallery?.galleryType == GalleryType.Edit;
        if (!isOwnGallery || !RuntimeGalleryData.MustAnnounceMigration)
            return;

        Send(new TriggerOpenPopup(GalleryPageNames.MigrationPopup));
        RuntimeGalleryData.MustAnnounceMigration = false;
    }

    /// <summary>Updates the page a moment after an upgrade of the gallery, which may unlock more rooms.</summary>
    async Task UpdateAfterUpgrade(BuildingSaveData upgradedBuilding)
    {
        var isGallery = upgradedBuilding.buildingConfigId == GALLERY_BUILDING_ID;
        if (!isGallery)
            return;

        await Wait.Milliseconds(MillisecondsAfterUpgrade);
        if (!IsDestroyed)
            ReloadPage();
    }

    /// <summary>Adapts the gallery to the page that opens: shows or hides the net worth labels, and allows or prevents swiping to another room.</summary>
    void ChangePage(string page)
    {
        var hidesLabels = page is GalleryPageNames.PhotoMode or GalleryPageNames.RoomSkins;
        tooltipParent.SetActive(!hidesLabels);

        var showsRooms = page is GalleryPageNames.OwnGallery or GalleryPageNames.VisitedGallery or GalleryPageNames.LockedRoom;
        scrollRooms?.interactable = showsRooms && scrollRooms.GetCells().Count > 1;
    }

    /// <summary>Tells the other parts of the gallery which item the player has tapped.</summary>
    void OnTap(OnTap tap)
    {
        var canTapItems = GameData.Pages.currentPage is GalleryPageNames.OwnGallery or GalleryPageNames.VisitedGallery;
        if (!canTapItems || tap.isPointerOverUIObject)
            return;

        // the end of a swipe isn't a tap
        var movement = (tap.touchData.position - touchStart) / World.Ui.ScreenSizeInPixels;
        if (movement.Length() > MaxTapDistance)
            return;

        // the gallery has no event of its own, and uses that of the auctions
        var tappedObject = HelperRaycast.FindVisibleObject(World.Cameras, tap.touchData.position, HelperRaycast.GetLayerMask([LayerType.ITEM]));
        if (tappedObject?.GetInParents<ItemView>() is { } item)
            Send(new OnAuctionItemClicked(item));
    }

    // --- the current room

    /// <summary>Adds an item to the current room. Returns null if the item is already there.</summary>
    public Task<ItemView?> SpawnItem(RuntimeItemData item) =>
        GetCurrentRoomView()?.SpawnItem(item, spawnInvisible: false) ?? Task.FromResult<ItemView?>(null);

    public void DeleteItem(ItemView item) => GetCurrentRoomView()?.DeleteItem(item);

    public GallerySkinSpawner? GetRoomSpawner() => scrollRooms?.GetSelectedCell()?.skinSpawner;

    public void GoToViewCamera() => SwitchCamera(static room => room.GoToViewCamera());

    public void GoToEditCamera() => SwitchCamera(static room => room.GoToEditCamera());

    public void GoToSkinsCamera() => SwitchCamera(static room => room.GoToSkinsCamera());

    public void ChangeEditCamera() => GetCurrentRoomView()?.ChangeEditCamera();

    /// <summary>Shows the current room through one of its cameras.</summary>
    void SwitchCamera(Action<GalleryRoomView> selectCamera)
    {
        if (GetCurrentRoomView() is not { } room)
            return;

        DisableOtherCameras(room);
        selectCamera(room);
    }

    public void DisableOtherCameras(GalleryRoomView exceptRoom)
    {
        foreach (var cell in scrollRooms!.GetCells())
            if (cell.galleryRoomView is { } room && room != exceptRoom)
                room.DisableCameras();
    }

    /// <summary>Shows or hides the net worth labels over the items. Returns true if they are shown now.</summary>
    public bool ToggleNetworthTooltips()
    {
        RemoveNetworthLabels();
        var areShownNow = !GameData.Galleries.networthTooltipsEnabled;
        GameData.Galleries.networthTooltipsEnabled = areShownNow;
        if (areShownNow)
            foreach (var cell in scrollRooms?.GetCells() ?? [])
                cell.galleryRoomView?.SpawnNetworthTooltips();
        return areShownNow;
    }

    static void RemoveNetworthLabels()
    {
        GalleryRoomView.DespawnNetworthTooltips();

        // labels find their neighbours in this list
        ItemNetworthTooltip.ClearActiveTooltips();
    }
}
