namespace Vantor.Server;

/// <summary>Handles requests under "collector/": scouts, who search for missing items, and swaps of an item for another one.</summary>
public sealed class ScoutFamily : Family
{
    /// <summary>The probability that a swap brings an item that a collection lacks, if there is one of about the same price.</summary>
    const double Luck = 1 / 3.0;

    readonly Settings settings;

    public ScoutFamily(Settings settings)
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
        if (!own.dropRateBuff.IsActive(now) || !own.dropRateBuff.IsFor(request.scoutType, request.scoutSubType))
        {
            var kind = Rules.itemSearchConfig.GetScoutData(request.scoutType);
            Refusal.Unless(kind is { enabled: true } && player.Status.level >= kind.unlockLevel, "The player has no such scout");
            var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.FindSearchedPin(request.scoutType, request.scoutSubType) ?? throw Refusal.NotFound("Nobody knows where to search");
            var (all, progress) = (player.ReadAll(now), new AuctionProgress(player, settings));
            Refusal.Unless(pin.auctionsData.Exists(offer => offer.auction?.IsPlayable(all, progress, now) == true), "The player can't go there yet");
            Refusal.Unless(player.FindMissing(request.scoutType, request.scoutSubType, pin, settings).Count > 0, "There is nothing left to find");
            var offer = Rules.itemSearchConfig.GetOffer(request.scoutType, GetPriceId(request));
            player.Pay([offer.cost]);
            own.dropRateBuff = new() { scoutType = request.scoutType, scoutConfigId = request.scoutSubType, multiplier = offer.dropRateMultiplier, endDateTime = now.AddMinutes(kind!.durationMinutes) };
            player.Report(new ScoutSent(request.scoutType, request.scoutSubType));
        }
        return new() { playerDropRateBuff = own.dropRateBuff };
    }

    string GetPriceId(BuyScoutRequest request) =>
        request.scoutType == ScoutType.COLLECTION ? $"{settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(request.scoutSubType)!.rarity}" : request.scoutSubType;

    // --- swaps

    static ResponseScoutItemExchange Tell(RuntimeData.TradeItemData trade) => new()
    {
        playerItemExchangeRequest = new() { itemConfigId = trade.itemConfigId, newItemConfigId = trade.newItemConfigId, givenPrice = trade.givenPrice, dueDateTime = trade.dueDateTime, retriesAmount = trade.retriesAmount },
    };

    ResponseScoutItemExchange Start(Player player, StartExchangeRequest request, DateTime now)
    {
        var own = player.Get<RuntimeScoutData>();
        Refusal.Unless(own.playerExchangeRequest?.dueDateTime is null, "One swap at a time");
        Refusal.Unless(player.Status.level >= Rules.tradeItemConfig.unlockLevel, "The player can't swap yet");
        var item = player.HandOver(request.playerItemId);
        Items.AdjustItemReference(item);
        Refusal.Unless(item.state == ItemState.NORMAL, "Nobody wants a damaged find");
        own.playerExchangeRequest = new()
        {
            itemConfigId = item.itemConfigId,
            givenPrice = item.price,
            newItemConfigId = Pick(player, Swaps.GetFitting(Items, item.itemConfigId, item.price)),
            dueDateTime = now + Rules.tradeItemConfig.GetTradeDuration(item.itemConfig!.Data.rarity),
        };
        return Tell(own.playerExchangeRequest);
    }

    string Pick(Player player, ItemData[] fitting)
    {
        var missing = Array.FindAll(fitting, kind => IsMissing(player, kind));
        return player.Chance.Pick(missing.Length > 0 && player.Chance.NextDouble() < Luck ? missing : fitting).id;
    }

    static bool IsMissing(Player player, ItemData kind) => !player.Inventory.ContainsNormalStateItem(kind.id)
        && Array.Exists(kind.collectionsData, collection => player.Get<PlayerCollections>().Find(collection.collectionId) is { } begun
            && begun.timesCompleted < collection.GetMaxCompletionAmount() && !begun.SlotItemHasPlaced(collection.GetSlotByItem(kind.id)!.slotNumber));

    ResponseScoutItemExchange HurryOrRetry(Player player, HurryExchangeRequest request, DateTime now)
    {
        var trade = player.Get<RuntimeScoutData>().playerExchangeRequest;
        Refusal.Unless(trade?.dueDateTime is not null, "No swap is under way");
        var isDone = trade!.dueDateTime <= now + BuildingsAtWork.Patience;
        if (request.currencySubType == CurrencyType.NONE)
        {
            Refusal.Unless(isDone, "The parcel isn't here yet");
            var rarity = Items.GetItemById(trade.newItemConfigId)?.Data.rarity ?? Rarity.COMMON;
            var better = Swaps.FindBetter(Items, trade.itemConfigId, trade.givenPrice, trade.newItemConfigId);
            Refusal.Unless(better.Length > 0, "Nothing better comes for this find");
            player.Pay([Currencies.CreateCost(CurrencyType.HC, Rules.tradeItemConfig.GetHurryUpCost(rarity) * (trade.retriesAmount + 1))]);
            trade.retriesAmount++;
            trade.newItemConfigId = Pick(player, better);
        }
        else if (!isDone)
        {
            trade.dueDateTime = player.Shorten(trade.dueDateTime!.Value, request.currencySubType == CurrencyType.AD_WATCH, AdLocations.HurryScout, GetTimeOffByAd(trade), settings, now);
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
            Refusal.Unless(due <= now + BuildingsAtWork.Patience, "The parcel isn't here yet");
            Refusal.Unless(player.Inventory.HasSpace(), "The storage is full");
            var item = Server.Items.Complete(new() { itemConfigId = trade.newItemConfigId, appraisalStatus = ItemValue.Known }, settings, now);
            player.Receive(item, now);
            own.playerExchangeRequest = new();
            player.Report(new FindSwapped(trade.itemConfigId, item));
        }
        return new();
    }
}
