namespace Vantor.Server;

/// <summary>Handles requests under "collector/". Players can send scouts to search for missing items, and exchange an item for another one.</summary>
public sealed class ScoutEndpoints : FeatureEndpoints
{
    /// <summary>If an exchange can give the player an item that is missing in a collection, it does so with at least this probability.</summary>
    const double MissingItemProbability = 1 / 3.0;

    readonly Settings settings;

    public ScoutEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<HireScoutRequest>(EndpointType.PostPurchaseScout, SendScout);
        MapPost<StartItemExchangeRequest>(EndpointType.PostScoutStartExchange, StartExchange);
        MapPost<HurryUpItemExchangeRequest>(EndpointType.PostScoutHurryRetry, HurryOrRetryExchange);
        MapPost(EndpointType.PostScoutFinishExchange, FinishExchange);
    }

    SettingsScoutData Rules => settings.Get<SettingsScoutScriptable>().Data;

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    // --- searches

    /// <summary>Sends a scout to search for items, for a price. Does nothing if this scout is already searching.</summary>
    ResponseBuyScoutCollector SendScout(Player player, HireScoutRequest request, DateTime now)
    {
        var scoutData = player.Get<RuntimeScoutData>();
        var lastSearch = scoutData.dropRateBuff;
        var isAlreadySearching = lastSearch.IsActive(now) && lastSearch.AppliesTo(request.scoutType, request.scoutSubType);
        if (isAlreadySearching)
            return new() { playerDropRateBuff = lastSearch };

        var scoutSettings = GetUnlockedScout(player, request.scoutType);
        ThrowUnlessSearchIsPossible(player, request, now);

        var offer = Rules.itemSearchConfig.GetScoutCost(request.scoutType, GetPriceId(request));
        player.PayCosts([offer.cost]);
        scoutData.dropRateBuff = new()
        {
            scoutType = request.scoutType,
            scoutConfigId = request.scoutSubType,
            multiplier = offer.dropRateMultiplier,
            endDateTime = now.AddMinutes(scoutSettings.durationMinutes),
        };
        player.ReportEvent(new ScoutSentEvent(request.scoutType, request.scoutSubType));
        return new() { playerDropRateBuff = scoutData.dropRateBuff };
    }

    /// <summary>Returns the settings of a scout. Refuses the request if the player can't send this scout yet.</summary>
    ScoutData GetUnlockedScout(Player player, ScoutType scoutType)
    {
        var scoutSettings = Rules.itemSearchConfig.GetScoutData(scoutType);
        ApiException.ThrowUnless(scoutSettings is { enabled: true } && player.Status.level >= scoutSettings.unlockLevel, "The player has no such scout");
        return scoutSettings;
    }

    /// <summary>Refuses the request unless the player can enter an auction where the scout can find something.</summary>
    void ThrowUnlessSearchIsPossible(Player player, HireScoutRequest request, DateTime now)
    {
        var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.FindScoutSearchPin(request.scoutType, request.scoutSubType)
            ?? throw ApiException.NotFound("Nobody knows where to search");

        var playerData = player.ReadMainRecords(now);
        var progress = new PlayerProgress(player, settings);
        var canEnterAuction = pin.auctionsData.Exists(offer => offer.auction?.IsPlayable(playerData, progress, now) == true);
        ApiException.ThrowUnless(canEnterAuction, "The player can't go there yet");

        var itemIds = player.GetItemIdsScoutCanFind(request.scoutType, request.scoutSubType, pin, settings);
        ApiException.ThrowUnless(itemIds.Count > 0, "There is nothing left to find");
    }

    /// <summary>Returns the id of the scout's price in the settings: the rarity of the collection, or the name of the category.</summary>
    string GetPriceId(HireScoutRequest request)
    {
        if (request.scoutType != ScoutType.COLLECTION)
            return request.scoutSubType;

        var collection = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(request.scoutSubType)!;
        return $"{collection.rarity}";
    }

    // --- exchanges

    static ResponseScoutItemExchange CreateResponse(RuntimeData.TradeItemData exchange) => new()
    {
        playerItemExchangeRequest = new()
        {
            itemConfigId = exchange.itemConfigId,
            newItemConfigId = exchange.newItemConfigId,
            givenPrice = exchange.givenPrice,
            dueDateTime = exchange.dueDateTime,
            retriesAmount = exchange.retriesAmount,
        },
    };

    /// <summary>Takes an item from the player, and chooses the one that the player will get for it after some time.</summary>
    ResponseScoutItemExchange StartExchange(Player player, StartItemExchangeRequest request, DateTime now)
    {
        var scoutData = player.Get<RuntimeScoutData>();
        var isSwapInProgress = scoutData.playerExchangeRequest?.dueDateTime is not null;
        ApiException.ThrowUnless(!isSwapInProgress, "One swap at a time");
        ApiException.ThrowUnless(player.Status.level >= Rules.tradeItemConfig.unlockLevel, "The player can't swap yet");

        var item = player.RemoveItem(request.playerItemId);
        Items.AdjustItemReference(item);
        ApiException.ThrowUnless(item.state == ItemState.NORMAL, "Nobody wants a damaged find");

        var possibleItems = ItemExchangeSelector.GetItemsOfSimilarPrice(Items, item.itemConfigId, item.price);
        scoutData.playerExchangeRequest = new()
        {
            itemConfigId = item.itemConfigId,
            givenPrice = item.price,
            newItemConfigId = PickItem(player, possibleItems),
            dueDateTime = now + Rules.tradeItemConfig.GetTradeDuration(item.itemConfig!.Data.rarity),
        };
        return CreateResponse(scoutData.playerExchangeRequest);
    }

    /// <summary>Returns the id of a random item type. Items that are missing in one of the player's collections are more likely.</summary>
    static string PickItem(Player player, ItemData[] possibleItems)
    {
        var missingItems = Array.FindAll(possibleItems, item => IsMissingInCollection(player, item));
        var picksMissingItem = missingItems.Length > 0 && player.Random.NextDouble() < MissingItemProbability;
        return player.Random.Pick(picksMissingItem ? missingItems : possibleItems).id;
    }

    static bool IsMissingInCollection(Player player, ItemData item) =>
        !player.Inventory.ContainsNormalStateItem(item.id) && Array.Exists(item.collectionsData, collection => NeedsItem(player, collection, item));

    /// <summary>Returns whether the player has started the collection, and it still has an empty slot for the item.</summary>
    static bool NeedsItem(Player player, CollectionData collection, ItemData item)
    {
        var startedCollection = player.Get<CollectionsRecord>().FindCollection(collection.collectionId);
        if (startedCollection is null || startedCollection.timesCompleted >= collection.GetMaxCompletionAmount())
            return false;

        var slot = collection.GetSlotByItem(item.id)!;
        return !startedCollection.SlotItemHasPlaced(slot.slotNumber);
    }

    /// <summary>Shortens the wait for an exchanged item or, if the wait is over, replaces this item with a better one. The player pays for both.</summary>
    ResponseScoutItemExchange HurryOrRetryExchange(Player player, HurryUpItemExchangeRequest request, DateTime now)
    {
        var exchange = player.Get<RuntimeScoutData>().playerExchangeRequest;
        ApiException.ThrowUnless(exchange?.dueDateTime is not null, "No swap is under way");

        // a request for a better item names no currency
        var isFinished = exchange.dueDateTime <= now + UsableBuildingExtensions.ClientClockTolerance;
        var wantsBetterItem = request.currencySubType == CurrencyType.NONE;
        if (wantsBetterItem)
        {
            ApiException.ThrowUnless(isFinished, "The parcel isn't here yet");
            BuyBetterItem(player, exchange);
        }
        else if (!isFinished)
        {
            var isPaidWithAd = request.currencySubType == CurrencyType.AD_WATCH;
            exchange.dueDateTime = player.PayAndGetNewWaitEnd(
                exchange.dueDateTime.Value, isPaidWithAd, AdLocationIds.HurryScout, GetReductionByAd(exchange), settings, now);
        }

        return CreateResponse(exchange);
    }

    /// <summary>Replaces the item that the player will get with a more expensive one. The price rises with each replacement.</summary>
    void BuyBetterItem(Player player, RuntimeData.TradeItemData exchange)
    {
        var betterItems = ItemExchangeSelector.FindItemsPricedAboveCurrentOffer(Items, exchange.itemConfigId, exchange.givenPrice, exchange.newItemConfigId);
        ApiException.ThrowUnless(betterItems.Length > 0, "Nothing better comes for this find");

        var firstPrice = Rules.tradeItemConfig.GetHurryUpCost(GetRarity(exchange.newItemConfigId));
        var price = firstPrice * (exchange.retriesAmount + 1);
        player.PayCosts([Currencies.CreateCost(CurrencyType.HC, price)]);
        exchange.retriesAmount++;
        exchange.newItemConfigId = PickItem(player, betterItems);
    }

    /// <summary>Returns by how much a watched ad shortens the wait.</summary>
    TimeSpan GetReductionByAd(RuntimeData.TradeItemData exchange)
    {
        var rarity = GetRarity(exchange.itemConfigId);
        return Rules.tradeItemConfig.GetTradeDuration(rarity) * Rules.tradeItemConfig.GetTradeAdInfo(rarity).Share;
    }

    /// <summary>Returns the rarity of an item type; COMMON if the settings no longer contain it.</summary>
    Rarity GetRarity(string itemConfigId) => Items.GetItemById(itemConfigId)?.Data.rarity ?? Rarity.COMMON;

    /// <summary>Gives the player the item from a finished exchange. Repeated requests change nothing.</summary>
    GameResponseBase FinishExchange(Player player, DateTime now)
    {
        var scoutData = player.Get<RuntimeScoutData>();
        var exchange = scoutData.playerExchangeRequest;
        if (exchange?.dueDateTime is null)
            return new();

        var isFinished = exchange.dueDateTime <= now + UsableBuildingExtensions.ClientClockTolerance;
        ApiException.ThrowUnless(isFinished, "The parcel isn't here yet");
        ApiException.ThrowUnless(player.Inventory.HasSpace(), "The storage is full");

        var newItem = new RuntimeItemData { itemConfigId = exchange.newItemConfigId, appraisalStatus = ItemValueCalculator.AppraisalStatusAfterTrade };
        ItemFactory.InitializeNewItem(newItem, settings, now);
        player.AddNewItem(newItem, now);
        scoutData.playerExchangeRequest = new();
        player.ReportEvent(new ItemExchangedEvent(exchange.itemConfigId, newItem));
        return new();
    }
}
