using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Tests the building in which players complete collections, for a player who has collections in every state.</summary>
public sealed class CollectionJourneyTests : CollectionsGameTest
{
    /// <summary>The coins in the reward for completing <see cref="CollectionsGameTest.AlmostCompleteCollection"/> for the first time.</summary>
    const int RewardCoins = 1000;

    static List<RuntimeItemData> StoredItems => Player.playerInventory.itemsData;

    /// <summary>Starts the game, and opens the room of the collection that lacks only one item.</summary>
    CollectionsBuildingMenu StartInAlmostCompleteCollection()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterCollections();
        OpenCollection(menu, AlmostCompleteCollection);
        return menu;
    }

    /// <summary>Opens the same room again after the game has rebuilt its pages. Returns the new menu.</summary>
    CollectionsBuildingMenu ReopenAlmostCompleteCollection()
    {
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        OpenCollection(menu, AlmostCompleteCollection);
        return menu;
    }

    /// <summary>Opens the page about an item of the almost complete collection, whose room is open.</summary>
    static void OpenItemPage(CollectionsBuildingMenu menu, string itemConfigId)
    {
        var collection = GameData.CollectionSettings.GetCollectionDataById(AlmostCompleteCollection)!;
        var slot = collection.GetSlotByItem(itemConfigId)!;
        menu.collectionSelectedMenu.collection3DController.SelectItemByIndex(slot.slotNumber, openSelectedPage: true);
    }

    /// <summary>Removes the item that the almost complete collection lacks from the player's storage, and returns it.</summary>
    static RuntimeItemData RemoveMissingItemFromStorage()
    {
        var missingItem = StoredItems.Find(static item => item.itemConfigId == LastMissingItem)!;
        StoredItems.Remove(missingItem);
        return missingItem;
    }

    /// <summary>Gives the player an item while a page is open, as a mystery box does.</summary>
    static void AddToStorage(RuntimeItemData item)
    {
        StoredItems.Add(item);
        Send(new OnPlayerDataChanged());
    }

    /// <param name="hasStatueTutorial">True if the player has already completed the tutorial about statues.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Completed_collection_pays_its_reward_and_becomes_empty_again(bool hasStatueTutorial)
    {
        StartGame();
        WaitForCityAndClosePopups();
        Player.playerTutorials.GetTutorialStageData(TutorialStageType.SquareStatue).hasComplete = hasStatueTutorial;
        var menu = EnterCollections();
        OpenCollection(menu, AlmostCompleteCollection);

        // taps must work again, because the short delay after a change of pages has ended
        Assert.False(GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState);

        // placing the last item must bring experience and net worth
        var coins = Player.playerWallet.Coins;
        var netWorth = Player.playerStatus.collectionNetWorth;
        var experience = Player.playerStatus.experience;
        PlaceItem(menu, LastMissingItem);
        Assert.Equal(5, Collections.GetCollectAmountPlacedItems(AlmostCompleteCollection));
        Assert.True(Player.playerStatus.experience > experience);
        Assert.True(Player.playerStatus.collectionNetWorth > netWorth);

        // the coins must arrive only when the player collects the content of the reward box
        ClosePlacedItemPage(menu);
        OpenRewardBox(menu);
        Assert.Equal(coins, Player.playerWallet.Coins);
        CollectRewards(menu);
        Assert.Equal(coins + RewardCoins, Player.playerWallet.Coins);

        // the collection must count as completed once, and be empty again
        Assert.Equal(1, Collections.GetCollectionTimesCompleted(AlmostCompleteCollection));
        Assert.Equal(0, Collections.GetCollectAmountPlacedItems(AlmostCompleteCollection));

        // the completed collection unlocks a statue, so the game must lead to an empty square for it
        GoToStatueSquare(isAskedFirst: hasStatueTutorial);
        var square = (SquareStatueBuildingView)City.SelectedBuilding!;
        Assert.Null(square.GetAppliedStatue());

        GoBackToCity();
        Assert.False(GameData.InputState.lockInputs);
    }

    /// <summary>Waits until the game has led the player to a statue square.</summary>
    /// <param name="isAskedFirst">True if the player must agree to this in a popup.</param>
    void GoToStatueSquare(bool isAskedFirst)
    {
        if (isAskedFirst)
        {
            RunUntilPopupOpens(DecorationPageNames.StatueIsReady);
            RunSeconds(1);
            Press("put_up");
        }

        RunUntil(static () => Pages.currentPage == "IN_STATUE_SQUARE");
        RunSeconds(1.5f);
    }

    /// <summary>Waits until the box with the reward of a complete collection can be opened.</summary>
    void WaitForRewardBox(CollectionsBuildingMenu menu)
    {
        RunUntil(() => menu.collectionSelectedMenu.rewardsView.collectRewardGroup.hasEntered);
        RunSteps(40);
    }

    void PressRewardBox(CollectionsBuildingMenu menu)
    {
        WaitForRewardBox(menu);
        Press(menu.collectionSelectedMenu.rewardsView.openBoxButton.button!);
    }

    /// <summary>Opens the box with the reward, and waits until its content can be collected.</summary>
    void OpenRewardBox(CollectionsBuildingMenu menu)
    {
        PressRewardBox(menu);
        RunUntil(() => menu.collectionSelectedMenu.rewardsView.collectButton.Object.IsActiveInHierarchy);
        RunSeconds(1);
    }

    /// <summary>Collects the content of the opened reward box.</summary>
    void CollectRewards(CollectionsBuildingMenu menu)
    {
        Press(menu.collectionSelectedMenu.rewardsView.collectButton.button!);
        RunSeconds(0.5f);
    }

    [Fact]
    public void Placing_items_and_collecting_rewards_can_be_retried_after_a_refusal()
    {
        var menu = StartInAlmostCompleteCollection();

        // the server refuses to place the last item, which rebuilds the pages
        RunWithRefusal("collection/add-item", () => Press(GetPlaceButton(menu, LastMissingItem)));

        // the second attempt must succeed, and complete the collection
        menu = ReopenAlmostCompleteCollection();
        PlaceItem(menu, LastMissingItem);
        ClosePlacedItemPage(menu);

        // the server refuses to pay the reward when the player opens its box
        var coins = Player.playerWallet.Coins;
        RunWithRefusal("collection/collect", () => PressRewardBox(menu));

        // the second attempt must succeed, and pay the coins once
        menu = ReopenAlmostCompleteCollection();
        OpenRewardBox(menu);
        CollectRewards(menu);
        Assert.Equal(coins + RewardCoins, Player.playerWallet.Coins);
    }

    [Fact]
    public void Scout_popup_opens_when_only_one_item_of_a_collection_is_missing()
    {
        var newItem = "";
        StartInCityWith(state =>
        {
            // the collection lacks two items, and the player gets the first of them
            newItem = Collections.GetCollectionSaveByCollectionId("opera_night")!.GetEmptySlotItems()[0];
            state.playerInventory.itemsData.Add(new() { playerItemId = "piece", itemConfigId = newItem });

            // the scout has never been offered to the player
            state.playerStatus.level = 12;
            state.playerScout = new();
        });

        // while two items are missing, no popup must open
        var menu = EnterCollections();
        OpenCollection(menu, "opera_night");
        Assert.False(Pages.HasPopupOpen);

        // places the new item, which also opens a page about it
        Press(GetPlaceButton(menu, newItem));
        RunSteps(400);
        GoBack();

        // when this page is closed, only one item is missing, so the popup must offer the scout
        RunUntilPopupOpens(Vantor.Scout.ScoutFactory.SCOUT_POPUP);
    }

    [Fact]
    public void Scout_button_disappears_when_the_player_gets_the_missing_item()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterCollections();

        // without the missing item, the scout must offer to find it
        var missingItem = RemoveMissingItemFromStorage();
        OpenCollection(menu, AlmostCompleteCollection);
        var scoutButton = menu.collectionSelectedMenu.scoutButton.content;
        Assert.True(scoutButton.IsActiveInHierarchy);

        // the player gets the item, so the offer must end
        AddToStorage(missingItem);
        Assert.False(scoutButton.IsActiveInHierarchy);
    }

    void OpenAlbum()
    {
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        WaitForPage(CollectionPageNames.CatalogPage);
    }

    [Fact]
    public void Album_can_be_closed_after_an_earlier_opening_was_interrupted()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // the player leaves the album in the next frame, while it is still loading
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        StepWorld(1);
        Send(new TriggerChangePage(CityPages.Main));
        RunSeconds(1);

        // opened again, the album must close with the back key
        OpenAlbum();
        GoBack();
        Assert.True(IsCityIdle);
    }

    [Fact]
    public void Album_shows_no_badges_to_an_existing_player_on_a_new_device()
    {
        // the prepared player has found many items, but this device doesn't know yet which ones the player has looked at
        StartGame();
        WaitForCityAndClosePopups();
        OpenAlbum();
        RunSeconds(1);
        var categories = World.Scenes.FindAll<ButtonCategory>();
        Assert.NotEmpty(categories);
        Assert.DoesNotContain(categories, static category => category.notifyObj.IsActiveSelf);
    }

    [Fact]
    public void Open_album_shows_a_new_item_from_a_mystery_box()
    {
        StartGame();
        WaitForCityAndClosePopups();
        OpenAlbum();
        RunSeconds(1);
        var album = GameData.Catalog;
        var oldEntries = album.catalogSaveData!;
        var unknownItem = World.Scenes.FindAll<CatalogCellView>().Find(cell => !album.HasDiscoveredItem(GetItemId(cell)))!;

        // a mystery box contains this item, so its card must now show a price, as those of all found items
        LoadAlbumWithItem(unlockedStories: 0);
        var price = unknownItem.itemCell.txtPrice!;
        Assert.True(price.Object.IsActiveInHierarchy);
        Assert.NotEqual("", price.Content.ToString());

        // another box contains the same item, which unlocks its first story; the item's page must show the story
        LoadAlbumWithItem(unlockedStories: 1);
        Press(unknownItem.Object.GetInBranch<Button>()!);
        Assert.True(World.Scenes.Find<CatalogMenuView>()!.itemFullView.itemLoreView.Object.IsActiveInHierarchy);

        static string GetItemId(CatalogCellView cell) => cell.itemCell.runtimeItemData!.itemConfigId;

        // replaces the album by one that also contains the item, as the game does when it loads the album from the server
        void LoadAlbumWithItem(int unlockedStories)
        {
            var newEntry = new CatalogSaveData { itemConfigId = GetItemId(unknownItem), numLore = unlockedStories };
            album.FillRuntimeData([.. oldEntries, newEntry], album.collectedMilestones, GameData.Items);
            Send(new OnLoadedEndpoints(EndpointType.GetCatalogInfo));
        }
    }

    [Fact]
    public void Collection_explains_why_an_item_cannot_be_placed_yet()
    {
        StartGame();
        WaitForCityAndClosePopups();
        KeepOnlyItemForCommonCollection();
        var menu = EnterCollections();
        AssertCollectionOfStoredItemIsHighlighted();

        // the player doesn't have the missing item, so its page must give no reason
        OpenCollection(menu, AlmostCompleteCollection);
        Assert.Equal("???", ReadWhyItemCannotBePlaced(menu));

        // the player's item is in the league's contest
        var contestItems = (GameData.League.playerLeagueScore ??= new()).items;
        contestItems.Add(new() { slotNumber = 1, item = new() { playerItemId = "shown", itemConfigId = LastMissingItem } });
        AssertReason("in_league");
        contestItems.Clear();

        // the player's item is in the gallery
        var galleryItems = GameData.Galleries.playerGalleryData!.rooms[0].itemsData;
        galleryItems.Add(new() { itemData = new() { itemConfigId = LastMissingItem } });
        AssertReason("in_gallery");

        // the player has a broken item, and then also a dirty one, which only needs to be cleaned
        StoredItems.Add(new() { playerItemId = "one", itemConfigId = LastMissingItem, state = ItemState.BROKEN });
        AssertReason("repair_first");
        StoredItems.Add(new() { playerItemId = "other", itemConfigId = LastMissingItem, state = ItemState.DIRTY });
        AssertReason("clean_first");

        // the player also gets a clean item, which can be placed
        AddToStorage(new() { playerItemId = "whole", itemConfigId = LastMissingItem });
        Assert.True(GetPlaceButton(menu, LastMissingItem).Object.IsActiveInHierarchy);

        void AssertReason(string textKey) => Assert.Equal(StringTables.Get(TextTables.Collection, textKey), ReadWhyItemCannotBePlaced(menu));
    }

    /// <summary>Replaces the items in the player's storage by a single one, which belongs to a collection near the end of the list.</summary>
    static void KeepOnlyItemForCommonCollection()
    {
        // the tab lists the normal collections without a subtype; it begins with the rarest ones
        Collections.selectedTab = CollectionType.NORMAL;
        var listedCollections = GameData.CollectionSettings.collections
            .Where(static collection => collection.collectionType == CollectionType.NORMAL && string.IsNullOrEmpty(collection.collectionSubType));
        var mostCommonFirst = listedCollections.OrderBy(static collection => collection.rarity);

        var emptySlot = mostCommonFirst.SelectMany(static collection => collection.slotsData)
            .First(static slot => Collections.HasEmptySlotForKind(slot.itemConfigId));
        StoredItems.Clear();
        StoredItems.Add(GameData.Items.CreateRuntimeItemById(emptySlot.itemConfigId));
    }

    /// <summary>Checks that the list has been scrolled to the collection for the only stored item, and highlights it only while the player has the
    /// item.</summary>
    void AssertCollectionOfStoredItemIsHighlighted()
    {
        var cell = Assert.Single(World.Scenes.FindAll<CellCollectionView>(),
            static cell => cell is { notification.IsActiveInHierarchy: true, collectionButton.CanBeTapped: true });
        var highlight = cell.card.Style;

        // without the item, the collection must look different
        var item = StoredItems[0];
        StoredItems.Clear();
        Send(new OnPlayerDataChanged());
        Assert.NotEqual(highlight, cell.card.Style);

        AddToStorage(item);
        Assert.Equal(highlight, cell.card.Style);
    }

    /// <summary>Opens and closes the page about the missing item, and returns the reason that it shows.</summary>
    string ReadWhyItemCannotBePlaced(CollectionsBuildingMenu menu)
    {
        OpenItemPage(menu, LastMissingItem);
        RunSeconds(1);

        // the reason stands where the page shows the net worth of other items
        var itemPage = menu.collectionItemSelectedMenu;
        var reason = itemPage.itemNetworth.Content.ToString()!;
        itemPage.Close();
        RunSeconds(1);
        return reason;
    }

    [Fact]
    public void Item_can_be_placed_from_the_view_of_its_empty_pedestal()
    {
        var menu = StartInAlmostCompleteCollection();
        var itemPage = menu.collectionItemSelectedMenu;
        var collectionItems = GameData.CollectionSettings.GetCollectionDataById(AlmostCompleteCollection)!.GetItems();

        // the page of an item that is already placed must have no button for placing it
        var placedItem = collectionItems.Find(static item => item != LastMissingItem)!;
        OpenItemPage(menu, placedItem);
        RunSeconds(1.5f);
        Assert.False(IsPlaceButtonShown());

        // the player goes on to the missing item by its tab, where the button must appear
        var tabOfMissingItem = itemPage.tabGroup.tabs[collectionItems.IndexOf(LastMissingItem)];
        Press(tabOfMissingItem.Object.GetInBranch<Button>()!);
        RunSeconds(1);
        Assert.True(IsPlaceButtonShown());

        // without the item in the storage, the button must disappear
        var missingItem = RemoveMissingItemFromStorage();
        Send(new OnPlayerDataChanged());
        Assert.False(IsPlaceButtonShown());

        // the player gets the item again, and places it
        AddToStorage(missingItem);
        Press(itemPage.placeButton.button);

        // while the item falls onto its pedestal, the animations of the room must not have begun
        RunUntil(static () => Collections.GetCollectAmountPlacedItems(AlmostCompleteCollection) == 5);
        var roomAnimator = menu.collectionSelectedMenu.collection3DController.CollectionRoom!.partAnimator;
        Assert.False(roomAnimator.IsAnimating);
        RunUntil(() => itemPage.goCityButtonTransition is { hasEntered: true, Object.IsActiveInHierarchy: true });
        Assert.True(roomAnimator.IsAnimating);
        Assert.False(IsPlaceButtonShown());

        bool IsPlaceButtonShown() => itemPage.placeButton.Object.IsActiveInHierarchy;
    }

    [Fact]
    public void Another_collection_can_be_opened_after_a_language_change()
    {
        StartInAlmostCompleteCollection();

        // the change of the language rebuilds the pages
        StringTables.Language = "de";
        RunSeconds(5);

        // when the player returns to the list, the room of the collection must disappear
        GoBack();
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        Assert.False(menu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());

        // the room of another collection must open
        OpenCollection(menu, "opera_night");
    }

    [Fact]
    public void Collection_reward_is_not_lost_when_the_language_changes()
    {
        var menu = StartInAlmostCompleteCollection();
        var coins = Player.playerWallet.Coins;

        // completes the collection
        PlaceItem(menu, LastMissingItem);
        ClosePlacedItemPage(menu);
        WaitForRewardBox(menu);

        // changes the language, which rebuilds the pages; the box must still be there
        ChangeLanguage();
        menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        OpenRewardBox(menu);

        // changes it again while the content of the box is shown; the player must get the coins nevertheless
        ChangeLanguage();
        Assert.Equal(coins + RewardCoins, Player.playerWallet.Coins);
    }

    [Fact]
    public void Album_reward_box_can_be_collected_only_once()
    {
        StartGame();
        WaitForCityAndClosePopups();
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        RunUntil(() => World.Scenes.Find<CatalogMenuView>() is { Object.IsActiveInHierarchy: true, interactableCanvas.IsInteractable: true });
        RunSeconds(1);

        AssertPageOfFirstItemCanBeClosed();

        // scrolls the list of reward boxes to its end
        World.Scenes.Find<CatalogMenuView>()!.OpenMilestonesMenu();
        RunSeconds(1);
        var boxList = World.Scenes.Find<CatalogMilestonesMenu>()!;
        boxList.milestoneScrollView.DoJumpTo(GameData.Get<SettingsCatalogScriptable>().Data.milestones[^1], alignment: 1);
        RunSeconds(1);
        AssertBoxesAreDrawnInOrder(boxList);

        // an arrow at the edge must lead back to the box that can be collected
        Press(boxList.notificationArrowLeft.Get<Button>()!);
        RunSeconds(1);
        var box = World.Scenes.FindAll<CatalogMilestoneItemView>().First(static view => view.collectButton.IsActiveInHierarchy);
        var milestoneId = box.GetMilestoneData()!.id;

        // collects the box, and closes the pages that show its content
        Press(box.collectButton.GetInBranch<Button>()!);
        CloseBoxes();
        RunSteps(200);

        // the box must count as collected, and have no button any more
        Assert.True(GameData.Catalog.HasCollected(milestoneId));
        Assert.False(box.collectButton.IsActiveInHierarchy);
    }

    /// <summary>Opens the page of the first item in the album. Checks that nothing covers its back button, and closes it.</summary>
    void AssertPageOfFirstItemCanBeClosed()
    {
        Press(World.Scenes.FindAll<CatalogCellView>()[0].Object.GetInBranch<Button>()!);
        RunSeconds(1);
        var itemPage = World.Scenes.Find<CatalogMenuView>()!.itemFullView;
        Assert.True(itemPage.Object.GetInBranch<BackButtonUI>()!.button.CanBeTapped);
        GoBack();
        RunSeconds(1);
    }

    /// <summary>Checks that the reward boxes are drawn from the first to the last. Otherwise, the line between two boxes would cover one of them.</summary>
    static void AssertBoxesAreDrawnInOrder(CatalogMilestonesMenu boxList)
    {
        var drawnIndexes = boxList.Object.GetAllInBranch<CatalogMilestoneItemView>().ConvertAll(static box => box.GetMilestoneIndex());
        Assert.Equal(drawnIndexes.Order(), drawnIndexes);
    }
}
