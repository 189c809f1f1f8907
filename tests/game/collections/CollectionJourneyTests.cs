using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Tests the building in which players complete collections, for a player who has collections in every state.</summary>
public sealed class CollectionJourneyTests : CollectionsGameTest
{
    /// <summary>The coins in the reward for completing <see cref="CollectionsGameTest.AlmostCompleteCollection"/> for the first time.</summary>
    const int RewardCoins = 1000;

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

        // placing the last item brings experience and net worth
        var coins = Player.playerWallet.Coins;
        var netWorth = Player.playerStatus.collectionNetWorth;
        var experience = Player.playerStatus.experience;
        PlaceItem(menu, LastMissingItem);
        Assert.Equal(5, Collections.GetCollectAmountPlacedItems(AlmostCompleteCollection));
        Assert.True(Player.playerStatus.experience > experience);
        Assert.True(Player.playerStatus.collectionNetWorth > netWorth);

        // the coins arrive only when the player collects the content of the reward box
        ClosePlacedItemPage(menu);
        OpenRewardBox(menu);
        WaitForRewards(menu);
        Assert.Equal(coins, Player.playerWallet.Coins);
        Press(menu.collectionSelectedMenu.rewardsView.collectButton.button!);
        RunSeconds(0.5f);
        Assert.Equal(coins + RewardCoins, Player.playerWallet.Coins);

        // the collection counts as completed once, and is empty again
        Assert.Equal(1, Collections.GetCollectionTimesCompleted(AlmostCompleteCollection));
        Assert.Equal(0, Collections.GetCollectAmountPlacedItems(AlmostCompleteCollection));

        // a completed collection unlocks a statue. Players who have placed statues before see a popup with a button that leads to a statue square
        if (hasStatueTutorial)
        {
            RunUntilPopupOpens(DecorationPageNames.StatueIsReady);
            RunSeconds(1);
            Press("put_up");
        }

