using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class ScoutTests : OperationsTest
{
    const string CollectionId = "garage_band", PinId = "Collection_garage_band", AuctionId = "collect_garage_band";

    /// <summary>How many gems the player gets from GiveLevelAndMoney.</summary>
    const int InitialGems = 100_000;

    static DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    static string[] CollectionItemIds => [.. settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(CollectionId)!.GetItems()];

    void BuySearch(ScoutType type, string subType) =>
        SendRequest<ResponseBuyScoutCollector>(PostPurchaseScout, new { scoutType = type, scoutSubType = subType });

    void AssertSearchRefused(ScoutType type, string subType) => Assert.Throws<ApiException>(() => BuySearch(type, subType));

    /// <summary>Enters the auction in which the items of the collection can be found.</summary>
    AuctionUnitsData EnterCollectionAuction(bool hasWatchedAd = false) =>
        SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = AuctionId, pinConfigId = PinId, viewAd = hasWatchedAd });

    ScoutItemInfo StartExchange(RuntimeItemData givenItem) =>
        SendRequest<ResponseScoutItemExchange>(PostScoutStartExchange, new { givenItem.playerItemId }).playerItemExchangeRequest!;

    /// <summary>Pays gems to end the wait for the item.</summary>
    void PayToEndExchangeWait() => SendRequest<ResponseScoutItemExchange>(PostScoutHurryRetry, new { currencySubType = "HC" });

    /// <summary>After the wait, pays gems for a better item than the one that the scout has brought. The request names no currency then.</summary>
    ScoutItemInfo BuyBetterItem() =>
        SendRequest<ResponseScoutItemExchange>(PostScoutHurryRetry, new { currencySubType = "NONE" }).playerItemExchangeRequest!;

    [Fact]
    public void Scout_adds_a_missing_collection_item_to_each_auction_for_an_hour()
    {
        const int searchPrice = 12;

        // the player has three of the collection's five items
        GiveLevelAndMoney();
        foreach (var itemConfigId in CollectionItemIds[..3])
            GiveItem(itemConfigId);

        // the repeated request must not cost anything, because the scout is already searching
        BuySearch(ScoutType.COLLECTION, CollectionId);
        BuySearch(ScoutType.COLLECTION, CollectionId);
        Assert.Equal(InitialGems - searchPrice, Player.Wallet.Gems);

        // the scout improves every auction that the player enters
        for (var visit = 0; visit < 20; visit++)
        {
            Player.Wallet.energy = 1000;
            Player.Wallet.busTicket = 1000;
            Player.Get<PlayerGameplayData>().GetAuctionData(AuctionId)?.numEntries = 0; // otherwise, the auction would close after three visits
            AssertScoutImprovesAuction(EnterCollectionAuction());
        }

        // the search ends after 60 minutes
        Now = Now.AddMinutes(59);
        Assert.NotEmpty(Player.GetScoutSearchBonus(PinId, settings, Now).GuaranteedItems);
        Now = Now.AddMinutes(2);
        Assert.Empty(Player.GetScoutSearchBonus(PinId, settings, Now).GuaranteedItems);

        // an entry for an ad still counts, because the player has started the ad before the end of the search
        AssertScoutImprovesAuction(EnterCollectionAuction(hasWatchedAd: true));
    }

    /// <summary>Checks that an auction contains an intact item that the player, who has only the first three items of the collection, still needs.</summary>
    static void AssertScoutImprovesAuction(AuctionUnitsData auction)
    {
        var missingItemIds = CollectionItemIds[3..];
        var items = auction.units.SelectMany(static unit => unit.items);
        Assert.Contains(items, item => missingItemIds.Contains(item.itemConfigId) && item.state == ItemState.NORMAL);

        // the rivals' bids must still suit the value of each unit
        foreach (var unit in auction.units)
        {
            var highestBid = unit.bids.Values.Max();
            var unitValue = unit.items.Sum(static item => item.price);
            Assert.True(highestBid < 2 * unitValue, "the rivals bid too much");
        }

        // the scout herself must not be one of the rivals
        Assert.DoesNotContain($"{CharacterType.DOZAVEVI}", auction.units[0].bids.Keys);
    }

    [Fact]
    public void Scout_search_that_cannot_succeed_is_refused()
    {
        GiveLevelAndMoney();

        // there is no place on the map where the scout could search for this collection or this category
        AssertSearchRefused(ScoutType.COLLECTION, "school_play");
        AssertSearchRefused(ScoutType.CATEGORY, "nature");

        // the player already has all items of the collection
        foreach (var itemConfigId in CollectionItemIds)
            GiveItem(itemConfigId);
        AssertSearchRefused(ScoutType.COLLECTION, CollectionId);

        // the category's auction isn't open yet at this level
        Player.Status.level = 7;
        AssertSearchRefused(ScoutType.CATEGORY, "technology");

        // none of these searches has cost anything
        Assert.Equal(InitialGems, Player.Wallet.Gems);
    }

    [Fact]
    public void Scout_search_in_a_category_makes_its_undiscovered_items_twice_as_likely()
    {
        const int searchPrice = 10;

        // at this level, the player can enter the auction of the category
        GiveLevelAndMoney();
        Player.Status.level = 9;

        // these items are of another category, and must not matter for the search
        foreach (var itemConfigId in CollectionItemIds)
            GiveItem(itemConfigId);

        BuySearch(ScoutType.CATEGORY, "technology");
        Assert.Equal(InitialGems - searchPrice, Player.Wallet.Gems);

        // undiscovered items must be twice as likely in the category's auction, except for those that it can't contain at this level
        var bonus = Player.GetScoutSearchBonus("Category_technology", settings, Now);
        var itemsOfCategory = Items.items.Where(static item => item.Data.category == "technology");
        var weightFactors = itemsOfCategory.Select(item => bonus.GetWeightFactor!(item.Data.id)).Distinct().Order();
        Assert.Equal([1, 2], weightFactors);
    }

    [Fact]
    public void Scout_mission_completes_itself_when_nothing_is_left_to_search_for()
    {
        // the player's mission is to send out a scout once
        GiveLevelAndMoney();
        Player.Set(
            new PlayerMissionData { chapterOrder = 9, missionOrder = 2, goal = 1, type = MissionType.USE_COLLECTOR_SCOUT, status = MissionStatus.ONGOING });

        // the player has completed all collections for which scouts can search
        var searchableCollections = settings.Get<SettingsCollectionsScriptable>().Data.collections
            .Where(static collection => collection.IsCollectionSearchableByScouts);
        Player.Get<CollectionsRecord>().collections = [.. searchableCollections.Select(static collection =>
            new CollectionSaveData { collectionId = collection.collectionId, timesCompleted = collection.GetMaxCompletionAmount() })];

        // the player has discovered all items except the teddy bear, so a scout can still search for this one
        foreach (var item in Items.items)
            if (item.Data.id != "teddy_bear")
                Player.DiscoveredItemCatalog.kinds[item.Data.id] = new();
        Assert.Equal(MissionStatus.ONGOING, GetUpdatedMissionStatus());

        // with the teddy bear discovered too, the player can't send out a scout any more
        Player.DiscoveredItemCatalog.kinds["teddy_bear"] = new();
        Assert.Equal(MissionStatus.COLLECT_REWARD, GetUpdatedMissionStatus());
    }

    /// <summary>Sends any request, because the server updates the mission with each one, and returns the mission's new status.</summary>
    MissionStatus GetUpdatedMissionStatus()
    {
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
        return Player.Get<PlayerMissionData>().status;
    }

    [Fact]
    public void Scout_exchange_delivers_one_new_item_after_the_waiting_time()
    {
        MarkAllAdsWatched();
        Player.Status.level = 6;
        Player.Wallet.Gems = 100;
        var givenItem = GiveItem("pocket_watch");

        // the scout refuses a dirty item, and takes the other one at once
        AssertRefused(PostScoutStartExchange, new { GiveItem("teddy_bear", ItemState.DIRTY).playerItemId });
        var exchange = StartExchange(givenItem);
        Assert.DoesNotContain(givenItem, Player.Inventory.itemsData);

        // during the wait, the player can't collect the item, get a better one, watch an ad or start another exchange
        AssertRefused(PostScoutFinishExchange, new { });
        Assert.Throws<ApiException>(BuyBetterItem);
        AssertRefused(PostScoutHurryRetry, new { currencySubType = "AD_WATCH" });
        AssertRefused(PostScoutStartExchange, new { GiveItem("pocket_watch").playerItemId });

        // half a second before its end, the wait already counts as over, and the player pays twice for a better item
        Now = exchange.dueDateTime!.Value.AddSeconds(-0.5);
        var firstItemId = exchange.newItemConfigId;
        var secondItemId = BuyBetterItem().newItemConfigId;
        var thirdItemId = BuyBetterItem().newItemConfigId;
        string[] offeredItemIds = [firstItemId, secondItemId, thirdItemId];
        Assert.True(Player.Wallet.Gems < 100);

        // each item must be more valuable than the one before, but never more than the item given
        var prices = Array.ConvertAll(offeredItemIds, static itemConfigId => Items.GetItemById(itemConfigId)!.Data.price);
        Assert.True(prices[0] < prices[1]);
        Assert.True(prices[1] < prices[2]);
        Assert.True(prices[2] <= givenItem.price);

        // the repeated request must not deliver a second item
        var itemCountBefore = Player.Inventory.itemsData.Count;
        for (var time = 0; time < 2; time++)
            SendRequest<GameResponseBase>(PostScoutFinishExchange);
        Assert.Equal(itemCountBefore + 1, Player.Inventory.itemsData.Count);
        var receivedItem = Player.Inventory.itemsData[^1];
        Assert.Equal(offeredItemIds[^1], receivedItem.itemConfigId);

        // the item must not be appraisable, because an appraisal could make it more valuable than the one given
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, receivedItem.appraisalStatus);
    }

    [Fact]
    public void Scout_exchange_never_exceeds_the_announced_maximum_item_price()
    {
        Player.Status.level = 6;
        var exchangeableKinds = Items.items.Where(static item => item.Data is { itemType: ItemType.NORMAL, isRelicItem: false });
        foreach (var kind in exchangeableKinds)
        {
            var givenItem = GiveItem(kind.Data.id);
            var exchange = StartExchange(givenItem);
            var receivedItemPrice = Items.GetItemById(exchange.newItemConfigId)!.Data.price;
            var announcedMaximum = ItemExchangeSelector.GetHighestReceivableItemPrice(Items, givenItem.itemConfigId, givenItem.price);
            Assert.InRange(receivedItemPrice, 1, announcedMaximum);

            // ends the exchange, so that the next one can start
            Player.Get<RuntimeScoutData>().playerExchangeRequest = new();
        }
    }

    [Fact]
    public void Waiting_time_of_a_scout_exchange_can_be_skipped_for_gems()
    {
        const int maxPrice = 20;

        Player.Status.level = 6;
        Player.Wallet.Gems = 100;
        StartExchange(GiveItem("pocket_watch"));
        PayToEndExchangeWait();
        var remainingGems = Player.Wallet.Gems;
        Assert.InRange(remainingGems, 100 - maxPrice, 99);

        // the wait is over, so the repeated request must not cost anything
        PayToEndExchangeWait();
        Assert.Equal(remainingGems, Player.Wallet.Gems);

        // the player collects the item, which ends the exchange
        SendRequest<GameResponseBase>(PostScoutFinishExchange);
        Assert.Null(Player.Get<RuntimeScoutData>().playerExchangeRequest!.dueDateTime);
    }
}
