using Tests.Game.Auction;
using Vantor.Scout;

namespace Tests.Game.Trading;

public sealed class ScoutJourneyTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    ScoutTradePopup TradePopup => World.Scenes.Find<ScoutTradePopup>()!;

    void StartWithPlayer(Action<PlayerData> prepare)
    {
        StartInCity();
        var state = ServerPlayer;
        prepare(state);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        ReopenGame();
        RunUntilCityIsIdle();
    }

    /// <summary>Returns whether an item can be exchanged, because it belongs to a collection that doesn't need it now.</summary>
    static bool IsUnneededByCollection(ItemData item) => item.GetCollection()?.IsEnable() == true && item.IsTradable()
        && !GameData.Collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.id);

    [Fact]
    public void Pawnshop_item_given_to_the_scout_is_exchanged_after_a_day()
    {
        StartWithPlayer(static state =>
        {
            state.playerScout.playerExchangeRequest = new();
            var items = GameData.Items;
            var spare = items.items.First(static kind => IsUnneededByCollection(kind.Data)).Data.id;
            state.playerInventory.itemsData.Add(items.CreateRuntimeItem("spare", spare, GameTimeController.GetServerCurrentTime(), ItemState.NORMAL));
        });
        // the text must name the place and the level that unlocks it, although the map has never been opened
        var search = new ScoutItemsCollection("garage_band").GetLockedText();
        Assert.True(search.Contains("Nashville", StringComparison.Ordinal) && search.Contains("level 5", StringComparison.Ordinal), search);

        // enters and leaves a building's menu; the scout's popup must not open meanwhile
        Tap(City.GetBuildingViewByType(BuildingType.PAWNSHOP)!);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);
        EnterBuilding(BuildingType.PAWNSHOP);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>() is { inventory.uiItemList: { } list } && list.GetItemCells().Count > 0);
        RunSeconds(1.5f);
        var shop = World.Scenes.Find<PawnshopBuildingMenu>()!;
        var cell = shop.inventory.uiItemList.GetItemCells()
            .First(static cell => cell.runtimeItemData is { state: ItemState.NORMAL } item && IsUnneededByCollection(item.Definition));
        var foundItem = cell.runtimeItemData!;
        shop.inventory.uiItemList.optionalItemScrollView!.scrollRect.ScrollOffset = new(Math.Max(0, cell.Rect.AnchoredPosition.X - 300), 0);
        StepWorld(3);
        Press(cell);

        // confirms the sale, because selling the first item of a collection needs a confirmation
        RunUntilPopupOpens(ImportantItemConfirmationView.PageName);
        World.Scenes.Find<ImportantItemConfirmationView>()!.Confirm();
        Send(new TriggerClosePopup());
        RunUntil(() => shop.scoutDialog.Object.IsActiveInHierarchy && shop.scoutDialog.redirectButton.button.CanBeTapped);
        RunSteps(40);
        Press(shop.scoutDialog.redirectButton);

        RunUntil(() => Pages.IsTopPopup(ScoutFactory.SCOUT_POPUP)
            && TradePopup.slotDropItem.GetItemCell()?.runtimeItemData?.playerItemId == foundItem.playerItemId);
        RunUntil(() => TradePopup.startTradeButton.button.CanBeTapped);
        RunSeconds(0.5f);
        Press(TradePopup.startTradeButton);
        RunUntil(() => TradePopup.State == ScoutTradeState.TRADING);
        Assert.False(TradePopup.slotDropItem.IsOccupied());
        Assert.DoesNotContain(Player.playerInventory.itemsData, item => item.playerItemId == foundItem.playerItemId);
        Send(new TriggerClosePopup());

        // returns a day later; the exchanged item must be ready, also after a restart
        SpendTimeInBackground(TimeSpan.FromDays(1));
        Assert.True(Scout.HasReward);
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
        RunUntil(() => TradePopup.State == ScoutTradeState.FINISHED);
        RunSeconds(1);
        Press(TradePopup.openParcelButton);
        RunUntil(() => TradePopup.rewardPopup.IsOpen);
        RunSeconds(1);
        var kind = Scout.Data.playerExchangeRequest!.newItemConfigId;
        Press("take it");
        RunUntil(() => !Scout.IsTrading);
        Assert.Equal(kind, Player.playerInventory.itemsData[^1].itemConfigId);
        Assert.Equal(ServerPlayer.playerInventory.itemsData.Count, StoredItemCount);
    }

    [Fact]
    public void Item_details_open_and_close_above_the_scout_popup()
    {
        StartWithPlayer(static state => state.playerScout = new());
        Scout.SelectSearch(Scout.currentScoutItems, ScoutFactory.CITY_BUILDING_LOCATION);
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
        RunUntil(() => World.Scenes.Find<ScoutTradePopup>() is { inventory.uiItemList: { } list } && list.GetItemCells().Count > 0);
        RunSeconds(1.5f);
        var about = TradePopup.itemInfoView;
        Press(TradePopup.inventory.uiItemList.GetItemCells()[0].itemUI!.itemInfoButton!.Get<Button>()!);
        RunSeconds(1);
        Assert.True(about.itemInfoTransition.hasEntered);
        Press(about.Object.GetAllInBranch<Button>().Find(static button => button.Object.Name == "close")!);
        RunSeconds(1);
        Assert.False(about.itemInfoTransition.hasEntered);
        Assert.Equal(ScoutFactory.SCOUT_POPUP, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Scout_exchange_starts_even_if_all_its_responses_are_lost()
    {
        StartWithPlayer(static state =>
        {
            state.playerScout.playerExchangeRequest = new();
            var task = state.playerAuctionsBigTasks.info[0].bigTasks.First(static task => task.bigTaskType == BigTaskType.OWN_N_CATALOG_ITEMS);
            task.goal = 1000;
            task.collected = false;
        });
        var playerItemId = Player.playerInventory.itemsData
            .Find(static item => item is { state: ItemState.NORMAL, Definition.itemType: ItemType.NORMAL })!.playerItemId;

        // lets the server refuse the exchange, which opens an error popup, and then loses a response, which must not
        RunWithRefusal("collector/start-exchange", Start);

        // the game repeats the request, so all responses must be lost until it gives up
        for (var request = 0; request < 9; request++)
            Proxy.NextFaults.Enqueue(Net.FaultyProxy.Fault.ClosedBeforeResponse);
        Start();
        Proxy.NextFaults.Clear();
        RunUntil(static () => Scout.IsTrading);
        Assert.False(Pages.HasPopupOpen);

        void Start() => Assert.False(WaitForTask(Scout.StartExchange(playerItemId)));

        var state = ServerPlayer;
        var known = GameData.Catalog;
        (state.playerScout.playerExchangeRequest!.newItemConfigId, state.playerScout.playerExchangeRequest.dueDateTime) =
            (GameData.Items.items.First(kind => kind.Data.itemType == ItemType.NORMAL
                && known.GetCatalogSaveDataByItemConfigId(kind.Data.id) is null).Data.id, GameTimeController.GetServerCurrentTime());
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        Assert.True(WaitForTask(Scout.FinishExchange()));
        Assert.Equal(GameJson.Serialize(ServerPlayer.playerAuctionsBigTasks), GameJson.Serialize(Player.playerAuctionsBigTasks));
    }

    [Fact]
    public void Scout_offers_a_search_if_an_auction_contains_no_needed_collection_item()
    {
        StartWithPlayer(static state => (state.playerScout.dropRateBuff, state.playerInventory.itemsData) = (new(), []));
        var pin = GameData.MapPinSettings.gameplayPinsData.First(static pin => pin.mapPinType == MapPinType.COLLECTION
            && new ScoutItemsCollection(pin.trackingId).GetStatus() == ScoutItemsBase.Status.CAN_BUY);
        HelperCore.GoToMapPin(pin.id, skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);

        // the button for the search must be visible on the map, and disappear in the city
        var search = World.Scenes.Find<GameplayInfoPopup>()!.scoutButtonController.content;
        Assert.True(search.IsActiveInHierarchy);
        HelperCity.GoToCityPage();
        RunSeconds(1);
        Assert.False(search.IsActiveInHierarchy);
        HelperCore.GoToMapPin(pin.id, skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
        Press(World.Scenes.Find<CollectionPreAuctionView>()!.enterAuctionButtons.First(static button => button.Object.IsActiveInHierarchy));
        PlayUntil(static () => Pages.IsTopPopup(ScoutFactory.SCOUT_POPUP), static _ => false);
        Assert.Equal(pin.trackingId, Scout.selectedScoutItems!.scoutSubType);
    }

    [Fact]
    public void Auction_invitation_earned_before_a_game_restart_appears_in_the_city()
    {
        StartInCityWith(static state => (state.playerStatus.level, state.playerGameplayData.auctionInvite) =
            (14, new() { unitsWon = 11, unitsWonTarget = 12 }));
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static unit => unit == 0);
        ReopenGame();
        RunUntilCityLoaded();
        RunUntil(() => World.Scenes.FindObject("invited") is { IsActiveInHierarchy: true });
    }

    [Fact]
    public void Scout_offers_to_exchange_only_items_that_the_player_does_not_need()
    {
        StartWithPlayer(static state => (state.playerScout, state.playerInventory.itemsData) = (new(), []));
        var collections = GameData.Collections;
        var items = GameData.Items.items.Select(static kind => BasePreAuctionView.CreateDisplayItem(kind.Data.id))
            .Where(item => item.Definition.GetCollection() is { } itemCollection && itemCollection.IsEnable()
                && itemCollection.collectionSubType != $"{CollectionSubType.SEASONAL}"
                && item.Definition.IsTradable() && collections.ItemAlreadyInCollection(itemCollection.collectionId, item.itemConfigId)).ToList();
        var needed = items.First(collections.NeedsItem);
        var spare = items.First(item => !collections.NeedsItem(item));
        needed.isNew = spare.isNew = true;
        Send(new OnNewItemsInInventory([needed]));
        Assert.Null(Scout.repeatedItem);
        Send(new OnNewItemsInInventory([needed, spare]));
        Assert.Same(spare, Scout.repeatedItem);

        // reports changed data; the scout must not offer an exchange for an item that isn't in the player's inventory
        Send(new OnPlayerDataChanged());
        RunSeconds(10);
        Assert.Equal("", Pages.GetCurrentPopup());

        // schedules the offer of a search, which must come before the offer of an exchange
        var collectionToComplete = GameData.CollectionSettings.collections.First(static collection =>
            new ScoutItemsCollection(collection.collectionId).GetStatus() == ScoutItemsBase.Status.CAN_BUY);
        var search = new ScoutItemsCollection(collectionToComplete.collectionId) { overrideBuyScoutText = "" };
        CollectionScoutSchedulerController.Schedule(search);

        // completes the item's collection as often as possible, so that it needs no further items
        var savedCollection = collections.GetCollectionSaveByCollectionId(spare.Definition.GetCollection()!.collectionId)!;
        savedCollection.timesCompleted = savedCollection.GetMaxCompletionAmount();
        savedCollection.placedItemsSlot = [];
        Send(new OnNewItemsInInventory([spare]));
        Assert.Equal(search, Scout.selectedScoutItems);
        Assert.Equal(spare, Scout.repeatedItem);
    }

    [Fact]
    public void Scout_search_for_a_collection_adds_a_missing_item_to_its_auction()
    {
        StartWithPlayer(static state => (state.playerScout.dropRateBuff, state.playerInventory.itemsData) = (new(), []));
        EnterBuilding(BuildingType.COLLECTION);
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSeconds(1);
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        var collectionId = GameData.CollectionSettings.collections
            .First(static collection => new ScoutItemsCollection(collection.collectionId).GetStatus() == ScoutItemsBase.Status.CAN_BUY).collectionId;
        menu.JumpTo(GameData.CollectionSettings.GetCollectionDataById(collectionId)!.slotsData[0].itemConfig!);
        RunSteps(10);
        Press(menu.GetCollectionView(collectionId)!.GetCollectionButton());
        RunUntil(() => menu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());
        RunSeconds(1.5f);
        if (!Pages.HasPopupOpen)
            Press(menu.collectionSelectedMenu.scoutButton);
        RunUntilPopupOpens(ScoutFactory.SCOUT_POPUP);
        RunSeconds(1);
        var view = World.Scenes.Find<UIScout>()!;
        var gems = Player.playerWallet.Gems;
        Press(view.buyScoutButton);
        RunUntil(static () => Scout.IsSearching);
        Assert.InRange(gems - Player.playerWallet.Gems, 5, 12);

        // presses the button that has just appeared below the finger, which must not open the map yet
        RunSteps(12);
        Press(view.goToButton);
        RunSeconds(0.5f);
        Assert.Equal(ScoutFactory.SCOUT_POPUP, Pages.GetCurrentPopup());

        var missing = GameData.CollectionSettings.GetCollectionDataById(collectionId)!
            .FindUnownedItemIds(GameData.Collections.GetCollectionSaveByCollectionId(collectionId),
                Player.playerInventory);
        RunSeconds(1);
        Press(view.goToButton);
        WaitForPage(MapPageNames.AuctionInfo);
        RunSeconds(1);
        Assert.Contains(World.Scenes.FindAll<ScoutButtonController>(), static button => button.content.IsActiveInHierarchy);

        // returns to the city, where the buttons for the search must disappear, because a sign already shows the remaining time
        Send(new TriggerChangePage(CityPages.Main));
        RunSeconds(2);
        Assert.DoesNotContain(World.Scenes.FindAll<ScoutButtonController>(), static button => button.content.IsActiveInHierarchy);
        HelperCore.GoToMapPin(new ScoutItemsCollection(collectionId).GetGameplayPin()!.id, skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
        RunSeconds(1);
        Press(World.Scenes.Find<CollectionPreAuctionView>()!.enterAuctionButtons.First(static button => button.Object.IsActiveInHierarchy));
        RunUntil(static () => Pages.currentPage == AuctionPageNames.CameraAnimation);
        Assert.Contains(Auction.auctionUnitModels.SelectMany(static unit => unit.itemsData),
            item => missing.Contains(item.itemConfigId) && item.state == ItemState.NORMAL);
    }

    /// <summary>Opens the scout's exchange popup with a full storage, for an exchange in the given state.</summary>
    void OpenWithFullStorage(ScoutTradeState state, Action<PlayerData> prepare)
    {
        StartWithPlayer(player =>
        {
            prepare(player);
            var items = GameData.Items;
            var spare = items.items.First(static kind => kind.Data.itemType == ItemType.NORMAL && IsUnneededByCollection(kind.Data)).Data.id;
            for (var freeSpaces = Player.playerInventory.GetEmptySpaces(); freeSpaces > 0; freeSpaces--)
                player.playerInventory.itemsData.Add(items.CreateRuntimeItem($"spare {freeSpaces}", spare,
                    GameTimeController.GetServerCurrentTime(), ItemState.NORMAL));
        });
        Assert.False(Player.playerInventory.HasSpace());
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
        RunUntil(() => World.Scenes.Find<ScoutTradePopup>() is { Object.IsActiveInHierarchy: true } suitcase && suitcase.State == state);
        RunSeconds(1.5f);
    }

    [Fact]
    public void Item_can_be_taken_back_from_the_scout_despite_a_full_storage()
    {
        OpenWithFullStorage(ScoutTradeState.IDLE, static player => player.playerScout.playerExchangeRequest = new());

        void PutIn()
        {
            var cell = TradePopup.inventory.uiItemList.GetItemCells()
                .First(static cell => cell.runtimeItemData!.playerItemId.StartsWith("spare", StringComparison.Ordinal));
            TradePopup.inventory.uiItemList.optionalItemScrollView!.scrollRect.ScrollOffset = new(Math.Max(0, cell.Rect.AnchoredPosition.X - 300), 0);
            StepWorld(3);
            Press(cell);
            RunSeconds(1.5f);
            Assert.True(TradePopup.slotDropItem.IsOccupied());
        }

        PutIn();
        Press(TradePopup.slotDropItem.buttonRemoveItem!);
        RunSeconds(1);
        Assert.False(TradePopup.slotDropItem.IsOccupied());
        Assert.Equal(ScoutFactory.SCOUT_POPUP, Pages.GetCurrentPopup());
        TradePopup.inventory.Open();
        RunSeconds(1);
        PutIn();
        Proxy.NextFaults.Enqueue(Net.FaultyProxy.Fault.ClosedBeforeResponse);
        Press(TradePopup.startTradeButton);
        RunUntil(() => TradePopup.State == ScoutTradeState.TRADING);
        Assert.False(TradePopup.slotDropItem.IsOccupied());
    }

    /// <summary>Opens the parcel of a finished exchange, for a player with this many gems.</summary>
    void OpenParcel(int gems)
    {
        StartWithPlayer(state => (state.playerWallet.Gems, state.playerScout.playerExchangeRequest) =
            (gems, new()
            {
                itemConfigId = "rubber_duck",
                newItemConfigId = "floppy_disk",
                givenPrice = 400,
                dueDateTime = GameTimeController.GetServerCurrentTime(),
            }));
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
        RunUntil(() => World.Scenes.Find<ScoutTradePopup>() is { Object.IsActiveInHierarchy: true, State: ScoutTradeState.FINISHED });
        RunSeconds(1.5f);
        Press(TradePopup.openParcelButton);
        RunSeconds(1);
    }

    [Fact]
    public void Scout_parcel_stays_open_after_the_missing_gems_popup_is_closed()
    {
        OpenParcel(gems: 0);
        Press(TradePopup.rewardPopup.retryButton);
        RunUntilPopupOpens(StorePageNames.BuyMore);
        RunSeconds(1);
        GoBack();
        Assert.True(TradePopup.rewardPopup.IsOpen);

        // fills the storage while the player is in the store, as purchases there do
        Press(TradePopup.rewardPopup.retryButton);
        RunUntilPopupOpens(StorePageNames.BuyMore);
        RunSeconds(1);
        Player.playerInventory.itemsLimitCount = 0;
        GoBack();
        Assert.Equal(InventoryFullPopup.PageName, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Better_scout_item_costs_the_shown_price_even_after_a_lost_response()
    {
        OpenParcel(gems: 100);
        var retryButton = TradePopup.rewardPopup.retryButton;
        var gems = 100;
        Proxy.NextFaults.Enqueue(Net.FaultyProxy.Fault.ClosedBeforeResponse);
        for (var times = 0; times < 2; times++)
        {
            gems -= retryButton.costsData![0].price;
            Press(retryButton);
            RunUntil(() => Proxy.NextFaults.Count == 0 && retryButton.buttonUI.button!.CanBeTapped);
            RunSeconds(1);
        }

        Assert.Equal(gems, ServerPlayer.playerWallet.Gems);
    }

    [Fact]
    public void Opening_a_scout_parcel_with_a_full_storage_leads_to_the_storage()
    {
        OpenWithFullStorage(ScoutTradeState.FINISHED, static player => player.playerScout.playerExchangeRequest =
            new() { itemConfigId = "rubber_duck", newItemConfigId = "floppy_disk", givenPrice = 20, dueDateTime = GameTimeController.GetServerCurrentTime() });
        Press(TradePopup.openParcelButton);
        RunUntilPopupOpens(InventoryFullPopup.PageName);
        RunSeconds(1);
        Press("to storage");
        RunUntil(static () => Pages.currentPage != CityPages.Main);
        Assert.False(Pages.HasPopupOpen);
    }
}
