using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Tests the player's own gallery, which has one furnished room, and the gallery of another player.</summary>
public sealed class GalleryJourneyTests() : CityGameTest(SampleProgress.Middle)
{
    static RuntimeGalleryData Galleries => DataContainers.Get<RuntimeGalleryScriptable>().Data;

    static GalleryRoomData Room => Galleries.selectedGallery!.GetCurrentRoom()!;

    GalleryView View => World.Scenes.Find<GalleryView>()!;

    void Enter()
    {
        Start();
        WaitForCityAndClosePopups();
        HelperCity.GoDirectlyTo(BuildingType.GALLERY, true, true);
        WaitFor(GalleryPages.Visualization);
        RunSteps(60);
    }

    void Press(string buttonName) => Press(World.Scenes.FindObject(buttonName)!.GetInBranch<Button>()!);

    void Drag(Vector3 from, Vector3 to)
    {
        World.Input.Add(new InputEvent(InputKind.PointerDown, new(from.X, from.Y)));
        for (var step = 1; step <= 20; step++)
        {
            var position = Vector3.Lerp(from, to, step / 20f);
            World.Input.Add(new InputEvent(InputKind.PointerMove, new(position.X, position.Y)));
            Step(2);
        }
        World.Input.Add(new InputEvent(InputKind.PointerUp, new(to.X, to.Y)));
        RunSteps(30);
    }

    [Fact]
    public void A_tap_on_a_pin_opens_the_looks_for_its_part_of_the_room()
    {
        PlayerPrefs.SetString("first_time_room_skins", "seen");
        Enter();
        Send(new TriggerChangePage(GalleryPages.Skins));
        RunSteps(120);
        foreach (var pin in World.Scenes.FindAll<SkinPin>().DistinctBy(static pin => pin.SubType))
        {
            World.Tap(World.Cameras.ToScreen(pin.Object.Get<BoxCollider>()!.Bounds.Centre));
            RunSteps(60);
            Assert.Equal(pin.SubType, World.Scenes.Find<SkinsMenu>()!.selectedTabId);
        }
        GoBack();
        WaitFor(GalleryPages.Visualization);
    }

    [Fact]
    public void What_is_placed_and_published_stands_there_again_after_a_restart()
    {
        Enter();
        var storage = Player.playerInventory.itemsData.Count;
        var known = GameJson.Write(Player.playerInventory);
        Press("furnish");
        WaitFor(GalleryPages.Edit);
        var taken = Room.itemsData[^1].itemData;
        var view = View.itemIdViews![taken.playerItemId];
        World.Tap(World.Cameras.ToScreen(view.GetCollider()!.Bounds.Centre));
        RunSteps(30);
        Assert.Equal(GalleryPages.ItemEdit, Pages.currentPage);
        // changes the shape of the window; the buttons must stay beside the item that they belong to
        foreach (var window in (Vector2[])[new(960, 1080), Canvas.ReferenceSize])
        {
            World.Ui.ScreenSize = window;
            RunSteps(30);
            var (itemPosition, buttons) = (World.Cameras.ToScreen(view.GetCollider()!.Bounds.Centre),
                World.Scenes.Find<GalleryItemEditMenu>()!.leftGroup.Position);
            Assert.InRange(MathF.Abs(buttons.Y - itemPosition.Y) / window.X, 0, 0.12f);
        }
        Press("away");
        RunSteps(30);
        // loads the server's list of stored items, which doesn't contain the removed item yet; the game must still show it
        Player.playerInventory.UpdateValues(GameJson.Read<PlayerInventoryData>(known)!);
        Assert.Equal(storage + 1, Player.playerInventory.itemsData.Count);

        // Drags another item from the list onto the platform. The list scrolls at first, because the finger moves almost horizontally.
        Press("inventory_button");
        RunSteps(60);
        var menu = World.Scenes.Find<GalleryEditMenu>()!;
        var cell = menu.inventory.uiItemList.GetItemCells().Where(static cell => cell.Rect.WorldBounds.Centre.X > 0)
            .MinBy(static cell => cell.Rect.WorldBounds.Centre.X)!;
        var placed = cell.runtimeItemData!;
        Drag(new(cell.Rect.WorldBounds.Centre, 0), World.Cameras.ToScreen(new(0.5f, 0.35f, 1)));
        // waits until the item stands in the room; its size is calculated on another thread
        RunUntil(() => Room.FindGalleryItem(placed) is not null);
        RunSteps(30);
        Press("publish");
        WaitFor(GalleryPages.Visualization);
        var (stands, worth) = (Room.FindGalleryItem(placed)!.itemPosition, Player.playerStatus.galleryNetWorth);
        Assert.Equal(Galleries.selectedGallery!.CalculateTotalNetworth(), worth);
        Assert.DoesNotContain(Player.playerInventory.itemsData, item => item.playerItemId == placed.playerItemId);
        Assert.False(DataContainers.Get<RuntimeInputStateScriptable>().Data.lockCameraInputs);

        HelperCore.ResetGame();
        RunUntilCityIsFree();
        HelperCity.GoDirectlyTo(BuildingType.GALLERY, true, true);
        WaitFor(GalleryPages.Visualization);
        Assert.Equal(stands, Room.FindGalleryItem(placed)!.itemPosition);
        // waits until the transition to the room has ended
        RunSteps(60);
        GoBack();
        RunUntil(static () => IsCityFree);
    }

