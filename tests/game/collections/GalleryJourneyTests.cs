using Tests.Game.City;
using Vantor.GalleryGrid;

namespace Tests.Game.Collections;

/// <summary>Tests the player's own gallery, which has one furnished room, and the gallery of another player.</summary>
public sealed class GalleryJourneyTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    static GalleryRoomData CurrentRoom => GameData.Galleries.selectedGallery!.GetCurrentRoom()!;

    GalleryView RoomView => World.Scenes.Find<GalleryView>()!;

    /// <summary>The ids of all items in the player's storage, in alphabetical order.</summary>
    static string[] StoredItemIds => [.. Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order()];

    void StartInGallery()
    {
        StartGame();
        WaitForCityAndClosePopups();
        EnterGallery();
    }

    /// <summary>Enters the player's gallery, and waits until the transition to its first room has ended.</summary>
    void EnterGallery()
    {
        EnterBuilding(BuildingType.GALLERY);
        WaitForPage(GalleryPageNames.OwnGallery);

        // the camera in front of the building is still active, but the player must see the room at once
        Assert.NotNull(World.Cameras.ActiveCamera!.Object.GetInParents<GalleryRoomView>());
        RunSeconds(1);
    }

    /// <summary>Opens the editor of the current room.</summary>
    void StartEditing()
    {
        Press("furnish");
        WaitForPage(GalleryPageNames.RoomEditing);
    }

    /// <summary>Publishes the room as it is in the editor, and waits until the editor has closed.</summary>
    void PublishRoom()
    {
        Press("publish");
        WaitForPage(GalleryPageNames.OwnGallery);
    }

    Vector3 GetScreenPosition(ItemView item) => World.Cameras.WorldToScreen(item.GetCollider()!.WorldBounds.Centre);

    /// <summary>Taps an item in the current room.</summary>
    void SelectItem(string playerItemId)
    {
        World.Tap(GetScreenPosition(RoomView.itemIdViews![playerItemId]));
        RunSeconds(0.5f);
    }

    /// <summary>Takes the selected item back into the storage. Only works in the editor.</summary>
    void RemoveSelectedItem()
    {
        Press("away");
        RunSeconds(0.5f);
    }

    /// <summary>Takes the last item of the current room back into the storage. Only works in the editor.</summary>
    void RemoveLastItem()
    {
        SelectItem(CurrentRoom.itemsData[^1].itemData.playerItemId);
        RemoveSelectedItem();
    }

    /// <summary>Opens the list of stored items in the editor.</summary>
    void OpenStorageList()
    {
        Press("inventory_button");
        RunSeconds(1);
    }

    /// <summary>The items in the list of <see cref="OpenStorageList"/>. Some of them may lie beyond the edge of the screen.</summary>
    IReadOnlyList<ItemCell> StorageCells => World.Scenes.Find<GalleryEditMenu>()!.inventory.uiItemList.GetItemCells();

    /// <summary>Waits until an item from the storage stands in the room. This takes some time, because its size is calculated on another thread.</summary>
    void WaitUntilPlaced(RuntimeItemData item)
    {
        RunUntil(() => CurrentRoom.FindGalleryItem(item) is not null);
        RunSeconds(0.5f);
    }

    /// <summary>Opens the menu in which the player chooses the walls and floors of the current room.</summary>
    void OpenSkinsMenu()
    {
        // marks the help popup as seen, because it would open together with the menu
        PlayerPrefs.SetString(SkinsMenu.GetHelpSeenKey("room"), "seen");
        Send(new TriggerChangePage(GalleryPageNames.RoomSkins));
        RunSeconds(2);
    }

    /// <summary>Drags the finger slowly from one point of the screen to another.</summary>
    void DragSlowly(Vector3 from, Vector3 to)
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
        StartInGallery();
        OpenSkinsMenu();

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
        var oldItemCount = Player.playerInventory.itemsData.Count;
        var oldInventory = GameJson.Serialize(Player.playerInventory);

        // the player selects an item in the room, which must open the buttons for editing it
        StartEditing();
        var removedItem = CurrentRoom.itemsData[^1].itemData;
        SelectItem(removedItem.playerItemId);
        Assert.Equal(GalleryPageNames.ItemEditing, Pages.currentPage);
        AssertButtonsStayBesideItem(RoomView.itemIdViews![removedItem.playerItemId]);

        // removed from the room, the item must stay in the storage, even when the server sends the old inventory
        RemoveSelectedItem();
        Player.playerInventory.UpdateValues(GameJson.Deserialize<PlayerInventoryData>(oldInventory)!);
        Assert.Equal(oldItemCount + 1, Player.playerInventory.itemsData.Count);

        // the player drags another item into the room, and publishes the room
        var placedItem = DragStoredItemIntoRoom();
        PublishRoom();
        Assert.Equal(GameData.Galleries.selectedGallery!.CalculateTotalNetworth(), Player.playerStatus.galleryNetWorth);
        Assert.DoesNotContain(Player.playerInventory.itemsData, item => item.playerItemId == placedItem.playerItemId);
        Assert.False(GameData.InputState.lockCameraInputs);

        // after a restart of the game, this item must have the same position
        var position = CurrentRoom.FindGalleryItem(placedItem)!.itemPosition;
        HelperCore.ResetGame();
        RunUntilCityIsIdle();
        EnterGallery();
        Assert.Equal(position, CurrentRoom.FindGalleryItem(placedItem)!.itemPosition);
        GoBackToCity();
    }

    /// <summary>Checks that the buttons for editing an item are about as high on the screen as the item, whatever shape the window has.</summary>
    void AssertButtonsStayBesideItem(ItemView item)
    {
        foreach (var window in (Vector2[])[new(960, 1080), Canvas.ReferenceSize])
        {
            World.Ui.ScreenSizeInPixels = window;
            RunSeconds(0.5f);
            var buttons = World.Scenes.Find<GalleryItemEditMenu>()!.leftGroup;
            var distance = MathF.Abs(buttons.Position.Y - GetScreenPosition(item).Y);

            // the width of these windows determines how large the interface is, and so how far the buttons may be away
            var maxDistance = 0.12f * window.X;
            Assert.InRange(distance, 0, maxDistance);
        }
    }

    /// <summary>Drags the first visible item of the storage list into the room, and returns it.</summary>
    RuntimeItemData DragStoredItemIntoRoom()
    {
        OpenStorageList();
        var firstCell = StorageCells.Where(static cell => !IsBeyondLeftEdge(cell)).MinBy(static cell => cell.Rect.WorldBounds.Centre.X)!;
        var item = firstCell.runtimeItemData!;
        var pointOnPlatform = World.Cameras.WorldToScreen(new(0.5f, 0.35f, 1));
        DragSlowly(new(firstCell.Rect.WorldBounds.Centre, 0), pointOnPlatform);
        WaitUntilPlaced(item);
        return item;

        static bool IsBeyondLeftEdge(ItemCell cell) => cell.Rect.WorldBounds.Centre.X <= 0;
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

        // replaces the gallery's data, as the game does when the player buys a room
        var newGallery = HelperCore.CopyObject(GameData.Galleries.selectedGallery!);
        newGallery.currentRoomNumber = CurrentRoom.roomNumber;
        GameData.Galleries.SetSelectedGallery(newGallery);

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
        var storedItems = StoredItemIds;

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
        EnterGallery();
        Assert.Equal(roomItems, CurrentRoom.itemsData.Select(GetId));
        Assert.Equal(storedItems, StoredItemIds);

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
        PublishRoom();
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
        var itemOnScreen = GetScreenPosition(view);
        var touchPosition = new Vector2(itemOnScreen.X, itemOnScreen.Y);

        // interrupts the drag while the first finger is still on the screen; the item must be dropped nevertheless
        Drag(from: touchPosition, offset: new Vector2(-60, -40), beforeRelease: () =>
        {
            if (hasSecondTouch)
                SendSecondFinger(InputKind.PointerDown, touchPosition);
            else
                World.Input.CancelTouchesAndKeys(); // the game does this when it loses the focus
        });
        RunSeconds(0.5f);
        Assert.Equal(0, item.liftHeight);

        // a drag that begins on a button must not move the dropped item
        var droppedPosition = item.transform.LocalPosition;
        var turnButton = World.Scenes.FindObject("turn")!.GetInBranch<Button>()!;
        Drag(turnButton, offset: new(150, 60));
        Assert.Equal(droppedPosition, item.transform.LocalPosition);

        // a movement of the second finger must not move it either
        SendSecondFinger(InputKind.PointerMove, touchPosition + new Vector2(200, 0));
        Assert.Equal(droppedPosition, item.transform.LocalPosition);
    }

    void SendSecondFinger(InputKind kind, Vector2 position)
    {
        World.Input.AddEvent(new InputEvent(kind, position, Finger: 2));
        StepWorld(2);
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
        WaitUntilPlaced(TapMiddleItem());

        // the second one must be refused
        var refusedItem = TapMiddleItem();
        Assert.Equal(GalleryPageNames.RoomFullPopup, Pages.GetCurrentPopup());
        Assert.Null(CurrentRoom.FindGalleryItem(refusedItem));
    }

    /// <summary>Taps the item in the middle of the storage list, and returns it.</summary>
    RuntimeItemData TapMiddleItem()
    {
        var middleOfScreen = World.Ui.ScreenSizeInPixels.X / 2;
        var middleCell = StorageCells.MinBy(cell => MathF.Abs(cell.Rect.WorldBounds.Centre.X - middleOfScreen))!;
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

        // when the language changes in the locked room, the back key must still lead to the city
        EnterGallery();
        GoToLockedRoom();
        ChangeLanguageTo("de");
        GoBackToCity();

        // when it changes there again, the room must still be for sale
        EnterGallery();
        GoToLockedRoom();
        var lockedRoomNumber = OwnedRoomCount + 1;
        ChangeLanguageTo("en");

        // the server refuses the first attempt to buy the room, but not the second one
        RunWithRefusal("gallery/unlock-room", () => Press("buy room"));
        Press("buy room");
        WaitForPage(GalleryPageNames.UnlockedRoom);
        RunSeconds(1);
        Press("continue");
        WaitForPage(GalleryPageNames.OwnGallery);
        Assert.Equal(lockedRoomNumber, RoomView.GetCurrentRoomView()!.roomNumber);
        Assert.True(CurrentRoom.bought);

        // marks all walls and floors as new; after a look into photo mode, the button for them must show a badge
        var newSkinsBadge = World.Scenes.FindObject("restyle")!.Find("badge")!;
        Assert.False(newSkinsBadge.IsActiveSelf);
        PlayerPrefs.SetObject<List<string>>(SkinsMenu.ADVISE_NEW_SKIN_ITEM_KEY, []);
        OpenAndClosePhotoMode();
        Assert.True(newSkinsBadge.IsActiveSelf);

        void ChangeLanguageTo(string language)
        {
            StringTables.Language = language;
            RunSeconds(1);
        }
    }

    static int OwnedRoomCount => GameData.Galleries.selectedGallery!.rooms.Count(static room => room.bought);

    /// <summary>Goes from the first room of the gallery to the locked one, which follows after those that the player owns.</summary>
    void GoToLockedRoom()
    {
        for (var step = 0; step < OwnedRoomCount; step++)
        {
            RoomView.GoToNextRoom();
            RunSeconds(2);
        }

        Assert.Equal(GalleryPageNames.LockedRoom, Pages.currentPage);
    }

    /// <summary>Opens the photo mode, and closes it with the back key.</summary>
    void OpenAndClosePhotoMode()
    {
        Press("photo");
        WaitForPage(GalleryPageNames.PhotoMode);
        RunSeconds(0.5f);
        GoBack();
        WaitForPage(GalleryPageNames.OwnGallery);
    }

    [Fact]
    public void Refused_gallery_skin_is_removed_even_after_the_player_changes_rooms()
    {
        const string Velvet = "skin_gallery-upper_background-velvet";
        StartInGallery();
        Player.playerSkins.unlocked.Add(new() { skinConfigId = Velvet });
        OpenSkinsMenu();
        var menu = World.Scenes.Find<SkinsMenu>()!;
        var wallOfFirstRoom = menu.GetPlacement();

        // the server refuses the skin so late that the player is already in the next room
        Proxy.DelaySteps = 2 * GameTime.StepsPerSecond;
        RunWithRefusal(refusedPath: "-skin", () =>
        {
            ApplySkin(menu, Velvet);
            GoBack();
            RoomView.GoToNextRoom();
            RunSeconds(0.5f);
            Assert.Equal(Velvet, GetSkinOfFirstRoom()!.skinConfigId);
        });

        // the refusal must have removed the skin from the first room
        Assert.Null(GetSkinOfFirstRoom());

        SkinData? GetSkinOfFirstRoom() => Player.playerSkins.GetSkinByPlacement(SkinType.INTERN_GALLERY, wallOfFirstRoom);
    }

    /// <summary>Chooses a skin, and waits until the menu sends it to the server, which happens after two seconds.</summary>
    void ApplySkin(SkinsMenu menu, string skinId)
    {
        menu.PreviewSkin(skinId);
        RunSteps(130);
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
        var storedItems = StoredItemIds;
        StartEditing();
        MoveItemOnPlatform();

        // turns the first item in the room
        var turnedItem = CurrentRoom.itemsData[0].itemData.playerItemId;
        var savedRotation = GetRotation(turnedItem);
        SelectItem(turnedItem);
        Press("turn");

        // replaces the last item in the room by one from the storage
        RemoveLastItem();
        OpenStorageList();
        var addedItem = TapMiddleItem();
        WaitUntilPlaced(addedItem);

        // cancels the editing, which must undo all these changes
        GoBack();
        Assert.Equal(GalleryPageNames.CancelPopup, Pages.GetCurrentPopup());
        Press("cancel_yes");
        WaitForPage(GalleryPageNames.OwnGallery);
        Assert.Equal(savedRoom, GameJson.Serialize(CurrentRoom.itemsData));
        Assert.Equal(savedRotation, GetRotation(turnedItem));
        Assert.False(RoomView.itemIdViews!.ContainsKey(addedItem.playerItemId));
        Assert.Equal(storedItems, StoredItemIds);

        float GetRotation(string playerItemId) => RoomView.itemGridObjects![RoomView.itemIdViews![playerItemId]].GetRotation();
    }

    void MoveItemOnPlatform()
    {
        var (view, item) = FindItemOnPlatform();
        var oldPosition = item.transform.LocalPosition;
        var screenPosition = GetScreenPosition(view);
        DragSlowly(screenPosition, screenPosition + new Vector3(-60, -40, 0));
        Assert.NotEqual(oldPosition, item.transform.LocalPosition);
    }

    [Fact]
    public void Leaving_a_visited_gallery_returns_to_the_visited_city()
    {
        const string Neighbour = "neighbour_velvet";
        StartGame();
        WaitForCityAndClosePopups();
        GiveTaskToVisitGalleries(count: 4);
        VisitCityOf(Neighbour);

        // the player quickly taps the gallery twice, and then the button that leads home; only the first tap must count
        var homeButton = World.Scenes.FindObject("visit_home")!.GetInBranch<Button>()!;
        TapVisitedGallery();
        RunSteps(6);
        TapVisitedGallery();
        RunSteps(6);
        Press(homeButton);
        WaitForPage(GalleryPageNames.VisitedGallery);
        Assert.Equal(Neighbour, GameData.Galleries.selectedGallery!.userId);
        Assert.Equal(1, GameData.Galleries.gallerySessionData.numberGalleriesVisited);

        // the back key must lead to the visited city, not to the player's own
        RunSeconds(1);
        GoBack();
        RunUntilVisitedCityIsOpen();
        Assert.True(Player.isVisitingCity);

        // the player enters the gallery again, and must stay inside
        TapVisitedGallery();
        WaitForPage(GalleryPageNames.VisitedGallery);
        RunSeconds(2);
        Assert.Equal(GalleryPageNames.VisitedGallery, Pages.currentPage);
        GoBack();
        RunUntilVisitedCityIsOpen();

        // the task must count both visits to the same gallery as one
        Assert.Equal(1, ServerPlayer.playerTasks.season.tasks[^1].progress);
    }

    /// <summary>Replaces the last task of the season, both on the server and in the game.</summary>
    void GiveTaskToVisitGalleries(int count)
    {
        var state = ServerPlayer;
        foreach (var player in (PlayerData[])[state, Player])
        {
            var task = player.playerTasks.season.tasks[^1];
            task.taskConfigId = "visit";
            task.extra = "";
            task.progress = 0;
            task.goal = count;
        }

        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
    }

    void VisitCityOf(string playerId)
    {
        var visit = GameData.Get<RuntimeVisitCityScriptable>().Data;
        visit.playerId = playerId;
        var loading = visit.VisitCityAndReload();
        RunUntil(() => loading.IsCompleted);
        RunUntilVisitedCityIsOpen();
        RunSeconds(1);
    }

    void RunUntilVisitedCityIsOpen() => RunUntil(static () => City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity);

    /// <summary>Does the same as a tap on the gallery of the visited city, which leads inside.</summary>
    static void TapVisitedGallery() => Send(new TriggerVisitBuilding(City.GetBuildingViewByType(BuildingType.GALLERY)!));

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
