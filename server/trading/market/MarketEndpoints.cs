using Vantor.UI;

namespace Vantor.Server;

/// <summary>Handles requests under "market/": deals between players. An operation changes only the storage and wallet of the player who has sent the request.
/// The other player's money or item stays in the deal until that player collects it.</summary>
public sealed class MarketEndpoints : FeatureEndpoints
{
    readonly Settings settings;
    readonly BotMarketDealFactory botDeals;

    public MarketEndpoints(Settings settings)
    {
        this.settings = settings;
        botDeals = new BotMarketDealFactory(settings);
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetMarketNegotiations, EnterMarket);
        MapPost<ListNegotiationsRequest>(EndpointType.PostGlobalMarketTypeNegotiationList, ListOtherDeals);
        MapPost<AddNegotiationRequest>(EndpointType.PostAddMarketNegotiation, AddDeal);
        MapPost<RenewRemoveOrCollectDealRequest>(EndpointType.PostRenewMarketNegotiation, RenewDeal);
        MapPost<RenewRemoveOrCollectDealRequest>(EndpointType.PostRemoveMarketNegotiation, RemoveDeal);
        MapPost<RenewRemoveOrCollectDealRequest>(EndpointType.PostCollectMarketNegotiation, CollectDeal);
        MapPost<AcceptNegotiationRequest>(EndpointType.PostAcceptMarketNegotiation, AcceptDeal);
        MapPost<AddMarketOffersRequest>(EndpointType.PostGlobalMarketAddOffers, AddStaffOffers);
    }

    SettingsGlobalMarketData Rules => settings.Get<SettingsGlobalMarketScriptable>().Data;

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    // --- the player's own deals

    ResponseGetGlobalMarketNegotiations EnterMarket(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.GLOBALMARKET, request.playerBuildingId, settings);
        return new()
        {
            playerGlobalMarket = new()
            {
                playerBuildingId = building.playerBuildingId,
                userId = player.Id,
                slots = [.. Enumerable.Range(1, CountSlots(building)).Select(static number => new GlobalMarketSlotSave { slotNumber = number })],
            },
            playerNegotiations = [.. FindOwnDeals(player, now).Select(static own => own.deal)],
            itemsHistory = [.. player.DiscoveredItemCatalog.kinds.Keys.Where(kind => Items.GetItemById(kind)?.Data.IsTradable() == true)],
        };
    }

    static int CountSlots(BuildingSaveData building) =>
        building.GetBuildingData()!.settingsBuildingPath!.Data.GetMaxSlotCount(building.level, building.minorLevel, BenefitType.SLOTS);

    List<MarketDealRecord> FindOwnDeals(Player player, DateTime now)
    {
        var ids = player.SharedRecords.GetAll<MarketDealRecord>().Where(one => one.Value.deal.userId == player.Id).Select(static one => one.Key).ToArray();
        return [.. ids.Select(id => UpdateAcceptance(player, player.SharedRecords.Find<MarketDealRecord>(id)!, now))];
    }

    /// <summary>Decides at random whether a made-up player has accepted the deal, once for each full hour since the last call.</summary>
    MarketDealRecord UpdateAcceptance(Player player, MarketDealRecord record, DateTime now)
    {
        var until = record.deal.endDateTime < now ? record.deal.endDateTime.Value : now;
        for (; !record.deal.successful && record.seenUntil.AddHours(1) <= until; record.seenUntil = record.seenUntil.AddHours(1))
            if (botDeals.FindAcceptingBot(player, record.deal, record.seenUntil) is { } acceptingBot)
            {
                MarkAccepted(record.deal, acceptingBot.Username, acceptingBot.AvatarIndex);
                if (record.deal.negotiationType == TypeNegotiation.REQUISITION)
                    record.deal.itemData = Server.ItemFactory.InitializeNewItem(
                        new() { itemConfigId = record.deal.itemData!.itemConfigId, appraisalStatus = ItemValueCalculator.AppraisalStatusAfterTrade },
                        settings, now);
            }

        return record;
    }

    static void MarkAccepted(NegotiationSaveData deal, string username, int avatarIndex) =>
        (deal.successful, deal.username, deal.avatarIndex) = (true, username, avatarIndex);

    ResponsePostAddMarketNegotiation AddDeal(Player player, AddNegotiationRequest request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.GLOBALMARKET, request.playerBuildingId, settings);
        ApiException.ThrowUnless(request.slotNumber >= 1 && request.slotNumber <= CountSlots(building)
            && !FindOwnDeals(player, now).Exists(own => own.deal.slotNumber == request.slotNumber), "There is no room for this deal");
        var rules = Rules.GetConfig(request.negotiationType) ?? throw ApiException.NotFound("There is no such deal");
        var item = request.negotiationType == TypeNegotiation.OFFER
            ? player.RemoveItem(request.playerItemId)
            : CreateRequestedItem(player, request.itemConfigId, now);
        ApiException.ThrowUnless(item.state == ItemState.NORMAL, "Nobody wants a damaged find");
        var value = request.negotiationValue;
        var range = rules.GetPriceRange(item.price);
        ApiException.ThrowUnless(value is { currencyType: EnumType.CURRENCY, currencySubType: CurrencyType.SC }
            && value.price >= Math.Max(1, range.Min) && value.price <= Math.Max(1, range.Max), "Nobody would agree to this");
        var deal = new NegotiationSaveData(request.negotiationType, item, Currencies.CreateCost(CurrencyType.SC, value.price), rules.GetTax(value.price))
        {
            negotiationId = NewPlayerFactory.CreateRandomObjectId(),
            startDateTime = now,
            endDateTime = now.AddHours(rules.hourNegotiation),
            slotNumber = request.slotNumber,
            playerBuildingId = building.playerBuildingId,
            userId = player.Id,
            username = player.Profile.username,
            avatarIndex = player.Profile.avatarIndex,
        };
        if (deal.negotiationType == TypeNegotiation.REQUISITION)
            player.PayCosts([Currencies.CreateCost(CurrencyType.SC, deal.GetValueWithTax())]);
        var own = player.SharedRecords.GetOrCreate<MarketDealRecord>(deal.negotiationId);
        own.deal = deal;
        own.seenUntil = now;
        return new() { marketNegotiation = deal };
    }

    RuntimeItemData CreateRequestedItem(Player player, string itemConfigId, DateTime now)
    {
        ApiException.ThrowUnless(player.DiscoveredItemCatalog.kinds.ContainsKey(itemConfigId) && Items.GetItemById(itemConfigId)?.Data.IsTradable() == true,
            "The player doesn't know this find");
        return Server.ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId }, settings, now);
    }

    /// <summary>Returns the market deal whose id is in the request. The result is null if the deal doesn't exist or belongs to another player.</summary>
    MarketDealRecord? FindOwnDeals(Player player, RenewRemoveOrCollectDealRequest request, DateTime now) =>
        player.SharedRecords.Find<MarketDealRecord>(request.negotiationId) is { } own && own.deal.userId == player.Id
            ? UpdateAcceptance(player, own, now) : null;

    /// <summary>Renews an expired deal. Changes nothing if another player has accepted the deal meanwhile.</summary>
    ResponsePostRenewMarketNegotiation RenewDeal(Player player, RenewRemoveOrCollectDealRequest request, DateTime now)
    {
        if (FindOwnDeals(player, request, now) is { } own && own.deal.HasExpired(now + UsableBuildingExtensions.ClientClockTolerance))
            (own.deal.startDateTime, own.deal.endDateTime, own.seenUntil) = (now, now.AddHours(Rules.GetTimeDuration(own.deal.negotiationType)), now);
        return new();
    }

    ResponsePostRemoveMarketNegotiation RemoveDeal(Player player, RenewRemoveOrCollectDealRequest request, DateTime now)
    {
        var own = FindOwnDeals(player, request, now);
        ApiException.ThrowUnless(own is { deal.successful: false }, "Somebody has agreed already");
        var deal = own!.deal;
        if (deal.negotiationType == TypeNegotiation.OFFER)
            player.ReturnItemToStorage(deal.itemData!);
        else
            player.AddToWallet(CurrencyType.SC, deal.GetValueWithTax());
        player.SharedRecords.Delete<MarketDealRecord>(request.negotiationId);
        return new() { itemData = deal.negotiationType == TypeNegotiation.OFFER ? deal.itemData : null };
    }

    /// <summary>Gives the player the money or the item from a successful deal. Repeated requests change nothing.</summary>
    ResponsePostCollectNegotiation CollectDeal(Player player, RenewRemoveOrCollectDealRequest request, DateTime now)
    {
        if (FindOwnDeals(player, request, now) is { deal: { successful: true } deal })
        {
            if (deal.negotiationType == TypeNegotiation.OFFER)
                player.AddToWallet(CurrencyType.SC, deal.GetValueWithTax());
            else
            {
                ApiException.ThrowUnless(player.Inventory.HasSpace(), "The storage is full");
                player.AddNewItem(deal.itemData!, now);
            }

            player.SharedRecords.Delete<MarketDealRecord>(request.negotiationId);
            GiveExperience(player, deal, isOwn: true);
        }

        return new();
    }

    void GiveExperience(Player player, NegotiationSaveData deal, bool isOwn)
    {
        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, Rules.rewardXp);
        player.ReportEvent(new MarketDealMadeEvent(deal.negotiationType, deal.itemData!.itemConfigId, isOwn));
    }

    // --- deals of other players

    ResponseGetGlobalMarketTypeNegotiationsList ListOtherDeals(Player player, ListNegotiationsRequest request, DateTime now)
    {
        player.GetUsableBuilding(BuildingType.GLOBALMARKET, request.playerBuildingId, settings);
        return new()
        {
            negotiationsList = [.. FindOtherDeals(player, request.negotiationType, now)
                .Where(deal => Array.TrueForAll(request.filters, filter => MatchesFilter(deal.itemData!, filter))).Take(Rules.listSize)],
        };
    }

    /// <summary>Returns the open deals of other players. Those of real players come first.</summary>
    IEnumerable<NegotiationSaveData> FindOtherDeals(Player player, TypeNegotiation type, DateTime now) =>
        player.SharedRecords.GetAll<MarketDealRecord>()
            .Select(static one => one.Value.deal)
            .Where(deal => deal.userId != player.Id && deal.negotiationType == type && deal.IsActive(now))
            .OrderByDescending(static deal => deal.startDateTime)
            .Concat(botDeals.GetOpenDeals(player, type, now).Where(deal => player.SharedRecords.Find<AcceptedDealRecord>(deal.negotiationId!) is null));

    bool MatchesFilter(RuntimeItemData item, FilterData filter) => Items.GetItemById(item.itemConfigId)?.Data is { } itemData && filter.fieldType switch
    {
        ItemFilter.CATEGORY => itemData.category == filter.value,
        ItemFilter.RARITY => $"{itemData.rarity}" == filter.value,
        ItemFilter.STATE => $"{item.state}" == filter.value,
        _ => true,
    };

    ResponsePostAcceptNegotiation AcceptDeal(Player player, AcceptNegotiationRequest request, DateTime now)
    {
        player.GetUsableBuilding(BuildingType.GLOBALMARKET, request.playerBuildingId, settings);
        if (player.SharedRecords.Find<MarketDealRecord>(request.negotiationId) is { } record)
        {
            ApiException.ThrowUnless(record.deal.userId != player.Id, "Nobody trades with himself");
            if (!record.deal.IsActive(now - OfferGracePeriod.Duration))
                return new() { negotiationFailed = true };

            var exchangedItem = CarryOutDeal(player, record.deal, request.playerItemId, now);
            if (record.deal.negotiationType == TypeNegotiation.REQUISITION)
                record.deal.itemData = exchangedItem;
            MarkAccepted(record.deal, player.Profile.username, player.Profile.avatarIndex);
            return new() { itemData = exchangedItem };
        }

        if (FindBotDeal(player, request.negotiationId, now) is not { } deal)
            return new() { negotiationFailed = true };

        var item = CarryOutDeal(player, deal, request.playerItemId, now);
        DeleteOldMarks(player, now);
        player.SharedRecords.GetOrCreate<AcceptedDealRecord>(request.negotiationId).until = now + TimeSpan.FromDays(2);
        return new() { itemData = item };
    }

    /// <summary>Returns the made-up player's deal with this id; null if there is none, or if it ended more than a few minutes ago.
    /// Also searches the deals that were offered an hour ago or at a lower player level, because the client may still show them.</summary>
    NegotiationSaveData? FindBotDeal(Player player, string dealId, DateTime now) => player.SharedRecords.Find<AcceptedDealRecord>(dealId) is not null ? null
        : (from type in (TypeNegotiation[])[TypeNegotiation.OFFER, TypeNegotiation.REQUISITION]
           from time in (DateTime[])[now, now.AddHours(-1)]
           from deal in botDeals.GetOpenDeals(player, type, time, BotMarketDealFactory.GetPlayerLevelAtDealCreation(dealId, player))
           where deal.negotiationId == dealId && deal.IsActive(now - OfferGracePeriod.Duration)
           select deal).FirstOrDefault();

    /// <summary>Deletes the records that mark deals as accepted, once the deals are no longer shown.</summary>
    static void DeleteOldMarks(Player player, DateTime now)
    {
        foreach (var id in player.SharedRecords.GetAll<AcceptedDealRecord>()
            .Where(taken => taken.Value.until < now).Select(static taken => taken.Key).ToArray())
            player.SharedRecords.Delete<AcceptedDealRecord>(id);
    }

    /// <summary>Carries out another player's deal: the player either buys the offered item, or sells the requested one.</summary>
    /// <returns>The item that was bought or sold.</returns>
    RuntimeItemData CarryOutDeal(Player player, NegotiationSaveData deal, string playerItemId, DateTime now)
    {
        RuntimeItemData item;
        if (deal.negotiationType == TypeNegotiation.OFFER)
        {
            ApiException.ThrowUnless(player.Inventory.HasSpace(), "The storage is full");
            player.PayCosts([deal.negotiationValue!]);
            item = Server.ItemFactory.InitializeNewItem(deal.itemData!.Copy(), settings, now);
            player.AddNewItem(item, now);
        }
        else
        {
            item = player.RemoveItem(playerItemId);
            ApiException.ThrowUnless(item.itemConfigId == deal.itemData!.itemConfigId && item.state == deal.itemData.state
                && item.appraisalStatus == deal.itemData.appraisalStatus, "This isn't what was asked for");
            player.AddToWallet(CurrencyType.SC, deal.negotiationValue!.price);
        }

        GiveExperience(player, deal, isOwn: false);
        return item;
    }

    /// <summary>Adds offers from the staff to the market. The money that players pay for them isn't collected by anyone.</summary>
    object AddStaffOffers(Player player, AddMarketOffersRequest request, DateTime now)
    {
        foreach (var offer in request.newOffers)
        {
            ApiException.ThrowUnless(
                offer is { negotiationType: TypeNegotiation.OFFER, negotiationId.Length: > 0, negotiationValue.price: > 0, itemData: not null }
                    && Items.GetItemById(offer.itemData.itemConfigId) is not null,
                "This can't be offered");
            Items.UpdateValue(offer.itemData!);
            (offer.startDateTime, offer.endDateTime, offer.successful) = (now, now.AddHours(Rules.offerConfig.hourNegotiation), false);
            var record = player.SharedRecords.GetOrCreate<MarketDealRecord>(offer.negotiationId!);
            record.deal = offer;
            record.seenUntil = now;
        }

        return new { code = 200 };
    }
}