    [Fact]
    public void What_a_find_is_worth_in_the_room_covers_nothing_else_on_its_card()
    {
        Enter();
        Choose(Room.itemsData[^1].itemData.playerItemId);
        RunSteps(30);
        var card = World.Scenes.Find<UIGalleryItem>()!;
        var worth = card.networthText.Object.Parent!;
        Assert.True(worth.ActiveInHierarchy);
        Assert.DoesNotContain(card.Object.GetAllInBranch<Text>().Except(worth.GetAllInBranch<Text>()),
            text => text is { Object.ActiveInHierarchy: true, Content.Length: > 0 } && text.Rect.WorldBounds.Overlaps(worth.Rect!.WorldBounds));
    }

    [Fact]
    public void Who_can_not_publish_his_room_finds_it_as_it_was_and_all_finds_in_their_places()
    {
        Enter();
        var (shown, storage) = (Room.itemsData.Select(Id).ToArray(),
            Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order().ToArray());
        Press("furnish");
        WaitFor(GalleryPages.Edit);
        Choose(Id(Room.itemsData[^1]));
        Press("away");
        RunSteps(30);
        Proxy.RefusedPath = "gallery/update";
        Press("publish");
        RunUntil(static () => (Pages.currentPage, Pages.GetCurrentPopup()) == (CityPages.Main, GenericErrorPopup.PageName));
        Proxy.RefusedPath = null;
        RunSteps(60);
        GoBack();
        HelperCity.GoDirectlyTo(BuildingType.GALLERY, true, true);
        WaitFor(GalleryPages.Visualization);
        RunSteps(60);
        Assert.Equal(shown, Room.itemsData.Select(Id));
        Assert.Equal(storage, Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order());

        static string Id(GalleryItemData item) => item.itemData.playerItemId;
    }

    [Fact]
    public void A_tap_brings_a_find_into_the_room_while_there_is_a_place()
    {
        Enter();
        Press("furnish");
        WaitFor(GalleryPages.Edit);
        World.Tap(World.Cameras.ToScreen(View.itemIdViews![Room.itemsData[^1].itemData.playerItemId].GetCollider()!.Bounds.Centre));
        RunSteps(30);
        Press("away");
        RunSteps(30);
        Press("inventory_button");
        RunSteps(60);
        // presses the back key, which must close only the list of items
        GoBack();
        Assert.Equal((false, false), (World.Scenes.Find<GalleryEditMenu>()!.inventory.IsOpen(), Pages.HasPopupOpen));
        Press("inventory_button");
        RunSteps(60);
        var tapped = Tap();
        RunUntil(() => Room.FindGalleryItem(tapped) is not null);
        RunSteps(30);
        var refused = Tap();
        Assert.Equal((GalleryPages.PopupFull, true), (Pages.GetCurrentPopup(), Room.FindGalleryItem(refused) is null));
    }

    /// <summary>Taps the item in the middle of the list.</summary>
    RuntimeItemData Tap()
    {
        var cell = World.Scenes.Find<GalleryEditMenu>()!.inventory.uiItemList.GetItemCells()
            .MinBy(static cell => MathF.Abs(cell.Rect.WorldBounds.Centre.X - World.Current.Ui.ScreenSize.X / 2))!;
        var item = cell.runtimeItemData!;
        World.Tap(new(cell.Rect.WorldBounds.Centre, 0));
        RunSteps(30);
        return item;
    }

