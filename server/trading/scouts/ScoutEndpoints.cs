namespace Vantor.Server;

/// <summary>Handles requests under "collector/". Players can send scouts to search for missing items, and swap an item for another one.</summary>
public sealed class ScoutEndpoints : FeatureEndpoints
{
    /// <summary>If a swap can give the player an item that is missing in a collection, it does so with at least this probability.</summary>
    const double MissingItemProbability = 1 / 3.0;

    readonly Settings settings;

    public ScoutEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<HireScoutRequest>(EndpointType.PostPurchaseScout, SendScout);
        MapPost<StartItemExchangeRequest>(EndpointType.PostScoutStartExchange, StartSwap);
        MapPost<HurryUpItemExchangeRequest>(EndpointType.PostScoutHurryRetry, HurryOrRetrySwap);
        MapPost(EndpointType.PostScoutFinishExchange, FinishSwap);
    }

    SettingsScoutData Rules => settings.Get<SettingsScoutScriptable>().Data;

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    // --- searches

    ResponseBuyScoutCollector SendScout(Player player, HireScoutRequest request, DateTime now)
    {
        var scoutData = player.Get<RuntimeScoutData>();
        if (!scoutData.dropRateBuff.IsActive(now) || !scoutData.dropRateBuff.AppliesTo(request.scoutType, request.scoutSubType))
        {
            var scoutSettings = Rules.itemSearchConfig.GetScoutData(request.scoutType);
            ApiException.ThrowUnless(scoutSettings is { enabled: true } && player.Status.level >= scoutSettings.unlockLevel, "The player has no such scout");
            var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.FindScoutSearchPin(request.scoutType, request.scoutSubType)
                ?? throw ApiException.NotFound("Nobody knows where to search");
            var playerData = player.ReadMainRecords(now);
            var progress = new PlayerProgress(player, settings);
            ApiException.ThrowUnless(pin.auctionsData.Exists(offer => offer.auction?.IsPlayable(playerData, progress, now) == true),
                "The player can't go there yet");
            ApiException.ThrowUnless(player.GetItemIdsScoutCanFind(request.scoutType, request.scoutSubType, pin, settings).Count > 0,
                "There is nothing left to find");
            var offer = Rules.itemSearchConfig.GetScoutCost(request.scoutType, GetPriceId(request));
            player.PayCosts([offer.cost]);
            scoutData.dropRateBuff = new()
            {
                scoutType = request.scoutType,
                scoutConfigId = request.scoutSubType,
                multiplier = offer.dropRateMultiplier,
                endDateTime = now.AddMinutes(scoutSettings!.durationMinutes),
            };
            player.ReportEvent(new ScoutSentEvent(request.scoutType, request.scoutSubType));
        }

        return new() { playerDropRateBuff = scoutData.dropRateBuff };
    }

    string GetPriceId(HireScoutRequest request) =>
        request.scoutType == ScoutType.COLLECTION
            ? $"{settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(request.scoutSubType)!.rarity}"
            : request.scoutSubType;

    // --- swaps

    static ResponseScoutItemExchange CreateResponse(RuntimeData.TradeItemData trade) => new()
    {
        playerItemExchangeRequest = new()
        {
            itemConfigId = trade.itemConfigId,
            newItemConfigId = trade.newItemConfigId,
            givenPrice = trade.givenPrice,
            dueDateTime = trade.dueDateTime,
            retriesAmount = trade.retriesAmount,
        },
    };

    ResponseScoutItemExchange StartSwap(Player player, StartItemExchangeRequest request, DateTime now)
    {
        var scoutData = player.Get<RuntimeScoutData>();
        ApiException.ThrowUnless(scoutData.playerExchangeRequest?.dueDateTime is null, "One swap at a time");
        ApiException.ThrowUnless(player.Status.level >= Rules.tradeItemConfig.unlockLevel, "The player can't swap yet");
        var item = player.RemoveItem(request.playerItemId);
        Items.AdjustItemReference(item);
        ApiException.ThrowUnless(item.state == ItemState.NORMAL, "Nobody wants a damaged find");
        scoutData.playerExchangeRequest = new()
        {
            itemConfigId = item.itemConfigId,
            givenPrice = item.price,
            newItemConfigId = PickItem(player, ItemExchangeSelector.GetItemsOfSimilarPrice(Items, item.itemConfigId, item.price)),
            dueDateTime = now + Rules.tradeItemConfig.GetTradeDuration(item.itemConfig!.Data.rarity),
        };
        return CreateResponse(scoutData.playerExchangeRequest);
    }

    string PickItem(Player player, ItemData[] possibleItems)
    {
        var missingItems = Array.FindAll(possibleItems, item => IsMissingInCollection(player, item));
        return player.Random.Pick(missingItems.Length > 0 && player.Random.NextDouble() < MissingItemProbability ? missingItems : possibleItems).id;
    }

    static bool IsMissingInCollection(Player player, ItemData item) => !player.Inventory.ContainsNormalStateItem(item.id)
        && Array.Exists(item.collectionsData, collection => player.Get<CollectionsRecord>().FindCollection(collection.collectionId) is { } startedCollection
            && startedCollection.timesCompleted < collection.GetMaxCompletionAmount()
            && !startedCollection.SlotItemHasPlaced(collection.GetSlotByItem(item.id)!.slotNumber));

    ResponseScoutItemExchange HurryOrRetrySwap(Player player, HurryUpItemExchangeRequest request, DateTime now)
    {
        var trade = player.Get<RuntimeScoutData>().playerExchangeRequest;
        ApiException.ThrowUnless(trade?.dueDateTime is not null, "No swap is under way");
        var isDone = trade!.dueDateTime <= now + UsableBuildingExtensions.ClientClockTolerance;
        if (request.currencySubType == CurrencyType.NONE)
        {
            ApiException.ThrowUnless(isDone, "The parcel isn't here yet");
            var rarity = Items.GetItemById(trade.newItemConfigId)?.Data.rarity ?? Rarity.COMMON;
            var betterItems = ItemExchangeSelector.FindItemsPricedAboveCurrentOffer(Items, trade.itemConfigId, trade.givenPrice, trade.newItemConfigId);
            ApiException.ThrowUnless(betterItems.Length > 0, "Nothing better comes for this find");
            player.PayCosts([Currencies.CreateCost(CurrencyType.HC, Rules.tradeItemConfig.GetHurryUpCost(rarity) * (trade.retriesAmount + 1))]);
            trade.retriesAmount++;
            trade.newItemConfigId = PickItem(player, betterItems);
        }
        else if (!isDone)
        {
            trade.dueDateTime = player.PayAndGetNewWaitEnd(trade.dueDateTime!.Value,
                request.currencySubType == CurrencyType.AD_WATCH, AdLocationIds.HurryScout, GetReductionByAd(trade), settings, now);
        }

        return CreateResponse(trade);
    }

    TimeSpan GetReductionByAd(RuntimeData.TradeItemData trade)
    {
        var rarity = Items.GetItemById(trade.itemConfigId)?.Data.rarity ?? Rarity.COMMON;
        return Rules.tradeItemConfig.GetTradeDuration(rarity) * Rules.tradeItemConfig.GetTradeAdInfo(rarity).Share;
    }

    /// <summary>Gives the player the item from a finished swap. Repeated requests change nothing.</summary>
    GameResponseBase FinishSwap(Player player, DateTime now)
    {
        var scoutData = player.Get<RuntimeScoutData>();
        if (scoutData.playerExchangeRequest is { dueDateTime: { } dueTime } trade)
        {
            ApiException.ThrowUnless(dueTime <= now + UsableBuildingExtensions.ClientClockTolerance, "The parcel isn't here yet");
            ApiException.ThrowUnless(player.Inventory.HasSpace(), "The storage is full");
            var item = Server.ItemFactory
                .InitializeNewItem(new() { itemConfigId = trade.newItemConfigId, appraisalStatus = ItemValueCalculator.AppraisalStatusAfterTrade },
                    settings, now);
            player.AddNewItem(item, now);
            scoutData.playerExchangeRequest = new();
            player.ReportEvent(new ItemSwappedEvent(trade.itemConfigId, item));
        }

        return new();
    }
}
