using Tests.Game.City;
using Vantor.GalleryGrid;

namespace Tests.Game.Collections;

/// <summary>Tests the player's own gallery, which has one furnished room, and the gallery of another player.</summary>
public sealed class GalleryJourneyTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    static GalleryRoomData CurrentRoom => GameData.Galleries.selectedGallery!.GetCurrentRoom()!;

    GalleryView RoomView => World.Scenes.Find<GalleryView>()!;

    void StartInGallery()
    {
        StartGame();
        WaitForCityAndClosePopups();
        EnterBuilding(BuildingType.GALLERY);
        WaitForPage(GalleryPageNames.OwnGallery);
        RunSeconds(1);
    }

    /// <summary>Opens the editor of the current room.</summary>
    void StartEditing()
    {
        Press("furnish");
        WaitForPage(GalleryPageNames.RoomEditing);
    }

    /// <summary>Taps an item in the current room.</summary>
    void SelectItem(string playerItemId)
    {
        World.Tap(World.Cameras.WorldToScreen(RoomView.itemIdViews![playerItemId].GetCollider()!.WorldBounds.Centre));
        RunSeconds(0.5f);
    }

    /// <summary>Takes the last item of the current room back into the storage. Only works in the editor.</summary>
    void RemoveLastItem()
    {
        SelectItem(CurrentRoom.itemsData[^1].itemData.playerItemId);
        Press("away");
        RunSeconds(0.5f);
    }

    /// <summary>Prevents that an introduction opens together with the menu of skins.</summary>
    static void SkipSkinIntroduction() => PlayerPrefs.SetString("first_time_room_skins", "seen");

    /// <summary>Drags the finger slowly from one point of the screen to another.</summary>
    void Drag(Vector3 from, Vector3 to)
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, new(from.X, from.Y)));
        for (var step = 1; step <= 20; step++)
        {
            var position = Vector3.Lerp(from, to, step / 20f);
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, new(position.X, position.Y)));
            StepWorld(2);
        }

        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, new(to.X, to.Y)));
        RunSeconds(0.5f);
    }

    [Fact]
    public void Tapping_a_skin_pin_opens_the_tab_for_its_room_part()
    {
        SkipSkinIntroduction();
        StartInGallery();
        Send(new TriggerChangePage(GalleryPageNames.RoomSkins));
        RunSeconds(2);

        // taps one pin for each part of the room that can have skins
        foreach (var pin in World.Scenes.FindAll<SkinPin>().DistinctBy(static pin => pin.SubType))
        {
            World.Tap(World.Cameras.WorldToScreen(pin.Object.Get<BoxCollider>()!.WorldBounds.Centre));
            RunSeconds(1);
            Assert.Equal(pin.SubType, World.Scenes.Find<SkinsMenu>()!.selectedTabId);
        }

        GoBack();
        WaitForPage(GalleryPageNames.OwnGallery);
    }

    [Fact]
    public void Published_gallery_item_keeps_its_position_after_a_restart()
    {
        StartInGallery();
        var storedCount = Player.playerInventory.itemsData.Count;
        var serverInventory = GameJson.Serialize(Player.playerInventory);

        // selects an item in the room, which opens the buttons for editing it
        StartEditing();
        var removedItem = CurrentRoom.itemsData[^1].itemData;
        var removedView = RoomView.itemIdViews![removedItem.playerItemId];
        SelectItem(removedItem.playerItemId);
        Assert.Equal(GalleryPageNames.ItemEditing, Pages.currentPage);

        // changes the shape of the window; the buttons must stay beside the item that they belong to
        foreach (var window in (Vector2[])[new(960, 1080), Canvas.ReferenceSize])
        {
            World.Ui.ScreenSizeInPixels = window;
            RunSeconds(0.5f);
            var itemPosition = World.Cameras.WorldToScreen(removedView.GetCollider()!.WorldBounds.Centre);
            var buttons = World.Scenes.Find<GalleryItemEditMenu>()!.leftGroup.Position;

            // the buttons may be higher or lower than the item by at most 12 % of the window's width
            var heightDifference = MathF.Abs(buttons.Y - itemPosition.Y);
            Assert.InRange(heightDifference / window.X, 0, 0.12f);
        }

        // removes the item from the room
        Press("away");
        RunSeconds(0.5f);

        // loads the server's list of stored items, which doesn't contain the removed item yet; the game must still show it
        Player.playerInventory.UpdateValues(GameJson.Deserialize<PlayerInventoryData>(serverInventory)!);
        Assert.Equal(storedCount + 1, Player.playerInventory.itemsData.Count);

        // drags another item from the list onto the platform. The list scrolls at first, because the finger moves almost horizontally
        Press("inventory_button");
        RunSeconds(1);
        var menu = World.Scenes.Find<GalleryEditMenu>()!;
        var visibleCells = menu.inventory.uiItemList.GetItemCells().Where(static cell => cell.Rect.WorldBounds.Centre.X > 0);
        var firstCell = visibleCells.MinBy(static cell => cell.Rect.WorldBounds.Centre.X)!;
        var placedItem = firstCell.runtimeItemData!;
        var pointOnPlatform = World.Cameras.WorldToScreen(new(0.5f, 0.35f, 1));
        Drag(new(firstCell.Rect.WorldBounds.Centre, 0), pointOnPlatform);

        // waits until the item stands in the room; its size is calculated on another thread
        RunUntil(() => CurrentRoom.FindGalleryItem(placedItem) is not null);
        RunSeconds(0.5f);
        Press("publish");
        WaitForPage(GalleryPageNames.OwnGallery);
        var position = CurrentRoom.FindGalleryItem(placedItem)!.itemPosition;
        Assert.Equal(GameData.Galleries.selectedGallery!.CalculateTotalNetworth(), Player.playerStatus.galleryNetWorth);
        Assert.DoesNotContain(Player.playerInventory.itemsData, item => item.playerItemId == placedItem.playerItemId);
        Assert.False(GameData.InputState.lockCameraInputs);

        // the placed item has the same position after a restart of the game
        HelperCore.ResetGame();
        RunUntilCityIsIdle();
        EnterBuilding(BuildingType.GALLERY);
        WaitForPage(GalleryPageNames.OwnGallery);
        Assert.Equal(position, CurrentRoom.FindGalleryItem(placedItem)!.itemPosition);

        // waits until the transition to the room has ended
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Net_worth_label_covers_no_other_text_on_the_gallery_item_card()
    {
        // opens the card of an item
        StartInGallery();
        SelectItem(CurrentRoom.itemsData[^1].itemData.playerItemId);
        RunSeconds(0.5f);
        var card = World.Scenes.Find<UIGalleryItem>()!;

        // the label consists of the text with the net worth, and its background
        var label = card.networthText.Object.Parent!;
        Assert.True(label.IsActiveInHierarchy);

        var otherTexts = card.Object.GetAllInBranch<Text>().Except(label.GetAllInBranch<Text>());
        var visibleTexts = otherTexts.Where(static text => text.Object.IsActiveInHierarchy && text.Content.Length > 0);
        Assert.DoesNotContain(visibleTexts, text => text.Rect.WorldBounds.Overlaps(label.Rect!.WorldBounds));
    }

    [Fact]
    public void Net_worth_labels_match_the_room_total_after_a_gallery_upgrade()
    {
        // shows a label with the net worth above each item
        StartInGallery();
        Press(World.Scenes.Find<ItemNetworthToggleButton>()!.buttonUI);

        // the player buys five minor levels of the gallery, which raise the net worth of all items in it
        var gallery = Player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.GALLERY)!;
        gallery.minorLevel += 5;
        Send(new OnUpgradeMinorBuilding(gallery));

        // the numbers on the labels must add up to the new total of the room
        var labelTexts = World.Scenes.FindAll<ItemNetworthTooltip>().Select(static label => label.networthText.Content);
        var sumOfLabels = labelTexts.Sum(static text => long.Parse(text, NumberStyles.AllowThousands));
        var roomTotal = CurrentRoom.lastCalculatedNetworth;
        Assert.Equal(roomTotal, sumOfLabels);
    }

    [Fact]
    public void Gallery_and_storage_are_restored_when_publishing_is_refused()
    {
        StartInGallery();
        var roomItems = CurrentRoom.itemsData.Select(GetId).ToArray();
        var storedItems = Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order().ToArray();

        StartEditing();
        RemoveLastItem();

        // the refusal leads back to the city, where a popup reports the error
        Proxy.RefusedPath = "gallery/update";
        Press("publish");
        RunUntil(static () => Pages.currentPage == CityPages.Main && Pages.GetCurrentPopup() == GenericErrorPopup.PageName);
        Proxy.RefusedPath = null;
        RunSeconds(1);
        GoBack();

        // the removed item is in the room again
        EnterBuilding(BuildingType.GALLERY);
        WaitForPage(GalleryPageNames.OwnGallery);
        RunSeconds(1);
        Assert.Equal(roomItems, CurrentRoom.itemsData.Select(GetId));
        Assert.Equal(storedItems, Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order());

        static string GetId(GalleryItemData item) => item.itemData.playerItemId;
    }

    [Fact]
    public void Gallery_editing_continues_after_the_computer_sleeps()
    {
        StartInGallery();
        StartEditing();
        RemoveLastItem();
        var itemCount = CurrentRoom.itemsData.Count;

        // the computer sleeps for 16 minutes; the date and time go on, but the counter that measures the game's steps may stand still
        World.SetFocus(false);
        Clock.AddedToUtcNow = TimeSpan.FromMinutes(16);
        World.SetFocus(true);

        // the player must still be in the editor
        RunSeconds(4);
        Assert.Equal(GalleryPageNames.RoomEditing, Pages.currentPage);

        // the game must know the correct time
        var clockError = Clock.GetUtcNow().UtcDateTime - GameTimeController.GetServerCurrentTime();
        Assert.InRange(clockError.TotalSeconds, -1, 1);

        // the player must be able to publish the room without the removed item
        Press("publish");
        WaitForPage(GalleryPageNames.OwnGallery);
        Assert.Equal(itemCount, CurrentRoom.itemsData.Count);
    }

    /// <summary>Returns an item that stands low and in front of the shelves, so that nothing covers it.</summary>
    KeyValuePair<ItemView, ItemGridObject> FindItemOnPlatform() =>
        RoomView.itemGridObjects!.First(static pair => pair.Value.gridRange.y < 0.5f && pair.Value.transform.LocalPosition.Z > -2);

    /// <param name="hasSecondTouch">True if a second finger interrupts the drag, false if the game loses the focus.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Dragged_gallery_item_is_dropped_on_focus_loss_or_a_second_touch(bool hasSecondTouch)
    {
        StartInGallery();
        StartEditing();
        var (view, item) = FindItemOnPlatform();
        var itemOnScreen = World.Cameras.WorldToScreen(view.GetCollider()!.WorldBounds.Centre);

        // the game calls CancelTouchesAndKeys when it loses the focus
        Action interrupt = hasSecondTouch ? TouchWithSecondFinger : World.Input.CancelTouchesAndKeys;

        // the item must be dropped although the first finger hasn't been lifted
        Drag(from: new(itemOnScreen.X, itemOnScreen.Y), offset: new Vector2(-60, -40), beforeRelease: interrupt);
        RunSeconds(0.5f);
        Assert.Equal(0, item.liftHeight);

        // neither a drag that begins on a button nor a movement of the second finger must move the item
        var droppedPosition = item.transform.LocalPosition;
        var turnButton = World.Scenes.FindObject("turn")!.GetInBranch<Button>()!;
        Drag(turnButton, offset: new(150, 60));
        SendSecondFinger(InputKind.PointerMove, itemOnScreen.X + 200);
        Assert.Equal(droppedPosition, item.transform.LocalPosition);

        void TouchWithSecondFinger() => SendSecondFinger(InputKind.PointerDown, itemOnScreen.X);

        void SendSecondFinger(InputKind kind, float x)
        {
            World.Input.AddEvent(new InputEvent(kind, new(x, itemOnScreen.Y), Finger: 2));
            StepWorld(2);
        }
    }

    [Fact]
    public void Tapped_items_are_placed_in_the_gallery_room_until_it_is_full()
    {
        // the room of this player is full, so one place is free after this
        StartInGallery();
        StartEditing();
        RemoveLastItem();

        // the back key must close only the list of stored items, and not the editor
        OpenStorageList();
        GoBack();
        Assert.False(World.Scenes.Find<GalleryEditMenu>()!.inventory.IsOpen());
        Assert.False(Pages.HasPopupOpen);

        // the first tapped item must take the free place
        OpenStorageList();
        var placedItem = TapMiddleItem();
        RunUntil(() => CurrentRoom.FindGalleryItem(placedItem) is not null);
        RunSeconds(0.5f);

        // the second one must be refused
        var refusedItem = TapMiddleItem();
        Assert.Equal(GalleryPageNames.RoomFullPopup, Pages.GetCurrentPopup());
        Assert.Null(CurrentRoom.FindGalleryItem(refusedItem));

        void OpenStorageList()
        {
            Press("inventory_button");
            RunSeconds(1);
        }
    }

    /// <summary>Taps the item in the middle of the storage list, and returns it.</summary>
    RuntimeItemData TapMiddleItem()
    {
        var middleOfScreen = World.Ui.ScreenSizeInPixels.X / 2;
        var cells = World.Scenes.Find<GalleryEditMenu>()!.inventory.uiItemList.GetItemCells();
        var middleCell = cells.MinBy(cell => MathF.Abs(cell.Rect.WorldBounds.Centre.X - middleOfScreen))!;
        var item = middleCell.runtimeItemData!;
        World.Tap(new(middleCell.Rect.WorldBounds.Centre, 0));
        RunSeconds(0.5f);
        return item;
    }

    [Fact]
    public void Buying_a_gallery_room_opens_it_and_back_key_leaves_photo_mode()
    {
        // raises the gallery's level, which allows one more room than the player owns
        StartInCityWith(static state =>
        {
            state.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.GALLERY)!.level++;
            state.playerWallet.Coins = 10_000_000;
            state.playerWallet.Gems = 10_000;
        });
        var ownedRooms = 0;

        // leaves and enters the gallery with another language; the way back and the price of the locked room must still be there
        foreach (var language in (string[])["de", "en"])
        {
            EnterBuilding(BuildingType.GALLERY);
            WaitForPage(GalleryPageNames.OwnGallery);
            RunSeconds(1);
            ownedRooms = GameData.Galleries.selectedGallery!.rooms.Count(static room => room.bought);

            // the locked room follows after those that the player owns
            for (var roomIndex = 0; roomIndex < ownedRooms; roomIndex++)
            {
                RoomView.GoToNextRoom();
                RunSeconds(2);
            }

            Assert.Equal(GalleryPageNames.LockedRoom, Pages.currentPage);
            StringTables.Language = language;
            RunSeconds(1);

            // the second time, the player stays to buy the room
            if (language == "en")
                break;

            GoBack();
            RunUntil(static () => IsCityIdle);
        }

        // buys the room while the server refuses it, and once more, which must work
        RunWithRefusal("gallery/unlock-room", () => Press("buy room"));
        Press("buy room");
        WaitForPage(GalleryPageNames.UnlockedRoom);
        RunSeconds(1);
        Press("continue");
        WaitForPage(GalleryPageNames.OwnGallery);
        Assert.Equal(ownedRooms + 1, RoomView.GetCurrentRoomView()!.roomNumber);
        Assert.True(CurrentRoom.bought);

        // marks all walls and floors as new while photo mode is open; afterwards, the brush button must show a badge
        var newSkinsBadge = World.Scenes.FindObject("restyle")!.Find("badge")!;
        Assert.False(newSkinsBadge.IsActiveSelf);
        PlayerPrefs.SetObject<List<string>>(SkinsMenu.ADVISE_NEW_SKIN_ITEM_KEY, []);
        Press("photo");
        WaitForPage(GalleryPageNames.PhotoMode);
        RunSeconds(0.5f);
        GoBack();
        WaitForPage(GalleryPageNames.OwnGallery);
        Assert.True(newSkinsBadge.IsActiveSelf);
    }

    [Fact]
    public void Refused_gallery_skin_is_removed_even_after_the_player_changes_rooms()
    {
        const string Velvet = "skin_gallery-upper_background-velvet";
        SkipSkinIntroduction();
        StartInGallery();

        // the player owns the skin, and opens the menu in which it can be applied to the room
        Player.playerSkins.unlocked.Add(new() { skinConfigId = Velvet });
        Send(new TriggerChangePage(GalleryPageNames.RoomSkins));
        RunSeconds(2);
        var menu = World.Scenes.Find<SkinsMenu>()!;
        var placeInRoom = menu.GetPlacement();

        // the server answers late, so that it refuses the skin when the player is already in the next room
        Proxy.DelaySteps = 2 * GameTime.StepsPerSecond;
        RunWithRefusal("-skin", ApplySkinAndGoToNextRoom);

        // the refusal must have removed the skin from the first room
        Assert.Null(GetAppliedSkin());

        void ApplySkinAndGoToNextRoom()
        {
            // applies the skin, which the menu sends to the server after two seconds
            menu.PreviewSkin(Velvet);
            RunSteps(130);

            GoBack();
            RoomView.GoToNextRoom();
            RunSeconds(0.5f);
            Assert.Equal(Velvet, GetAppliedSkin()!.skinConfigId);
        }

        SkinData? GetAppliedSkin() => Player.playerSkins.GetSkinByPlacement(SkinType.INTERN_GALLERY, placeInRoom);
    }

    [Fact]
    public void Double_tap_on_cancel_leaves_gallery_editing_without_opening_a_popup()
    {
        StartInGallery();
        StartEditing();
        var buttonPosition = World.Scenes.FindObject("cancel")!.Rect!.WorldBounds.Centre;

        // the first tap closes the editor; the second one must not press a button of the page that appears there
        TapTwice(buttonPosition, stepsBetween: 20);
        RunSeconds(1);
        Assert.Equal(GalleryPageNames.OwnGallery, Pages.currentPage);
        Assert.Equal("", Pages.GetCurrentPopup());
    }

    [Fact]
    public void Double_tap_on_the_photo_button_stays_in_photo_mode()
    {
        StartInGallery();
        var buttonPosition = World.Scenes.FindObject("photo")!.Rect!.WorldBounds.Centre;
        TapTwice(buttonPosition);
        RunSeconds(1);
        Assert.Equal(GalleryPageNames.PhotoMode, Pages.currentPage);

        // a later tap at the same place must leave the photo mode
        World.Tap(new(buttonPosition, 0));
        WaitForPage(GalleryPageNames.OwnGallery);
    }

    [Fact]
    public void Cancelling_gallery_editing_restores_all_items()
    {
        StartInGallery();
        var savedRoom = GameJson.Serialize(CurrentRoom.itemsData);
        var storedItems = Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order().ToArray();
        StartEditing();

        // moves an item
        var (movedView, movedItem) = FindItemOnPlatform();
        var startPosition = movedItem.transform.LocalPosition;
        var screenPosition = World.Cameras.WorldToScreen(movedView.GetCollider()!.WorldBounds.Centre);
        Drag(screenPosition, screenPosition + new Vector3(-60, -40, 0));
        Assert.NotEqual(startPosition, movedItem.transform.LocalPosition);

        // turns the first item in the room, and puts a new item in the place of the last one
        var turnedId = CurrentRoom.itemsData[0].itemData.playerItemId;
        var removedId = CurrentRoom.itemsData[^1].itemData.playerItemId;
        var savedRotation = GetRotation(turnedId);
        SelectItem(turnedId);
        Press("turn");
        SelectItem(removedId);
        Press("away");
        RunSeconds(0.5f);
        Press("inventory_button");
        RunSeconds(1);
        var addedItem = TapMiddleItem();
        RunUntil(() => CurrentRoom.FindGalleryItem(addedItem) is not null);
        RunSeconds(0.5f);

        // cancels the editing, which must undo all these changes
        GoBack();
        Assert.Equal(GalleryPageNames.CancelPopup, Pages.GetCurrentPopup());
        Press("cancel_yes");
        WaitForPage(GalleryPageNames.OwnGallery);
        Assert.Equal(savedRoom, GameJson.Serialize(CurrentRoom.itemsData));
        Assert.Equal(savedRotation, GetRotation(turnedId));
        Assert.False(RoomView.itemIdViews!.ContainsKey(addedItem.playerItemId));
        Assert.Equal(storedItems, Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order());

        float GetRotation(string playerItemId) => RoomView.itemGridObjects![RoomView.itemIdViews![playerItemId]].GetRotation();
    }

    [Fact]
    public void Leaving_a_visited_gallery_returns_to_the_visited_city()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // gives the player the task to visit four galleries, both on the server and in the game
        var state = ServerPlayer;
        foreach (var player in (PlayerData[])[state, Player])
        {
            var task = player.playerTasks.season.tasks[^1];
            task.taskConfigId = "visit";
            task.extra = "";
            task.progress = 0;
            task.goal = 4;
        }

        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));

        // visits another player's city
        var visit = GameData.Get<RuntimeVisitCityScriptable>().Data;
        visit.playerId = "neighbour_velvet";
        var loading = visit.VisitCityAndReload();
        RunUntil(() => loading.IsCompleted);
        RunUntil(static () => City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity);
        RunSeconds(1);

        // taps the gallery twice and then the button that leads home; the first tap must count
        var homeButton = World.Scenes.FindObject("visit_home")!.GetInBranch<Button>()!;
        for (var taps = 0; taps < 2; taps++)
        {
            Send(new TriggerVisitBuilding(City.GetBuildingViewByType(BuildingType.GALLERY)!));
            RunSteps(6);
        }

        Press(homeButton);
        WaitForPage(GalleryPageNames.VisitedGallery);
        Assert.Equal("neighbour_velvet", GameData.Galleries.selectedGallery!.userId);
        Assert.Equal(1, GameData.Galleries.gallerySessionData.numberGalleriesVisited);

        // the back key leads to the visited city, not to the player's own
        RunSeconds(1);
        GoBack();
        RunUntil(static () => City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity);
        Assert.True(visit.isVisiting);

        // enters the gallery again after leaving it, which must keep the player inside
        Send(new TriggerVisitBuilding(City.GetBuildingViewByType(BuildingType.GALLERY)!));
        WaitForPage(GalleryPageNames.VisitedGallery);
        RunSeconds(2);
        Assert.Equal(GalleryPageNames.VisitedGallery, Pages.currentPage);
        GoBack();
        RunUntil(static () => City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity);

        // the task to visit several galleries must count this one only once
        Assert.Equal(1, ServerPlayer.playerTasks.season.tasks[^1].progress);
    }

    [Fact]
    public void Back_key_closes_the_specialist_panel_before_leaving_the_gallery()
    {
        StartInGallery();
        var specialist = World.Scenes.Find<GallerySpecialistInfo>()!;
        AssertNewItemIsProposed(specialist);

        // opens the panel, which must not cover the button for furnishing the room
        Press(specialist.infoButton.Get<Button>()!);
        RunSeconds(1);
        Assert.True(specialist.thisPage.isPageEnabled);
        var panelArea = specialist.contentVerticalGroup.Rect!.WorldBounds;
        var furnishButtonArea = World.Scenes.FindObject("furnish")!.Rect!.WorldBounds;
        Assert.False(panelArea.Overlaps(furnishButtonArea));

        // the first press of the back key must close only the panel
        GoBack();
        Assert.False(specialist.thisPage.isPageEnabled);
        Assert.False(IsCityIdle);

        // the second one must leave the gallery
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Checks that the specialist proposes to show a new item in the gallery, after the player has dismissed an earlier proposal.</summary>
    static void AssertNewItemIsProposed(GallerySpecialistInfo specialist)
    {
        var proposal = specialist.notificationGroups[0];
        specialist.DismissNotification();
        Assert.False(proposal.IsActiveSelf);

        // the player gets a valuable item while the gallery is open
        var storedItems = Player.playerInventory.itemsData;
        storedItems.Add(GameData.Items.CreateRuntimeItemById("squeezebox"));
        Send(new OnPlayerDataChanged());
        Assert.True(proposal.IsActiveSelf);

        // removes the item again, because the server doesn't know it
        storedItems.RemoveAt(storedItems.Count - 1);
    }
}