        // without that popup, the game leads to the statue square by itself
        RunUntil(static () => Pages.currentPage == "IN_STATUE_SQUARE");
        RunSeconds(1.5f);
        var square = (SquareStatueBuildingView)City.SelectedBuilding!;
        Assert.Null(square.GetAppliedStatue());
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.False(GameData.InputState.lockInputs);
    }

    /// <summary>Waits until the box with the reward of a complete collection can be opened.</summary>
    void WaitForRewardBox(CollectionsBuildingMenu menu)
    {
        RunUntil(() => menu.collectionSelectedMenu.rewardsView.collectRewardGroup.hasEntered);
        RunSteps(40);
    }

    void OpenRewardBox(CollectionsBuildingMenu menu)
    {
        WaitForRewardBox(menu);
        Press(menu.collectionSelectedMenu.rewardsView.openBoxButton.button!);
    }

    /// <summary>Waits until the content of the opened reward box can be collected.</summary>
    void WaitForRewards(CollectionsBuildingMenu menu)
    {
        RunUntil(() => menu.collectionSelectedMenu.rewardsView.collectButton.Object.IsActiveInHierarchy);
        RunSeconds(1);
    }

    [Fact]
    public void Placing_items_and_collecting_rewards_can_be_retried_after_a_refusal()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterCollections();
        OpenCollection(menu, AlmostCompleteCollection);

        // the server refuses to place the last item, which rebuilds the pages
        RunWithRefusal("collection/add-item", () => Press(GetPlaceButton(menu, LastMissingItem)));

        // the second attempt must succeed, and complete the collection
        menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        OpenCollection(menu, AlmostCompleteCollection);
        PlaceItem(menu, LastMissingItem);
        ClosePlacedItemPage(menu);

        // the server refuses to pay the reward when the player opens its box
        var coins = Player.playerWallet.Coins;
        RunWithRefusal("collection/collect", () => OpenRewardBox(menu));

        // the second attempt must succeed, and pay the coins once
        menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        OpenCollection(menu, AlmostCompleteCollection);
        OpenRewardBox(menu);
        WaitForRewards(menu);
        Press(menu.collectionSelectedMenu.rewardsView.collectButton.button!);
        RunSeconds(0.5f);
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

        // takes the missing item out of the player's storage, so that the scout can offer to find it
        var storedItems = Player.playerInventory.itemsData;
        var missingItem = storedItems.Find(static item => item.itemConfigId == LastMissingItem)!;
        storedItems.Remove(missingItem);
        OpenCollection(menu, AlmostCompleteCollection);
        var scoutButton = menu.collectionSelectedMenu.scoutButton.content;
        Assert.True(scoutButton.IsActiveInHierarchy);

        // the player gets the item
        storedItems.Add(missingItem);
        Send(new OnPlayerDataChanged());
        Assert.False(scoutButton.IsActiveInHierarchy);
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

        // opens the album again, and closes it with the back key
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        WaitForPage(CollectionPageNames.CatalogPage);
        GoBack();
        Assert.True(IsCityIdle);
    }

    [Fact]
    public void Album_shows_no_badges_to_an_existing_player_on_a_new_device()
    {
        // the prepared player has found many items, but this device doesn't know yet which ones the player has looked at
        StartGame();
        WaitForCityAndClosePopups();
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        WaitForPage(CollectionPageNames.CatalogPage);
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
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        WaitForPage(CollectionPageNames.CatalogPage);
        RunSeconds(1);

        // finds the card of an item that the player hasn't found yet
        var album = GameData.Catalog;
        var cell = World.Scenes.FindAll<CatalogCellView>().Find(cell => !album.HasDiscoveredItem(cell.itemCell.runtimeItemData!.itemConfigId))!;
        var card = cell.itemCell;
        var oldEntries = album.catalogSaveData!;

        // a mystery box contains this item, so its card must now show a price, as those of all found items
        AddItemToAlbum(unlockedStories: 0);
        Assert.True(card.txtPrice!.Object.IsActiveInHierarchy);
        Assert.NotEqual("", card.txtPrice.Content.ToString());

        // another box contains the same item, which unlocks its first story; the item's page must show the story
        AddItemToAlbum(unlockedStories: 1);
        Press(cell.Object.GetInBranch<Button>()!);
        Assert.True(World.Scenes.Find<CatalogMenuView>()!.itemFullView.itemLoreView.Object.IsActiveInHierarchy);

        void AddItemToAlbum(int unlockedStories)
        {
            var newEntry = new CatalogSaveData { itemConfigId = card.runtimeItemData!.itemConfigId, numLore = unlockedStories };
            album.FillRuntimeData([.. oldEntries, newEntry], album.collectedMilestones, GameData.Items);

            // the game sends this event when it has loaded the album from the server
            Send(new OnLoadedEndpoints(EndpointType.GetCatalogInfo));
        }
    }

    [Fact]
    public void Collection_explains_why_an_item_cannot_be_placed_yet()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // the player has only one item that can be placed. Its collection is at the end of the list, so the page must scroll to it
        Collections.selectedTab = CollectionType.NORMAL;

        // the list begins with the rarest collections, so the first slot in the opposite order is the last one in the list
        var lastPlaceableSlot = GameData.CollectionSettings.collections
            .Where(static collection => collection.collectionType == CollectionType.NORMAL && string.IsNullOrEmpty(collection.collectionSubType))
            .OrderBy(static collection => collection.rarity).SelectMany(static collection => collection.slotsData)
            .First(static slot => Collections.CheckAnyCollectionSaveNeedItemByItemConfigId(slot.itemConfigId));
        var storedItems = Player.playerInventory.itemsData;
        storedItems.Clear();
        storedItems.Add(GameData.Items.CreateRuntimeItemById(lastPlaceableSlot.itemConfigId));
        var menu = EnterCollections();
        var cell = Assert.Single(World.Scenes.FindAll<CellCollectionView>(),
            static cell => cell is { notification.IsActiveInHierarchy: true, collectionButton.CanBeTapped: true });

        // the cell is highlighted only while the player has the item, also if it comes from a mystery box that is opened over the page
        var item = storedItems[0];
        var highlight = cell.card.Style;
        storedItems.Clear();
        Send(new OnPlayerDataChanged());
        Assert.NotEqual(highlight, cell.card.Style);
        storedItems.Add(item);
        Send(new OnPlayerDataChanged());
        Assert.Equal(highlight, cell.card.Style);

        // the page of an item that the player doesn't have gives no reason
        OpenCollection(menu, AlmostCompleteCollection);
        Assert.Equal("???", ReadWhyItemCannotBePlaced());

        // the player's item is in the league's contest, then in the gallery
        var contestItems = (GameData.League.playerLeagueScore ??= new()).items;
        contestItems.Add(new() { slotNumber = 1, item = new() { playerItemId = "shown", itemConfigId = LastMissingItem } });
        Assert.Equal(StringTables.Get(TextTables.Collection, "in_league"), ReadWhyItemCannotBePlaced());
        contestItems.Clear();
        var galleryItems = GameData.Galleries.playerGalleryData!.rooms[0].itemsData;
        galleryItems.Add(new() { itemData = new() { itemConfigId = LastMissingItem } });
        Assert.Equal(StringTables.Get(TextTables.Collection, "in_gallery"), ReadWhyItemCannotBePlaced());

        // the player has a broken item, then also a dirty one, which only needs to be cleaned
        storedItems.Add(new() { playerItemId = "one", itemConfigId = LastMissingItem, state = ItemState.BROKEN });
        Assert.Equal(StringTables.Get(TextTables.Collection, "repair_first"), ReadWhyItemCannotBePlaced());
        storedItems.Add(new() { playerItemId = "other", itemConfigId = LastMissingItem, state = ItemState.DIRTY });
        Assert.Equal(StringTables.Get(TextTables.Collection, "clean_first"), ReadWhyItemCannotBePlaced());

        // adds a clean item while the page is open, as if it came from a mystery box; now it can be placed
        storedItems.Add(new() { playerItemId = "whole", itemConfigId = LastMissingItem });
        Send(new OnPlayerDataChanged());
        Assert.True(GetPlaceButton(menu, LastMissingItem).Object.IsActiveInHierarchy);

        string ReadWhyItemCannotBePlaced()
        {
            // opens the page about the empty slot of the missing item
            var slots = GameData.CollectionSettings.GetCollectionDataById(AlmostCompleteCollection)!.slotsData;
            var emptySlot = slots.Single(static slot => slot.itemConfigId == LastMissingItem);
            menu.collectionSelectedMenu.collection3DController.SelectItemByIndex(emptySlot.slotNumber, openSelectedPage: true);
            RunSeconds(1);

            // this text contains the net worth of a placed item, or the reason why no item can be placed
            var itemPage = menu.collectionItemSelectedMenu;
            var reason = itemPage.itemNetworth.Content.ToString()!;
            itemPage.Close();
            RunSeconds(1);
            return reason;
        }
    }

    [Fact]
    public void Item_can_be_placed_from_the_view_of_its_empty_pedestal()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterCollections();
        OpenCollection(menu, AlmostCompleteCollection);
        var itemMenu = menu.collectionItemSelectedMenu;
        var slots = GameData.CollectionSettings.GetCollectionDataById(AlmostCompleteCollection)!.slotsData;
        var emptySlot = Array.FindIndex(slots, static slot => slot.itemConfigId == LastMissingItem);
        var filledSlot = Array.FindIndex(slots, static slot => slot.itemConfigId != LastMissingItem);

        // opens the page of an item that is placed already, and goes on to the missing item by its tab
        menu.collectionSelectedMenu.collection3DController.SelectItemByIndex(slots[filledSlot].slotNumber, openSelectedPage: true);
        RunSeconds(1.5f);
        Assert.False(itemMenu.placeButton.Object.IsActiveInHierarchy);
        Press(itemMenu.tabGroup.tabs[emptySlot].Object.GetInBranch<Button>()!);
        RunSeconds(1);
        Assert.True(itemMenu.placeButton.Object.IsActiveInHierarchy);

        // removes the item and adds it again while the page is open, as if it came from a mystery box
        var storedItems = Player.playerInventory.itemsData;
        var missingItem = storedItems.Find(static item => item.itemConfigId == LastMissingItem)!;
        storedItems.Remove(missingItem);
        Send(new OnPlayerDataChanged());
        Assert.False(itemMenu.placeButton.Object.IsActiveInHierarchy);
        storedItems.Add(missingItem);
        Send(new OnPlayerDataChanged());
        Press(itemMenu.placeButton.button);
        RunUntil(() => itemMenu.goCityButtonTransition is { hasEntered: true, Object.IsActiveInHierarchy: true });
        Assert.Equal(5, Collections.GetCollectAmountPlacedItems(AlmostCompleteCollection));
        Assert.False(itemMenu.placeButton.Object.IsActiveInHierarchy);
    }

    [Fact]
    public void Another_collection_can_be_opened_after_a_language_change()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // the language changes while the player is in the room of a collection, which rebuilds the pages
        OpenCollection(EnterCollections(), AlmostCompleteCollection);
        StringTables.Language = "de";
        RunSeconds(5);

        // when the player returns to the list, this room must disappear
        GoBack();
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        Assert.False(menu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());

        // the room of another collection must open
        OpenCollection(menu, "opera_night");
    }

    [Fact]
    public void Collection_reward_is_not_lost_when_the_language_changes()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterCollections();
        OpenCollection(menu, AlmostCompleteCollection);
        var coins = Player.playerWallet.Coins;

        // completes the collection
        PlaceItem(menu, LastMissingItem);
        ClosePlacedItemPage(menu);
        WaitForRewardBox(menu);

        // changes the language, which rebuilds the pages; the box must still be there
        ChangeLanguage();
        menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        OpenRewardBox(menu);
        WaitForRewards(menu);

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

        // opens the card of an item, whose back button must not be covered by the top bar
        Press(World.Scenes.FindAll<CatalogCellView>()[0].Object.GetInBranch<Button>()!);
        RunSeconds(1);
        Assert.True(World.Scenes.Find<CatalogMenuView>()!.itemFullView.Object.GetInBranch<BackButtonUI>()!.button.CanBeTapped);
        GoBack();
        RunSeconds(1);
        World.Scenes.Find<CatalogMenuView>()!.OpenMilestonesMenu();
        RunSeconds(1);

        // scrolls to the last reward box
        var boxes = World.Scenes.Find<CatalogMilestonesMenu>()!;
        boxes.milestoneScrollView.DoJumpTo(GameData.Get<SettingsCatalogScriptable>().Data.milestones[^1], alignment: 1);
        RunSeconds(1);

        // the reward boxes must be drawn from the first to the last, so that the line between two boxes lies below them
        var drawnIndexes = boxes.Object.GetAllInBranch<CatalogMilestoneItemView>().ConvertAll(static milestone => milestone.GetMilestoneIndex());
        Assert.Equal(drawnIndexes.Order(), drawnIndexes);

        // an arrow at the edge must lead back to the box that can be collected
        Press(boxes.notificationArrowLeft.Get<Button>()!);
        RunSeconds(1);

        // collects the box, and closes the popup that shows its content
        var box = World.Scenes.FindAll<CatalogMilestoneItemView>().First(static milestone => milestone.collectButton.IsActiveInHierarchy);
        var milestoneId = box.GetMilestoneData()!.id;
        Press(box.collectButton.GetInBranch<Button>()!);
        RunUntil(() => World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true });
        RunSeconds(1);
        Press("continue");
        RunSteps(200);
        Assert.True(GameData.Catalog.HasCollected(milestoneId));
        Assert.False(box.collectButton.IsActiveInHierarchy);
    }
}
