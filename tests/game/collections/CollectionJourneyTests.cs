using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Tests the building in which players complete collections, for a player who has collections in every state.</summary>
public sealed class CollectionJourneyTests : CollectionsGameTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Completed_collection_pays_its_reward_and_becomes_empty_again(bool hasStatueTutorial)
    {
        StartGame();
        WaitForCityAndClosePopups();
        Player.playerTutorials.GetTutorialStageData(TutorialStageType.SquareStatue).hasComplete = hasStatueTutorial;
        var menu = EnterCollections();
        OpenCollection(menu, "garage_band");

        // taps must work again, because the short delay after a change of pages has ended
        Assert.False(GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState);
        var coins = Player.playerWallet.Coins;
        var worth = Player.playerStatus.collectionNetWorth;
        var experience = Player.playerStatus.experience;
        PlaceItem(menu, "squeezebox");
        Assert.Equal(5, Collections.GetCollectAmountPlacedItems("garage_band"));
        Assert.True(Player.playerStatus.experience > experience && Player.playerStatus.collectionNetWorth > worth);

        ClosePlacedItemPage(menu);
        var view = menu.collectionSelectedMenu.rewardsView;
        RunUntil(() => view.collectRewardGroup.hasEntered);
        RunSteps(40);
        Press(view.openBoxButton.button!);
        RunUntil(() => view.collectButton.Object.IsActiveInHierarchy);
        RunSeconds(1);
        Assert.Equal(coins, Player.playerWallet.Coins);
        Press(view.collectButton.button!);
        RunSeconds(0.5f);
        Assert.Equal(coins + 1000, Player.playerWallet.Coins);
        Assert.Equal(1, Collections.GetCollectionTimesCompleted("garage_band"));
        Assert.Equal(0, Collections.GetCollectAmountPlacedItems("garage_band"));

        // A completed collection unlocks a statue. Players who have placed statues before see a popup with a button that leads to a statue square.
        if (hasStatueTutorial)
        {
            RunUntilPopupOpens(DecorationPageNames.StatueIsReady);
            RunSeconds(1);
            Press(World.Scenes.FindObject("put_up")!.GetInBranch<Button>()!);
        }

        // without that popup, the game leads to the statue square by itself
        RunUntil(static () => Pages.currentPage == "IN_STATUE_SQUARE");
        RunSeconds(1.5f);
        Assert.Null(((SquareStatueBuildingView)City.SelectedBuilding!).GetAppliedStatue());
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.False(GameData.InputState.lockInputs);
    }

    [Fact]
    public void Placing_items_and_collecting_rewards_can_be_retried_after_a_refusal()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterCollections();
        OpenCollection(menu, "garage_band");
        RunWithRefusal("collection/add-item", () => Press(menu.GetPinCollection("squeezebox")!.GetAddItemObject().GetInBranch<Button>()!));
        menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        OpenCollection(menu, "garage_band");
        PlaceItem(menu, "squeezebox");
        ClosePlacedItemPage(menu);
        var coins = Player.playerWallet.Coins;
        RunWithRefusal("collection/collect", OpenBox);
        menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        OpenCollection(menu, "garage_band");
        OpenBox();
        var view = menu.collectionSelectedMenu.rewardsView;
        RunUntil(() => view.collectButton.Object.IsActiveInHierarchy);
        RunSeconds(1);
        Press(view.collectButton.button!);
        RunSeconds(0.5f);
        Assert.Equal(coins + 1000, Player.playerWallet.Coins);

        void OpenBox()
        {
            var view = menu.collectionSelectedMenu.rewardsView;
            RunUntil(() => view.collectRewardGroup.hasEntered);
            RunSteps(40);
            Press(view.openBoxButton.button!);
        }
    }

    [Fact]
    public void Scout_popup_opens_when_only_one_item_of_a_collection_is_missing()
    {
        var piece = "";
        StartInCityWith(state =>
        {
            piece = Collections.GetCollectionSaveByCollectionId("opera_night")!.GetEmptySlotItems()[0];
            state.playerInventory.itemsData.Add(new() { playerItemId = "piece", itemConfigId = piece });
            state.playerStatus.level = 12;
            state.playerScout = new();
        });
        var menu = EnterCollections();
        OpenCollection(menu, "opera_night");
        Assert.False(Pages.HasPopupOpen);
        Press(menu.GetPinCollection(piece)!.GetAddItemObject().GetInBranch<Button>()!);
        RunSteps(400);
        GoBack();
        RunUntil(static () => Pages.IsTopPopup(Vantor.Scout.ScoutFactory.SCOUT_POPUP));
    }

    [Fact]
    public void Scout_button_disappears_when_the_player_gets_the_missing_item()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var items = Player.playerInventory.itemsData;
        var menu = EnterCollections();
        var piece = items.Find(static item => item.itemConfigId == "squeezebox")!;
        items.Remove(piece);
        OpenCollection(menu, "garage_band");
        Assert.True(menu.collectionSelectedMenu.scoutButton.content.IsActiveInHierarchy);
        items.Add(piece);
        Send(new OnPlayerDataChanged());
        Assert.False(menu.collectionSelectedMenu.scoutButton.content.IsActiveInHierarchy);
    }

    [Fact]
    public void Album_can_be_closed_after_an_earlier_opening_was_interrupted()
    {
        StartGame();
        WaitForCityAndClosePopups();
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        StepWorld(1);
        Send(new TriggerChangePage(CityPages.Main));
        RunSeconds(1);
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        WaitForPage(CollectionPageNames.CatalogPage);
        GoBack();
        Assert.True(IsCityIdle);
    }

    [Fact]
    public void Album_shows_no_badges_to_an_existing_player_on_a_new_device()
    {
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
        var catalog = GameData.Catalog;
        var items = GameData.Items;
        var cell = World.Scenes.FindAll<CatalogCellView>().Find(cell => !catalog.HasDiscoveredItem(cell.itemCell.runtimeItemData!.itemConfigId))!;
        var card = cell.itemCell;
        var known = catalog.catalogSaveData!;
        LoadNewItem(storyCount: 0);
        Assert.True(card.txtPrice!.Object.IsActiveInHierarchy && card.txtPrice.Content.ToString()!.Length > 0);

        // another box contains the same item, which unlocks a story
        LoadNewItem(storyCount: 1);
        Press(cell.Object.GetInBranch<Button>()!);
        Assert.True(World.Scenes.Find<CatalogMenuView>()!.itemFullView.itemLoreView.Object.IsActiveInHierarchy);

        void LoadNewItem(int storyCount)
        {
            catalog.FillRuntimeData([.. known, new() { itemConfigId = card.runtimeItemData!.itemConfigId, numLore = storyCount }],
                catalog.collectedMilestones, items);
            Send(new OnLoadedEndpoints(EndpointType.GetCatalogInfo));
        }
    }

    [Fact]
    public void Collection_explains_why_an_item_cannot_be_placed_yet()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // selects another tab first, because the page must select the tab with the only item that can be placed, and scroll to it
        Collections.selectedTab = CollectionType.NORMAL;
        var last = GameData.CollectionSettings.collections
            .Where(static collection => collection.collectionType == CollectionType.NORMAL && string.IsNullOrEmpty(collection.collectionSubType))
            .OrderBy(static collection => collection.rarity).SelectMany(static collection => collection.slotsData)
            .First(slot => Collections.CheckAnyCollectionSaveNeedItemByItemConfigId(slot.itemConfigId));
        Player.playerInventory.itemsData.Clear();
        Player.playerInventory.itemsData.Add(GameData.Items.CreateRuntimeItemById(last.itemConfigId));
        var menu = EnterCollections();
        var cell = Assert.Single(World.Scenes.FindAll<CellCollectionView>(),
            static cell => cell is { notification.IsActiveInHierarchy: true, collectionButton.CanBeTapped: true });

        // the cell is highlighted only while the player has the item, also if it comes from a mystery box that is opened over the page
        var items = Player.playerInventory.itemsData.ToArray();
        var highlight = cell.card.Style;
        Player.playerInventory.itemsData.Clear();
        Send(new OnPlayerDataChanged());
        Assert.NotEqual(highlight, cell.card.Style);
        Player.playerInventory.itemsData.AddRange(items);
        Send(new OnPlayerDataChanged());
        Assert.Equal(highlight, cell.card.Style);
        OpenCollection(menu, "garage_band");
        Player.playerInventory.itemsData.RemoveAll(static item => item.itemConfigId == "squeezebox");
        Assert.Equal("???", Look());
        var shown = (GameData.League.playerLeagueScore ??= new()).items;
        shown.Add(new() { slotNumber = 1, item = new() { playerItemId = "shown", itemConfigId = "squeezebox" } });
        Assert.Equal(StringTables.Get(TextTables.Collection, "in_league"), Look());
        shown.Clear();
        var galleryItems = GameData.Galleries.playerGalleryData!.rooms[0].itemsData;
        galleryItems.Add(new() { itemData = new() { itemConfigId = "squeezebox" } });
        Assert.Equal(StringTables.Get(TextTables.Collection, "in_gallery"), Look());
        Player.playerInventory.itemsData.Add(new() { playerItemId = "one", itemConfigId = "squeezebox", state = ItemState.BROKEN });
        Assert.Equal(StringTables.Get(TextTables.Collection, "repair_first"), Look());
        Player.playerInventory.itemsData.Add(new() { playerItemId = "other", itemConfigId = "squeezebox", state = ItemState.DIRTY });
        Assert.Equal(StringTables.Get(TextTables.Collection, "clean_first"), Look());

        // adds a clean item while the page is open, as if it came from a mystery box; now it can be placed
        Player.playerInventory.itemsData.Add(new() { playerItemId = "whole", itemConfigId = "squeezebox" });
        Send(new OnPlayerDataChanged());
        Assert.True(menu.GetPinCollection("squeezebox")!.GetAddItemObject().IsActiveInHierarchy);

        string Look()
        {
            menu.collectionSelectedMenu.collection3DController.SelectItemByIndex(GameData.CollectionSettings
                .GetCollectionDataById("garage_band")!.slotsData.Single(static slot => slot.itemConfigId == "squeezebox").slotNumber, true);
            RunSeconds(1);
            var text = menu.collectionItemSelectedMenu.itemNetworth.Content.ToString()!;
            menu.collectionItemSelectedMenu.Close();
            RunSeconds(1);
            return text;
        }
    }

    [Fact]
    public void Item_can_be_placed_from_the_view_of_its_empty_pedestal()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterCollections();
        OpenCollection(menu, "garage_band");
        var itemMenu = menu.collectionItemSelectedMenu;
        var slots = GameData.CollectionSettings.GetCollectionDataById("garage_band")!.slotsData;
        var empty = Array.FindIndex(slots, static slot => slot.itemConfigId == "squeezebox");
        var filled = Array.FindIndex(slots, static slot => slot.itemConfigId != "squeezebox");
        menu.collectionSelectedMenu.collection3DController.SelectItemByIndex(slots[filled].slotNumber, true);
        RunSeconds(1.5f);
        Assert.False(itemMenu.placeButton.Object.IsActiveInHierarchy);
        Press(itemMenu.tabGroup.tabs[empty].Object.GetInBranch<Button>()!);
        RunSeconds(1);
        Assert.True(itemMenu.placeButton.Object.IsActiveInHierarchy);

        // removes the item and adds it again while the page is open, as if it came from a mystery box
        var items = Player.playerInventory.itemsData;
        var find = Player.playerInventory.itemsData.Find(static item => item.itemConfigId == "squeezebox")!;
        items.Remove(find);
        Send(new OnPlayerDataChanged());
        Assert.False(itemMenu.placeButton.Object.IsActiveInHierarchy);
        items.Add(find);
        Send(new OnPlayerDataChanged());
        Press(itemMenu.placeButton.button);
        RunUntil(() => itemMenu.goCityButtonTransition is { hasEntered: true, Object.IsActiveInHierarchy: true });
        Assert.Equal(5, Collections.GetCollectAmountPlacedItems("garage_band"));
        Assert.False(itemMenu.placeButton.Object.IsActiveInHierarchy);
    }

    [Fact]
    public void Another_collection_can_be_opened_after_a_language_change()
    {
        StartGame();
        WaitForCityAndClosePopups();
        OpenCollection(EnterCollections(), "garage_band");
        StringTables.Language = "de";
        RunSeconds(5);
        GoBack();
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        Assert.False(menu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());
        OpenCollection(menu, "opera_night");
    }

    [Fact]
    public void Collection_reward_is_not_lost_when_the_language_changes()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterCollections();
        OpenCollection(menu, "garage_band");
        var coins = Player.playerWallet.Coins;
        PlaceItem(menu, "squeezebox");
        ClosePlacedItemPage(menu);
        var view = menu.collectionSelectedMenu.rewardsView;
        RunUntil(() => view.collectRewardGroup.hasEntered);
        RunSteps(40);

        // changes the language before the reward is collected; the reward must still be there afterwards
        ChangeLanguage();
        view = World.Scenes.Find<CollectionsBuildingMenu>()!.collectionSelectedMenu.rewardsView;
        RunUntil(() => view.collectRewardGroup.hasEntered);
        Press(view.openBoxButton.button!);
        RunUntil(() => view.collectButton.Object.IsActiveInHierarchy);
        RunSeconds(1);
        ChangeLanguage();
        Assert.Equal(coins + 1000, Player.playerWallet.Coins);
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

        // scrolls to the last reward box; an arrow at the edge must lead back to the box that can be collected
        var boxes = World.Scenes.Find<CatalogMilestonesMenu>()!;
        boxes.milestoneScrollView.DoJumpTo(GameData.Get<SettingsCatalogScriptable>().Data.milestones[^1], 1);
        RunSeconds(1);

        // the reward boxes must be drawn from the first to the last, so that the line between two boxes lies below them
        var drawn = boxes.Object.GetAllInBranch<CatalogMilestoneItemView>().ConvertAll(static milestone => milestone.GetMilestoneIndex());
        Assert.Equal(drawn.Order(), drawn);
        Press(boxes.notificationArrowLeft.Get<Button>()!);
        RunSeconds(1);
        var box = World.Scenes.FindAll<CatalogMilestoneItemView>().First(static milestone => milestone.collectButton.IsActiveInHierarchy);
        var id = box.GetMilestoneData()!.id;
        Press(box.collectButton.GetInBranch<Button>()!);
        RunUntil(() => World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true });
        RunSeconds(1);
        Press(World.Scenes.FindObject("continue")!.GetInBranch<Button>()!);
        RunSteps(200);
        Assert.True(GameData.Catalog.HasCollected(id));
        Assert.False(box.collectButton.IsActiveInHierarchy);
    }
}
