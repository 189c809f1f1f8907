namespace Vantor.Server;

/// <summary>Handles requests under "collector/": scouts, who search for missing items, and swaps of an item for another one.</summary>
public sealed class ScoutEndpoints : FeatureEndpoints
{
    /// <summary>The probability that a swap brings an item that a collection lacks, if there is one of about the same price.</summary>
    const double Luck = 1 / 3.0;

    readonly Settings settings;

    public ScoutEndpoints(Settings settings)
    {
        this.settings = settings;
        Post<BuyScoutRequest>(EndpointType.PostPurchaseScout, Send);
        Post<StartExchangeRequest>(EndpointType.PostScoutStartExchange, Start);
        Post<HurryExchangeRequest>(EndpointType.PostScoutHurryRetry, HurryOrRetry);
        Post(EndpointType.PostScoutFinishExchange, Finish);
    }

    SettingsScoutData Rules => settings.Get<SettingsScoutScriptable>().Data;

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    // --- searches

    ResponseBuyScoutCollector Send(Player player, BuyScoutRequest request, DateTime now)
    {
        var own = player.Get<RuntimeScoutData>();
        if (!own.dropRateBuff.IsActive(now) || !own.dropRateBuff.AppliesTo(request.scoutType, request.scoutSubType))
        {
            var kind = Rules.itemSearchConfig.GetScoutData(request.scoutType);
            ApiException.ThrowUnless(kind is { enabled: true } && player.Status.level >= kind.unlockLevel, "The player has no such scout");
            var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.FindScoutPin(request.scoutType, request.scoutSubType)
                ?? throw ApiException.NotFound("Nobody knows where to search");
            var (all, progress) = (player.ReadMainRecords(now), new AuctionProgress(player, settings));
            ApiException.ThrowUnless(pin.auctionsData.Exists(offer => offer.auction?.IsPlayable(all, progress, now) == true), "The player can't go there yet");
            ApiException.ThrowUnless(player.FindMissingItems(request.scoutType, request.scoutSubType, pin, settings).Count > 0,
                "There is nothing left to find");
            var offer = Rules.itemSearchConfig.GetOffer(request.scoutType, GetPriceId(request));
            player.Pay([offer.cost]);
            own.dropRateBuff = new()
            {
                scoutType = request.scoutType,
                scoutConfigId = request.scoutSubType,
                multiplier = offer.dropRateMultiplier,
                endDateTime = now.AddMinutes(kind!.durationMinutes),
            };
            player.Report(new ScoutSentEvent(request.scoutType, request.scoutSubType));
        }
        return new() { playerDropRateBuff = own.dropRateBuff };
    }

    string GetPriceId(BuyScoutRequest request) =>
        request.scoutType == ScoutType.COLLECTION
            ? $"{settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(request.scoutSubType)!.rarity}"
            : request.scoutSubType;

    // --- swaps

    static ResponseScoutItemExchange Tell(RuntimeData.TradeItemData trade) => new()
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

    ResponseScoutItemExchange Start(Player player, StartExchangeRequest request, DateTime now)
    {
        var own = player.Get<RuntimeScoutData>();
        ApiException.ThrowUnless(own.playerExchangeRequest?.dueDateTime is null, "One swap at a time");
        ApiException.ThrowUnless(player.Status.level >= Rules.tradeItemConfig.unlockLevel, "The player can't swap yet");
        var item = player.RemoveItem(request.playerItemId);
        Items.AdjustItemReference(item);
        ApiException.ThrowUnless(item.state == ItemState.NORMAL, "Nobody wants a damaged find");
        own.playerExchangeRequest = new()
        {
            itemConfigId = item.itemConfigId,
            givenPrice = item.price,
            newItemConfigId = Pick(player, ItemExchangeSelector.GetMatchingItems(Items, item.itemConfigId, item.price)),
            dueDateTime = now + Rules.tradeItemConfig.GetTradeDuration(item.itemConfig!.Data.rarity),
        };
        return Tell(own.playerExchangeRequest);
    }

    string Pick(Player player, ItemData[] fitting)
    {
        var missing = Array.FindAll(fitting, kind => IsMissing(player, kind));
        return player.Random.Pick(missing.Length > 0 && player.Random.NextDouble() < Luck ? missing : fitting).id;
    }

    static bool IsMissing(Player player, ItemData kind) => !player.Inventory.ContainsNormalStateItem(kind.id)
        && Array.Exists(kind.collectionsData, collection => player.Get<CollectionsRecord>().Find(collection.collectionId) is { } begun
            && begun.timesCompleted < collection.GetMaxCompletionAmount() && !begun.SlotItemHasPlaced(collection.GetSlotByItem(kind.id)!.slotNumber));

    ResponseScoutItemExchange HurryOrRetry(Player player, HurryExchangeRequest request, DateTime now)
    {
        var trade = player.Get<RuntimeScoutData>().playerExchangeRequest;
        ApiException.ThrowUnless(trade?.dueDateTime is not null, "No swap is under way");
        var isDone = trade!.dueDateTime <= now + WorkingBuildingExtensions.ClockTolerance;
        if (request.currencySubType == CurrencyType.NONE)
        {
            ApiException.ThrowUnless(isDone, "The parcel isn't here yet");
            var rarity = Items.GetItemById(trade.newItemConfigId)?.Data.rarity ?? Rarity.COMMON;
            var better = ItemExchangeSelector.FindBetterItems(Items, trade.itemConfigId, trade.givenPrice, trade.newItemConfigId);
            ApiException.ThrowUnless(better.Length > 0, "Nothing better comes for this find");
            player.Pay([Currencies.CreateCost(CurrencyType.HC, Rules.tradeItemConfig.GetHurryUpCost(rarity) * (trade.retriesAmount + 1))]);
            trade.retriesAmount++;
            trade.newItemConfigId = Pick(player, better);
        }
        else if (!isDone)
        {
            trade.dueDateTime = player.PayToShorten(trade.dueDateTime!.Value,
                request.currencySubType == CurrencyType.AD_WATCH, AdLocations.HurryScout, GetTimeOffByAd(trade), settings, now);
        }
        return Tell(trade);
    }

    TimeSpan GetTimeOffByAd(RuntimeData.TradeItemData trade)
    {
        var rarity = Items.GetItemById(trade.itemConfigId)?.Data.rarity ?? Rarity.COMMON;
        return Rules.tradeItemConfig.GetTradeDuration(rarity) * Rules.tradeItemConfig.GetTradeAdInfo(rarity).Share;
    }

    /// <summary>Gives the player the swapped item. Repeated requests change nothing.</summary>
    GameResponseBase Finish(Player player, DateTime now)
    {
        var own = player.Get<RuntimeScoutData>();
        if (own.playerExchangeRequest is { dueDateTime: { } due } trade)
        {
            ApiException.ThrowUnless(due <= now + WorkingBuildingExtensions.ClockTolerance, "The parcel isn't here yet");
            ApiException.ThrowUnless(player.Inventory.HasSpace(), "The storage is full");
            var item = Server.ItemFactory
                .Initialize(new() { itemConfigId = trade.newItemConfigId, appraisalStatus = ItemValueCalculator.TradedItemStatus }, settings, now);
            player.AddNewItem(item, now);
            own.playerExchangeRequest = new();
            player.Report(new ItemSwappedEvent(trade.itemConfigId, item));
        }
        return new();
    }
}