    [Fact]
    public void Who_buys_a_room_stands_in_it_and_the_back_key_ends_a_photo()
    {
        // raises the gallery's level, which allows one more room than the player owns
        StartInCityWith(static state =>
        {
            state.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.GALLERY)!.level++;
            (state.playerWallet.sc, state.playerWallet.hc) = (10_000_000, 10_000);
        });
        var owned = 0;
        // leaves and enters the gallery with another language; the way back and the price of the locked room must still be there
        foreach (var language in (string[])["de", "en"])
        {
            HelperCity.GoDirectlyTo(BuildingType.GALLERY, true, true);
            WaitFor(GalleryPages.Visualization);
            RunSteps(60);
            owned = Galleries.selectedGallery!.rooms.Count(static room => room.bought);
            for (var roomIndex = 0; roomIndex < owned; roomIndex++)
            {
                View.GoToNextRoom();
                RunSteps(120);
            }
            Assert.Equal(GalleryPages.Locked, Pages.currentPage);
            StringTables.Language = language;
            RunSteps(60);
            if (language == "en")
                break;
            GoBack();
            RunUntil(static () => IsCityFree);
        }
        // buys the room while the server refuses it, and once more, which must work
        RunWithRefusal("gallery/unlock-room", () => Press("buy room"));
        Press("buy room");
        WaitFor(GalleryPages.Unlocked);
        RunSteps(60);
        Press("continue");
        WaitFor(GalleryPages.Visualization);
        Assert.Equal((owned + 1, true), (View.GetCurrentRoomView()!.roomNumber, Room.bought));
        var mark = World.Scenes.FindObject("restyle")!.Find("badge")!;
        Assert.False(mark.ActiveSelf);
        // marks all walls and floors as new, for which the brush button must show a badge
        PlayerPrefs.SetObject<List<string>>(SkinsMenu.ADVISE_NEW_SKIN_ITEM_KEY, []);
        Press("photo");
        WaitFor(GalleryPages.Photo);
        RunSteps(30);
        GoBack();
        WaitFor(GalleryPages.Visualization);
        Assert.True(mark.ActiveSelf);
    }

    [Fact]
    public void A_look_that_is_refused_when_the_player_is_in_the_next_room_is_off_again()
    {
        const string Velvet = "skin_gallery-upper_background-velvet";
        PlayerPrefs.SetString("first_time_room_skins", "seen");
        Enter();
        Player.playerSkins.unlocked.Add(new() { skinConfigId = Velvet });
        Send(new TriggerChangePage(GalleryPages.Skins));
        RunSteps(120);
        var menu = World.Scenes.Find<SkinsMenu>()!;
        var placement = menu.GetPlacement();
        Proxy.DelaySteps = 120;
        RunWithRefusal("-skin", () =>
        {
            menu.PreviewSkin(Velvet);
            RunSteps(130);
            GoBack();
            View.GoToNextRoom();
            RunSteps(30);
            Assert.Equal(Velvet, Player.playerSkins.GetSkinByPlacement(SkinType.INTERN_GALLERY, placement)!.skinConfigId);
        });
        Assert.Null(Player.playerSkins.GetSkinByPlacement(SkinType.INTERN_GALLERY, placement));
    }

    [Fact]
    public void A_double_tap_on_cancel_ends_the_furnishing_and_opens_nothing()
    {
        Enter();
        Press("furnish");
        WaitFor(GalleryPages.Edit);
        var cancel = World.Scenes.FindObject("cancel")!.Rect!.WorldBounds.Centre;
        TapTwice(cancel, 20);
        RunSteps(60);
        Assert.Equal((GalleryPages.Visualization, ""), (Pages.currentPage, Pages.GetCurrentPopup()));
    }

    [Fact]
    public void Who_taps_twice_for_a_photo_sees_nothing_but_his_room()
    {
        Enter();
        var photo = World.Scenes.FindObject("photo")!.Rect!.WorldBounds.Centre;
        TapTwice(photo);
        RunSteps(60);
        Assert.Equal(GalleryPages.Photo, Pages.currentPage);
        World.Tap(new(photo, 0));
        WaitFor(GalleryPages.Visualization);
    }

    [Fact]
    public void Cancelling_puts_everything_back()
    {
        Enter();
        var (before, storage) = (GameJson.Write(Room.itemsData), Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order().ToArray());
        Press("furnish");
        WaitFor(GalleryPages.Edit);
        var moved = View.itemGridObjects!.First(static pair => pair.Value.gridRange.y < 0.5f && pair.Value.transform.LocalPosition.Z > -2);
        var position = World.Cameras.ToScreen(moved.Key.GetCollider()!.Bounds.Centre);
        Drag(position, position + new Vector3(-60, -40, 0));
        Assert.NotEqual(before, GameJson.Write(Room.itemsData.Select(item => new GalleryItemData
        {
            itemData = item.itemData,
            itemPosition = View.itemGridObjects![View.itemIdViews![item.itemData.playerItemId]].transform.LocalPosition,
        })));
        // turns the first item in the room, and puts a new item in the place of the last one
        var (turned, gone) = (Room.itemsData[0].itemData.playerItemId, Room.itemsData[^1].itemData.playerItemId);
        var turn = View.itemGridObjects![View.itemIdViews![turned]].GetRotation();
        Choose(turned);
        Press("turn");
        Choose(gone);
        Press("away");
        RunSteps(30);
        Press("inventory_button");
        RunSteps(60);
        var added = Tap();
        RunUntil(() => Room.FindGalleryItem(added) is not null);
        RunSteps(30);
        GoBack();
        Assert.Equal(GalleryPages.PopupCancel, Pages.GetCurrentPopup());
        Press("cancel_yes");
        WaitFor(GalleryPages.Visualization);
        Assert.Equal(before, GameJson.Write(Room.itemsData));
        Assert.Equal((turn, false), (View.itemGridObjects![View.itemIdViews![turned]].GetRotation(), View.itemIdViews.ContainsKey(added.playerItemId)));
        Assert.Equal(storage, Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order());
    }

    void Choose(string playerItemId)
    {
        World.Tap(World.Cameras.ToScreen(View.itemIdViews![playerItemId].GetCollider()!.Bounds.Centre));
        RunSteps(30);
    }

    [Fact]
    public void A_visitor_looks_at_a_neighbours_rooms_and_is_back_in_his_city()
    {
        Start();
        WaitForCityAndClosePopups();
        var visit = DataContainers.Get<RuntimeVisitCityScriptable>().Data;
        visit.playerId = "neighbour_velvet";
        var loading = visit.VisitCityAndReload();
        RunUntil(() => loading.IsCompleted);
        RunUntil(static () => City.isCityLoaded && Pages.currentPage == CityPages.Visit);
        RunSteps(60);
        // enters the gallery twice and then presses the button that leads home; the first tap must count
        var homeButton = World.Scenes.FindObject("visit_home")!.GetInBranch<Button>()!;
        for (var taps = 0; taps < 2; taps++, RunSteps(6))
            Send(new TriggerVisitBuilding(City.GetBuildingViewByType(BuildingType.GALLERY)!));
        Press(homeButton);
        WaitFor(GalleryPages.Visit);
        Assert.Equal("neighbour_velvet", Galleries.selectedGallery!.userId);
        Assert.Equal(1, Galleries.gallerySessionData.numberGalleriesVisited);
        RunSteps(60);
        GoBack();
        RunUntil(static () => City.isCityLoaded && Pages.currentPage == CityPages.Visit);
        Assert.True(visit.isVisiting);
        // enters the gallery again after leaving it, which must keep the player inside
        Send(new TriggerVisitBuilding(City.GetBuildingViewByType(BuildingType.GALLERY)!));
        WaitFor(GalleryPages.Visit);
        RunSteps(120);
        Assert.Equal(GalleryPages.Visit, Pages.currentPage);
        GoBack();
        RunUntil(static () => City.isCityLoaded && Pages.currentPage == CityPages.Visit);
    }

    [Fact]
    public void The_back_key_closes_what_the_specialist_says_before_it_leaves_the_room()
    {
        Enter();
        var specialist = World.Scenes.Find<GallerySpecialistInfo>()!;
        specialist.DismissNotification();
        Assert.False(specialist.notificationGroups[0].ActiveSelf);
        // adds an item that fits into the room, as from a box
        Player.playerInventory.itemsData.Add(DataContainers.Get<DatabaseItemsScriptable>().CreateRuntimeItemById("squeezebox"));
        Send(new OnPlayerDataChanged());
        Assert.True(specialist.notificationGroups[0].ActiveSelf);
        Player.playerInventory.itemsData.RemoveAt(Player.playerInventory.itemsData.Count - 1);
        Press(specialist.infoButton.Get<Button>()!);
        RunSteps(60);
        Assert.True(specialist.thisPage.isPageEnabled);
        // the popup explains the button for furnishing the room, so it must not cover it
        Assert.False(specialist.contentVerticalGroup.Rect!.WorldBounds.Overlaps(World.Scenes.FindObject("furnish")!.Rect!.WorldBounds));
        GoBack();
        Assert.False(specialist.thisPage.isPageEnabled);
        Assert.False(IsCityFree);
        GoBack();
        RunUntil(static () => IsCityFree);
    }
}
