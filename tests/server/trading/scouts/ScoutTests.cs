using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class ScoutTests : OperationsTest
{
    const string CollectionId = "garage_band", PinId = "Collection_garage_band", AuctionId = "collect_garage_band";

    RuntimeScoutData ScoutRecord => Player.Get<RuntimeScoutData>();

    static string[] CollectionItemIds => [.. settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(CollectionId)!.GetItems()];

    void BuySearch(ScoutType type, string subType) =>
        SendRequest<ResponseBuyScoutCollector>(PostPurchaseScout, new { scoutType = type, scoutSubType = subType });

    AuctionUnitsData EnterAuction(string pinId, string auctionId, bool viewAd = false) =>
        SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = auctionId, pinConfigId = pinId, viewAd });

    [Fact]
    public void Scout_adds_a_missing_collection_item_to_each_auction_for_an_hour()
    {
        GiveLevelAndMoney();
        // gives the player three of the collection's five items
        foreach (var piece in CollectionItemIds[..3])
            GiveItem(piece);
        BuySearch(ScoutType.COLLECTION, CollectionId);
        BuySearch(ScoutType.COLLECTION, CollectionId);
        Assert.Equal(100_000 - 12, Player.Wallet.hc);
        for (var time = 0; time < 20; time++)
        {
            (Player.Wallet.energy, Player.Wallet.busTicket) = (1000, 1000);
            Player.Get<PlayerGameplayData>().GetAuctionData(AuctionId)?.numEntries = 0;
            AssertHelpedByScout(EnterAuction(PinId, AuctionId));
        }
        Now = Now.AddMinutes(59);
        Assert.NotEmpty(Player.GetScoutSearchBonus(PinId, settings, Now).GuaranteedItems);
        Now = Now.AddMinutes(2);
        Assert.Empty(Player.GetScoutSearchBonus(PinId, settings, Now).GuaranteedItems);
        // enters with an ad that was still running when the search ended
        AssertHelpedByScout(EnterAuction(PinId, AuctionId, viewAd: true));

        static void AssertHelpedByScout(AuctionUnitsData lot)
        {
            Assert.Contains(lot.units.SelectMany(static unit => unit.items),
                static item => CollectionItemIds[3..].Contains(item.itemConfigId) && item.state == ItemState.NORMAL);
            Assert.All(lot.units, static unit => Assert.True(unit.bids.Values.Max() < 2 * unit.items.Sum(static item => item.price), "the rivals bid too much"));
            // the scout waits for the player there, so she must not be a rival
            Assert.DoesNotContain($"{CharacterType.DOZAVEVI}", lot.units[0].bids.Keys);
        }
    }

    [Fact]
    public void Scout_search_that_cannot_succeed_is_refused()
    {
        GiveLevelAndMoney();
        // each of these searches must be refused: their pins are missing or locked, or the collection is complete
        Assert.Throws<ApiException>(() => BuySearch(ScoutType.COLLECTION, "school_play"));
        Assert.Throws<ApiException>(() => BuySearch(ScoutType.CATEGORY, "nature"));
        foreach (var piece in CollectionItemIds)
            GiveItem(piece);
        Assert.Throws<ApiException>(() => BuySearch(ScoutType.COLLECTION, CollectionId));
        Player.Status.level = 7;
        Assert.Throws<ApiException>(() => BuySearch(ScoutType.CATEGORY, "technology"));
        Player.Status.level = 9;
        BuySearch(ScoutType.CATEGORY, "technology");
        Assert.Equal(100_000 - 10, Player.Wallet.hc);
        var favour = Player.GetScoutSearchBonus("Category_technology", settings, Now).GetWeightFactor!;
        var weights = settings.Get<DatabaseItemsScriptable>().items.Where(static kind => kind.Data.category == "technology")
            .Select(kind => favour(kind.Data.id)).Distinct().Order();
        Assert.Equal([1, 2], weights);
    }

    [Fact]
    public void Scout_mission_completes_itself_when_nothing_is_left_to_search_for()
    {
        GiveLevelAndMoney();
        Player.Set(
            new PlayerMissionData { chapterOrder = 9, missionOrder = 2, goal = 1, type = MissionType.USE_COLLECTOR_SCOUT, status = MissionStatus.ONGOING });
        // completes all collections that can be searched for; those of seasons and special auctions can't
        Player.Get<CollectionsRecord>().collections = [.. settings.Get<SettingsCollectionsScriptable>().Data.collections
            .Where(static collection => collection.IsCollectionSearchableByScouts)
            .Select(static collection =>
                new CollectionSaveData { collectionId = collection.collectionId, timesCompleted = collection.GetMaxCompletionAmount() })];
        foreach (var kind in settings.Get<DatabaseItemsScriptable>().items.Select(static kind => kind.Data.id).Where(static id => id != "teddy_bear"))
            Player.DiscoveredItemCatalog.kinds[kind] = new();
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
        Assert.Equal(MissionStatus.ONGOING, Player.Get<PlayerMissionData>().status);
        Player.DiscoveredItemCatalog.kinds["teddy_bear"] = new();
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
        Assert.Equal(MissionStatus.COLLECT_REWARD, Player.Get<PlayerMissionData>().status);
    }

    [Fact]
    public void Scout_exchange_delivers_one_new_item_after_the_waiting_time()
    {
        MarkAllAdsWatched();
        Player.Status.level = 6;
        Player.Wallet.hc = 100;
        var given = GiveItem("pocket_watch");
        AssertRefused(PostScoutStartExchange, new { GiveItem("teddy_bear", ItemState.DIRTY).playerItemId });
        var trade = SendRequest<ResponseScoutItemExchange>(PostScoutStartExchange, new { given.playerItemId }).playerItemExchangeRequest!;
        Assert.DoesNotContain(given, Player.Inventory.itemsData);
        AssertRefused(PostScoutFinishExchange, new { });
        AssertRefused(PostScoutHurryRetry, new { currencySubType = "NONE" });
        AssertRefused(PostScoutHurryRetry, new { currencySubType = "AD_WATCH" });
        AssertRefused(PostScoutStartExchange, new { GiveItem("pocket_watch").playerItemId });

        Now = trade.dueDateTime!.Value.AddSeconds(-0.5);
        var others = new List<string> { trade.newItemConfigId };
        for (var time = 0; time < 2; time++)
            others.Add(
                SendRequest<ResponseScoutItemExchange>(PostScoutHurryRetry, new { currencySubType = "NONE" }).playerItemExchangeRequest!.newItemConfigId);
        Assert.True(Player.Wallet.hc < 100);
        // the exchanged items must become more valuable each time, but never more than the item given
        var prices = others.ConvertAll(kind => settings.Get<DatabaseItemsScriptable>().GetItemById(kind)!.Data.price);
        Assert.True(prices[0] < prices[1] && prices[1] < prices[2] && prices[2] <= given.price);
        var count = Player.Inventory.itemsData.Count;
        for (var time = 0; time < 2; time++)
            SendRequest<GameResponseBase>(PostScoutFinishExchange);
        Assert.Equal((count + 1, others[2]), (Player.Inventory.itemsData.Count, Player.Inventory.itemsData[^1].itemConfigId));
        // the item must not be appraisable, because an appraisal could make it more valuable than the one given
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, Player.Inventory.itemsData[^1].appraisalStatus);
    }

    [Fact]
    public void Scout_exchange_never_exceeds_the_announced_maximum_item_price()
    {
        Player.Status.level = 6;
        foreach (var kind in settings.Get<DatabaseItemsScriptable>().items.Where(static kind => kind.Data is { itemType: ItemType.NORMAL, isRelicItem: false }))
        {
            var given = GiveItem(kind.Data.id);
            var trade = SendRequest<ResponseScoutItemExchange>(PostScoutStartExchange, new { given.playerItemId }).playerItemExchangeRequest!;
            var worth = settings.Get<DatabaseItemsScriptable>().GetItemById(trade.newItemConfigId)!.Data.price;
            Assert.InRange(worth, 1,
                ItemExchangeSelector.GetHighestReceivableItemPrice(settings.Get<DatabaseItemsScriptable>(), given.itemConfigId, given.price));
            ScoutRecord.playerExchangeRequest = new();
        }
    }

    [Fact]
    public void Waiting_time_of_a_scout_exchange_can_be_skipped_for_gems()
    {
        Player.Status.level = 6;
        Player.Wallet.hc = 100;
        SendRequest<ResponseScoutItemExchange>(PostScoutStartExchange, new { GiveItem("pocket_watch").playerItemId });
        SendRequest<ResponseScoutItemExchange>(PostScoutHurryRetry, new { currencySubType = "HC" });
        var remainingGems = Player.Wallet.hc;
        Assert.InRange(remainingGems, 80, 99);
        SendRequest<ResponseScoutItemExchange>(PostScoutHurryRetry, new { currencySubType = "HC" });
        Assert.Equal(remainingGems, Player.Wallet.hc);
        SendRequest<GameResponseBase>(PostScoutFinishExchange);
        Assert.Null(ScoutRecord.playerExchangeRequest!.dueDateTime);
    }
}
