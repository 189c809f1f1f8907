using Tests.Game.Auction;
using Vantor.Scout;

namespace Tests.Game.Trading;

public sealed class ScoutJourneyTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    ScoutTradePopup TradePopup => World.Scenes.Find<ScoutTradePopup>()!;

    /// <summary>Starts the game, changes the player's data on the server, and starts the game again.</summary>
    void StartWithPlayer(Action<PlayerData> prepare)
    {
        StartInCity();
        ChangeServerPlayer(prepare);
        ReopenGame();
        RunUntilCityIsIdle();
    }

    void ChangeServerPlayer(Action<PlayerData> change)
    {
        var player = ServerPlayer;
        change(player);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(player)));
    }

    /// <summary>Resets the scout's search and takes away all items, so that the player can buy a search for a collection.</summary>
    static void RemoveSearchAndItems(PlayerData player)
    {
        player.playerScout.dropRateBuff = new();
        player.playerInventory.itemsData = [];
    }

    /// <summary>
    /// Returns whether an item can be exchanged with the scout: it belongs to a collection, but no collection that the player has started needs it.
    /// </summary>
    static bool IsUnneededByStartedCollections(ItemData item) => item.GetCollection()?.IsEnable() == true && item.IsTradable()
        && !GameData.Collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.id);

    /// <summary>Returns the first collection for which the player can buy a search.</summary>
    static string FindSearchableCollectionId() =>
        GameData.CollectionSettings.collections.First(static collection => CanBuySearch(collection.collectionId)).collectionId;

    /// <summary>Returns whether the scout sells a search for the missing items of a collection.</summary>
    static bool CanBuySearch(string collectionId) => new ScoutItemsCollection(collectionId).GetStatus() == ScoutItemsBase.Status.CAN_BUY;

    /// <summary>Scrolls an item list to a cell and taps this cell.</summary>
    void TapItem(NewInventory inventory, ItemCell cell)
    {
        inventory.uiItemList.optionalItemScrollView!.scrollRect.ScrollOffset = new(Math.Max(0, cell.Rect.AnchoredPosition.X - 300), 0);
        StepWorld(3);
        Press(cell);
    }

    /// <summary>Opens the map at a pin, with the panel that lists the pin's auctions.</summary>
    void OpenMapPin(string pinId)
    {
        HelperCore.GoToMapPin(pinId, skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
    }

    /// <summary>Enters the first auction in the open panel of a map pin.</summary>
    void EnterFirstAuction()
    {
        var enterButtons = World.Scenes.Find<CollectionPreAuctionView>()!.enterAuctionButtons;
        Press(enterButtons.First(static button => button.Object.IsActiveInHierarchy));
    }

    /// <summary>Opens the scout's popup, and waits until it shows an exchange in this state.</summary>
    void OpenScoutPopup(ScoutTradeState expectedState)
    {
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
        RunUntil(() => World.Scenes.Find<ScoutTradePopup>() is { Object.IsActiveInHierarchy: true } popup && popup.State == expectedState);
        RunSeconds(1.5f);
    }

    static RuntimeItemData CreateCleanItem(string playerItemId, string itemConfigId) =>
        GameData.Items.CreateRuntimeItem(playerItemId, itemConfigId, GameTimeController.GetServerCurrentTime(), ItemState.NORMAL);

    [Fact]
    public void Pawnshop_item_given_to_the_scout_is_exchanged_after_a_day()
    {
        StartWithPlayer(PrepareExchange);
        AssertLockedSearchNamesPlaceAndLevel();

        // opens the menu of a building. The scout's popup must not open, because it would keep the player from returning to the city
        Tap(City.GetBuildingViewByType(BuildingType.PAWNSHOP)!);
        RunSeconds(1);
        GoBackToCity();

        // the pawnshop must lead to the scout, who takes the item
        var item = OfferSpareItemInPawnshop();
        StartExchange(item);

        // a day later, the new item must be ready
        SpendTimeInBackground(TimeSpan.FromDays(1));
        Assert.True(Scout.HasReward);
        CollectNewItem();
    }

    /// <summary>Gives the player an item that the scout accepts. The player has no other exchange in progress.</summary>
    static void PrepareExchange(PlayerData player)
    {
        player.playerScout.playerExchangeRequest = new();
        var spareItemId = GameData.Items.items.First(static kind => IsUnneededByStartedCollections(kind.Data)).Data.id;
        player.playerInventory.itemsData.Add(CreateCleanItem("spare", spareItemId));
    }

    /// <summary>
    /// Checks the text about a search that the scout doesn't sell yet. It must name the place on the map, and the level that unlocks this place, although the
    /// map has never been opened.
    /// </summary>
    static void AssertLockedSearchNamesPlaceAndLevel()
    {
        var lockedText = new ScoutItemsCollection("garage_band").GetLockedText();
        Assert.Contains("Nashville", lockedText, StringComparison.Ordinal);
        Assert.Contains("level 5", lockedText, StringComparison.Ordinal);
    }

    /// <summary>Tries to sell an item in the pawnshop, and accepts the suggestion to exchange it with the scout instead. Returns the item.</summary>
    RuntimeItemData OfferSpareItemInPawnshop()
    {
        // waits until the pawnshop lists the player's items
        EnterBuilding(BuildingType.PAWNSHOP);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>() is { inventory.uiItemList: { } list } && list.GetItemCells().Count > 0);
        RunSeconds(1.5f);

        // taps an item that the scout would take
        var shop = World.Scenes.Find<PawnshopBuildingMenu>()!;
        var cell = shop.inventory.uiItemList.GetItemCells().First(CanBeExchanged);
        var item = cell.runtimeItemData!;
        TapItem(shop.inventory, cell);

        // a popup says that the player could start a collection with the item. Confirms the sale, and closes the popup
        RunUntilPopupOpens(ImportantItemConfirmationView.PageName);
        World.Scenes.Find<ImportantItemConfirmationView>()!.Confirm();
        Send(new TriggerClosePopup());

        // then the scout appears and suggests an exchange. The button leads to her popup
        var exchangeButton = shop.scoutDialog.redirectButton;
        RunUntil(() => shop.scoutDialog.Object.IsActiveInHierarchy && exchangeButton.button.CanBeTapped);
        RunSteps(40);
        Press(exchangeButton);
        return item;

        static bool CanBeExchanged(ItemCell cell) =>
            cell.runtimeItemData is { state: ItemState.NORMAL } item && IsUnneededByStartedCollections(item.Definition);
    }

    /// <summary>Waits for the scout's popup, in whose suitcase the item already lies. Starts the exchange, and closes the popup.</summary>
    void StartExchange(RuntimeItemData item)
    {
        RunUntil(() => Pages.IsTopPopup(ScoutFactory.SCOUT_POPUP) && IsInSuitcase());
        RunUntil(() => TradePopup.startTradeButton.button.CanBeTapped);
        RunSeconds(0.5f);
        Press(TradePopup.startTradeButton);
        RunUntil(() => TradePopup.State == ScoutTradeState.TRADING);

        // the player must have given the item away
        Assert.False(TradePopup.slotDropItem.IsOccupied());
        Assert.DoesNotContain(Player.playerInventory.itemsData, ownedItem => ownedItem.playerItemId == item.playerItemId);
        Send(new TriggerClosePopup());

        bool IsInSuitcase() => TradePopup.slotDropItem.GetItemCell()?.runtimeItemData?.playerItemId == item.playerItemId;
    }

    /// <summary>Opens the parcel of a finished exchange and takes the new item.</summary>
    void CollectNewItem()
    {
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
        RunUntil(() => TradePopup.State == ScoutTradeState.FINISHED);
        RunSeconds(1);
        Press(TradePopup.openParcelButton);
        RunUntil(() => TradePopup.rewardPopup.IsOpen);
        RunSeconds(1);

        // takes the new item, which must then be the last one in the player's inventory
        var newItemId = Scout.Data.playerExchangeRequest!.newItemConfigId;
        var parcel = TradePopup.stageModel.ModelView;
        Press("take it");
        RunUntil(() => !Scout.IsExchanging);
        Assert.Equal(newItemId, Player.playerInventory.itemsData[^1].itemConfigId);
        Assert.Equal(ServerPlayer.playerInventory.itemsData.Count, StoredItemCount);

        // the next parcel must not be torn open yet
        Assert.Equal("", parcel.ModelStateName);
    }

    [Fact]
    public void Item_details_open_and_close_above_the_scout_popup()
    {
        // the player has neither bought a search nor begun an exchange
        StartWithPlayer(static player => player.playerScout = new());

        // opens the scout's popup as in the city, where it lists the items that the player can exchange
        Scout.SelectSearch(Scout.currentScoutItems, location: ScoutFactory.CITY_BUILDING_LOCATION);
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
        RunUntil(() => World.Scenes.Find<ScoutTradePopup>() is { inventory.uiItemList: { } list } && list.GetItemCells().Count > 0);
        RunSeconds(1.5f);

        // opens the details of the first item in the list
        var details = TradePopup.itemInfoView;
        var firstItemCell = TradePopup.inventory.uiItemList.GetItemCells()[0];
        var infoButton = firstItemCell.itemUI!.itemInfoButton!.Get<Button>()!;
        Press(infoButton);
        RunSeconds(1);
        Assert.True(details.itemInfoTransition.hasEntered);

        // closing the details must leave the scout's popup open
        var closeButton = details.Object.GetAllInBranch<Button>().Find(static button => button.Object.Name == "close")!;
        Press(closeButton);
        RunSeconds(1);
        Assert.False(details.itemInfoTransition.hasEntered);
        Assert.Equal(ScoutFactory.SCOUT_POPUP, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Scout_exchange_starts_even_if_all_its_responses_are_lost()
    {
        StartWithPlayer(static player =>
        {
            player.playerScout.playerExchangeRequest = new();
            StartDiscoveryTask(player);
        });
        var playerItemId = Player.playerInventory.itemsData
            .Find(static item => item is { state: ItemState.NORMAL, Definition.itemType: ItemType.NORMAL })!.playerItemId;

        // if the server refuses the exchange, an error popup must open
        RunWithRefusal("collector/start-exchange", StartExchangeWithoutValidResponse);

        // if the server begins the exchange, but its responses to all attempts are lost, no error popup may open
        const int MoreThanAllAttempts = 9;
        FailNextRequests(MoreThanAllAttempts);
        StartExchangeWithoutValidResponse();
        Proxy.NextFaults.Clear();
        RunUntil(static () => Scout.IsExchanging);
        Assert.False(Pages.HasPopupOpen);

        // at the end of the exchange, game and server must count the newly discovered item in the same way
        ChangeServerPlayer(EndExchangeWithUndiscoveredItem);
        Assert.True(WaitForTask(Scout.FinishExchange()));
        Assert.Equal(GameJson.Serialize(ServerPlayer.playerAuctionsBigTasks), GameJson.Serialize(Player.playerAuctionsBigTasks));

        // this returns false, because the game doesn't learn from a response that the exchange has begun
        void StartExchangeWithoutValidResponse() => Assert.False(WaitForTask(Scout.StartExchange(playerItemId)));
    }

    /// <summary>Gives the player a task that counts each newly discovered item. Its goal is too high to be reached during a test.</summary>
    static void StartDiscoveryTask(PlayerData player)
    {
        var task = player.playerAuctionsBigTasks.info[0].bigTasks.First(static task => task.bigTaskType == BigTaskType.OWN_N_CATALOG_ITEMS);
        task.goal = 1000;
        task.collected = false;
    }

    /// <summary>Lets the scout's exchange end now, with an item that the player has never had.</summary>
    static void EndExchangeWithUndiscoveredItem(PlayerData player)
    {
        var exchange = player.playerScout.playerExchangeRequest!;
        exchange.newItemConfigId = FindUndiscoveredItemId();
        exchange.dueDateTime = GameTimeController.GetServerCurrentTime();
    }

    static string FindUndiscoveredItemId() => GameData.Items.items.First(static kind => kind.Data.itemType == ItemType.NORMAL
        && GameData.Catalog.GetCatalogSaveDataByItemConfigId(kind.Data.id) is null).Data.id;

    [Fact]
    public void Scout_offers_a_search_if_an_auction_contains_no_needed_collection_item()
    {
        StartWithPlayer(RemoveSearchAndItems);

        // on the map, opens the auctions for a collection for which the scout sells a search
        var pin = GameData.MapPinSettings.gameplayPinsData.First(static pin => pin.mapPinType == MapPinType.COLLECTION && CanBuySearch(pin.trackingId));
        var collectionId = pin.trackingId;
        OpenMapPin(pin.id);

        // the button for the search must be visible there, and disappear in the city
        var searchButton = World.Scenes.Find<GameplayInfoPopup>()!.scoutButtonController.content;
        Assert.True(searchButton.IsActiveInHierarchy);
        HelperCity.GoToCityPage();
        RunSeconds(1);
        Assert.False(searchButton.IsActiveInHierarchy);

        // plays one of the auctions without buying anything. Afterwards, the scout must offer the search for this collection
        OpenMapPin(pin.id);
        EnterFirstAuction();
        PlayUntil(static () => Pages.IsTopPopup(ScoutFactory.SCOUT_POPUP), wantsUnit: static _ => false);
        var offeredCollectionId = Scout.selectedScoutItems!.scoutSubType;
        Assert.Equal(collectionId, offeredCollectionId);
    }

    [Fact]
    public void Auction_invitation_earned_before_a_game_restart_appears_in_the_city()
    {
        // the player has won 11 of the 12 units that are needed for an invitation
        StartInCityWith(static player =>
        {
            player.playerStatus.level = 14;
            player.playerGameplayData.auctionInvite = new() { unitsWon = 11, unitsWonTarget = 12 };
        });

        // wins the first unit of an auction, and restarts the game before the auction has ended
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static unitIndex => unitIndex == 0);
        ReopenGame();
        RunUntilCityLoaded();

        // the invitation must appear in the city
        RunUntil(() => World.Scenes.FindObject("invited") is { IsActiveInHierarchy: true });
    }

    [Fact]
    public void Scout_offers_to_exchange_only_items_that_the_player_does_not_need()
    {
        StartWithPlayer(static player =>
        {
            player.playerScout = new();
            player.playerInventory.itemsData = [];
        });

        // both items are already in their collections, but one collection needs another item of the same kind for its next completion
        var collections = GameData.Collections;
        var placedItems = FindItemsInCollections();
        var neededItem = placedItems.First(collections.NeedsItem);
        var spareItem = placedItems.First(item => !collections.NeedsItem(item));
        neededItem.isNew = true;
        spareItem.isNew = true;

        // the scout must choose only the item that no collection needs
        Send(new OnNewItemsInInventory([neededItem]));
        Assert.Null(Scout.repeatedItem);
        Send(new OnNewItemsInInventory([neededItem, spareItem]));
        Assert.Same(spareItem, Scout.repeatedItem);

        // when the player's data changes, the scout must not offer the exchange, because the item isn't in the player's inventory
        Send(new OnPlayerDataChanged());
        RunSeconds(10);
        Assert.Equal("", Pages.GetCurrentPopup());

        // if the scout also has a search to offer, she must offer it first, and remember the item for an exchange
        var search = new ScoutItemsCollection(FindSearchableCollectionId()) { overrideBuyScoutText = "" };
        CollectionScoutSchedulerController.Schedule(search);
        CompleteCollectionFully(spareItem.Definition.GetCollection()!.collectionId);
        Send(new OnNewItemsInInventory([spareItem]));
        Assert.Equal(search, Scout.selectedScoutItems);
        Assert.Equal(spareItem, Scout.repeatedItem);
    }

    /// <summary>Completes a collection as often as possible, so that it needs no further items.</summary>
    static void CompleteCollectionFully(string collectionId)
    {
        var savedCollection = GameData.Collections.GetCollectionSaveByCollectionId(collectionId)!;
        savedCollection.timesCompleted = savedCollection.GetMaxCompletionAmount();
        savedCollection.placedItemsSlot = [];
    }

    /// <summary>Returns a new item of each kind that the player has already placed in its collection. Leaves out those that can't be exchanged.</summary>
    static List<RuntimeItemData> FindItemsInCollections()
    {
        var items = GameData.Items.items.Select(static kind => BasePreAuctionView.CreateDisplayItem(kind.Data.id));
        return [.. items.Where(static item => item.Definition.GetCollection() is { } collection && collection.IsEnable()
            && collection.collectionSubType != $"{CollectionSubType.SEASONAL}" && item.Definition.IsTradable()
            && GameData.Collections.ItemAlreadyInCollection(collection.collectionId, item.itemConfigId))];
    }

    [Fact]
    public void Scout_search_for_a_collection_adds_a_missing_item_to_its_auction()
    {
        StartWithPlayer(RemoveSearchAndItems);
        var collectionId = FindSearchableCollectionId();
        OpenSearchInCollectionMenu(collectionId);

        // buys the search for gems
        var searchView = World.Scenes.Find<UIScout>()!;
        var gemsBefore = Player.playerWallet.Gems;
        Press(searchView.buyScoutButton);
        RunUntil(static () => Scout.IsSearching);
        var paidGems = gemsBefore - Player.playerWallet.Gems;
        Assert.InRange(paidGems, 5, 12);

        // presses the button that has just appeared below the finger, which must not open the map yet
        RunSteps(12);
        Press(searchView.goToButton);
        RunSeconds(0.5f);
        Assert.Equal(ScoutFactory.SCOUT_POPUP, Pages.GetCurrentPopup());

        // a second later, the same button must open the map
        RunSeconds(1);
        Press(searchView.goToButton);
        WaitForPage(MapPageNames.AuctionInfo);
        RunSeconds(1);
        Assert.True(IsAnySearchButtonVisible);

        // in the city, the buttons for the search must disappear, because a sign already shows the remaining time
        Send(new TriggerChangePage(CityPages.Main));
        RunSeconds(2);
        Assert.False(IsAnySearchButtonVisible);

        // the collection's auction must contain an undamaged item that the collection lacks
        var missingItemIds = FindMissingItemIds(collectionId);
        EnterAuctionForCollection(collectionId);
        var itemsInAuction = Auction.auctionUnitModels.SelectMany(static unit => unit.itemsData);
        Assert.Contains(itemsInAuction, item => missingItemIds.Contains(item.itemConfigId) && item.state == ItemState.NORMAL);
    }

    void EnterAuctionForCollection(string collectionId)
    {
        OpenMapPin(new ScoutItemsCollection(collectionId).FindMapPin()!.id);
        RunSeconds(1);
        EnterFirstAuction();
        RunUntil(static () => Pages.currentPage == AuctionPageNames.CameraAnimation);
    }

    /// <summary>True if one of the buttons is visible that lead to the scout's search.</summary>
    bool IsAnySearchButtonVisible => World.Scenes.FindAll<ScoutButtonController>().Exists(static button => button.content.IsActiveInHierarchy);

    /// <summary>Returns the items that a collection lacks, and that the player doesn't own either.</summary>
    static List<string> FindMissingItemIds(string collectionId)
    {
        var startedCollection = GameData.Collections.GetCollectionSaveByCollectionId(collectionId);
        return GameData.CollectionSettings.GetCollectionDataById(collectionId)!.FindUnownedItemIds(startedCollection, Player.playerInventory);
    }

    /// <summary>Opens a collection in its building, and then the scout's popup with the offer to search for the missing items.</summary>
    void OpenSearchInCollectionMenu(string collectionId)
    {
        EnterBuilding(BuildingType.COLLECTION);
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSeconds(1);

        // scrolls the list to the collection. The menu finds a collection by one of its items
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        var firstItem = GameData.CollectionSettings.GetCollectionDataById(collectionId)!.slotsData[0].itemConfig!;
        menu.JumpTo(firstItem);
        RunSteps(10);

        // opens the collection, and waits until its items are visible
        Press(menu.GetCollectionView(collectionId)!.GetCollectionButton());
        RunUntil(() => menu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());
        RunSeconds(1.5f);

        // if the collection lacks only one item, the popup has opened by itself
        if (!Pages.HasPopupOpen)
            Press(menu.collectionSelectedMenu.scoutButton);
        RunUntilPopupOpens(ScoutFactory.SCOUT_POPUP);
        RunSeconds(1);
    }

    /// <summary>Starts the game with a full storage, and opens the scout's popup.</summary>
    /// <param name="hasParcel">True if the scout has already brought a parcel with a new item, false if no exchange has begun.</param>
    void OpenScoutPopupWithFullStorage(bool hasParcel)
    {
        StartWithPlayer(player =>
        {
            player.playerScout.playerExchangeRequest = hasParcel ? CreateFinishedExchange(givenPrice: 20) : new();
            FillStorage(player);
        });
        Assert.False(Player.playerInventory.HasSpace());
        OpenScoutPopup(hasParcel ? ScoutTradeState.FINISHED : ScoutTradeState.IDLE);
    }

    /// <summary>Fills the player's storage with items that the scout accepts. Their ids begin with "spare".</summary>
    static void FillStorage(PlayerData player)
    {
        var spareItemId = GameData.Items.items
            .First(static kind => kind.Data.itemType == ItemType.NORMAL && IsUnneededByStartedCollections(kind.Data)).Data.id;
        for (var freeSpaces = Player.playerInventory.GetEmptySpaces(); freeSpaces > 0; freeSpaces--)
            player.playerInventory.itemsData.Add(CreateCleanItem($"spare {freeSpaces}", spareItemId));
    }

    /// <summary>Taps one of the items from <see cref="FillStorage"/>, which puts it into the scout's suitcase.</summary>
    void PutSpareItemIntoSuitcase()
    {
        var cell = TradePopup.inventory.uiItemList.GetItemCells()
            .First(static cell => cell.runtimeItemData!.playerItemId.StartsWith("spare", StringComparison.Ordinal));
        TapItem(TradePopup.inventory, cell);
        RunSeconds(1.5f);
        Assert.True(TradePopup.slotDropItem.IsOccupied());
    }

    [Fact]
    public void Item_can_be_taken_back_from_the_scout_despite_a_full_storage()
    {
        OpenScoutPopupWithFullStorage(hasParcel: false);
        PutSpareItemIntoSuitcase();

        // takes the item back. This must not open the popup about the full storage
        Press(TradePopup.slotDropItem.buttonRemoveItem!);
        RunSeconds(1);
        Assert.False(TradePopup.slotDropItem.IsOccupied());
        Assert.Equal(ScoutFactory.SCOUT_POPUP, Pages.GetCurrentPopup());

        // the player must still be able to start an exchange, even if its first response is lost
        TradePopup.inventory.Open();
        RunSeconds(1);
        PutSpareItemIntoSuitcase();
        Proxy.NextFaults.Enqueue(Net.FaultyProxy.Fault.ClosedBeforeResponse);
        Press(TradePopup.startTradeButton);
        RunUntil(() => TradePopup.State == ScoutTradeState.TRADING);
        Assert.False(TradePopup.slotDropItem.IsOccupied());
    }

    /// <summary>Creates an exchange that ends now. The player has given away a rubber duck with this price, and gets a floppy disk.</summary>
    static Vantor.RuntimeData.TradeItemData CreateFinishedExchange(int givenPrice) => new()
    {
        itemConfigId = "rubber_duck",
        newItemConfigId = "floppy_disk",
        givenPrice = givenPrice,
        dueDateTime = GameTimeController.GetServerCurrentTime(),
    };

    /// <summary>Opens the parcel with the item that the scout has brought for the player's item.</summary>
    /// <param name="gems">The player's gems at the start. With gems, the player can ask for a better item.</param>
    void OpenParcel(int gems)
    {
        StartWithPlayer(player =>
        {
            player.playerWallet.Gems = gems;
            player.playerScout.playerExchangeRequest = CreateFinishedExchange(givenPrice: 400);
        });
        OpenScoutPopup(ScoutTradeState.FINISHED);
        Press(TradePopup.openParcelButton);
        RunUntil(() => TradePopup.rewardPopup.IsOpen);
        RunSeconds(1);
    }

    [Fact]
    public void Scout_parcel_stays_open_after_the_missing_gems_popup_is_closed()
    {
        OpenParcel(gems: 0);

        // asks for a better item, and closes the popup about the missing gems. The parcel must still be open
        RequestBetterItemWithoutGems();
        GoBack();
        Assert.True(TradePopup.rewardPopup.IsOpen);

        // does the same again, but now the storage becomes full in the meantime. Another popup must report this
        RequestBetterItemWithoutGems();
        Player.playerInventory.itemsLimitCount = 0;
        GoBack();
        Assert.Equal(InventoryFullPopup.PageName, Pages.GetCurrentPopup());
    }

    /// <summary>Presses the button for a better item, which opens the popup about the missing gems.</summary>
    void RequestBetterItemWithoutGems()
    {
        Press(TradePopup.rewardPopup.retryButton);
        RunUntilPopupOpens(StorePageNames.MissingCurrency);
        RunSeconds(1);
    }

    [Fact]
    public void Better_scout_item_costs_the_shown_price_even_after_a_lost_response()
    {
        const int initialGems = 100;
        OpenParcel(initialGems);

        // the response to the first request is lost. The second request costs more
        Proxy.NextFaults.Enqueue(Net.FaultyProxy.Fault.ClosedBeforeResponse);
        var firstPrice = RequestBetterItem();
        var secondPrice = RequestBetterItem();
        Assert.Equal(initialGems - firstPrice - secondPrice, ServerPlayer.playerWallet.Gems);
    }

    /// <summary>Presses the button for a better item, and waits until it can be pressed again. Returns the price that it has shown.</summary>
    int RequestBetterItem()
    {
        var button = TradePopup.rewardPopup.retryButton;
        var price = button.costsData![0].price;
        Press(button);
        RunUntil(() => Proxy.NextFaults.Count == 0 && button.buttonUI.button!.CanBeTapped);
        RunSeconds(1);
        return price;
    }

    [Fact]
    public void Opening_a_scout_parcel_with_a_full_storage_leads_to_the_storage()
    {
        OpenScoutPopupWithFullStorage(hasParcel: true);

        // the parcel can't be opened, so a popup about the full storage must open
        Press(TradePopup.openParcelButton);
        RunUntilPopupOpens(InventoryFullPopup.PageName);
        RunSeconds(1);

        // its button must close all popups, and lead from the city's main page to the storage
        Press("to storage");
        RunUntil(static () => Pages.currentPage != CityPages.Main);
        Assert.False(Pages.HasPopupOpen);
    }
}
