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
        MapPost<ListDealsRequest>(EndpointType.PostGlobalMarketTypeNegotiationList, ListOtherDeals);
        MapPost<AddDealRequest>(EndpointType.PostAddMarketNegotiation, AddDeal);
        MapPost<RenewRemoveOrCollectDealRequest>(EndpointType.PostRenewMarketNegotiation, RenewDeal);
        MapPost<RenewRemoveOrCollectDealRequest>(EndpointType.PostRemoveMarketNegotiation, RemoveDeal);
        MapPost<RenewRemoveOrCollectDealRequest>(EndpointType.PostCollectMarketNegotiation, CollectDeal);
        MapPost<AcceptDealRequest>(EndpointType.PostAcceptMarketNegotiation, AcceptDeal);
        MapPost<AddMarketOffersRequest>(EndpointType.PostGlobalMarketAddOffers, AddStaffOffers);
    }

    SettingsGlobalMarketData Rules => settings.Get<SettingsGlobalMarketScriptable>().Data;

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    // --- the player's own deals

    /// <summary>Returns the player's slots and deals, and the item types that the player can ask for.</summary>
    ResponseGetGlobalMarketNegotiations EnterMarket(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.GLOBALMARKET, request.playerBuildingId, settings);
        var slotNumbers = Enumerable.Range(1, CountSlots(building));
        var ownDeals = UpdateAndGetOwnDeals(player, now);
        return new()
        {
            playerGlobalMarket = new()
            {
                playerBuildingId = building.playerBuildingId,
                userId = player.Id,
                slots = [.. slotNumbers.Select(static number => new GlobalMarketSlotSave { slotNumber = number })],
            },
            playerNegotiations = [.. ownDeals.Select(static record => record.deal)],
            itemsHistory = [.. player.DiscoveredItemCatalog.kinds.Keys.Where(IsTradable)],
        };
    }

    static int CountSlots(BuildingSaveData building)
    {
        var buildingSettings = building.GetBuildingData()!.settingsBuildingPath!.Data;
        return buildingSettings.GetMaxSlotCount(building.level, building.minorLevel, BenefitType.SLOTS);
    }

    bool IsTradable(string itemConfigId) => Items.GetItemById(itemConfigId)?.Data.IsTradable() == true;

    /// <summary>Returns all deals that the player has put on the market, after made-up players have had the chance to accept them.</summary>
    List<MarketDealRecord> UpdateAndGetOwnDeals(Player player, DateTime now)
    {
        var ownDealIds = player.SharedRecords.GetAll<MarketDealRecord>()
            .Where(entry => entry.Value.deal.userId == player.Id)
            .Select(static entry => entry.Key)
            .ToArray();

        var ownDeals = new List<MarketDealRecord>();
        foreach (var id in ownDealIds)
            ownDeals.Add(UpdateAndFindOwnDeal(player, id, now)!);
        return ownDeals;
    }

    /// <summary>Returns the player's deal with this id, after made-up players have had the chance to accept it. The result is null if the deal doesn't exist or
    /// belongs to another player.</summary>
    MarketDealRecord? UpdateAndFindOwnDeal(Player player, string dealId, DateTime now)
    {
        var record = player.SharedRecords.Find<MarketDealRecord>(dealId);
        if (record is null || record.deal.userId != player.Id)
            return null;

        // a deal that begins in the future was published while the system clock was ahead. It would last too long, and made-up players would ignore it at first
        if (!record.deal.successful && record.deal.startDateTime > now)
            RestartDeal(record, now);

        LetBotsAcceptDeal(player, record, now);
        return record;
    }

    /// <summary>Lets a deal begin now. It then stays on the market as long as a new one.</summary>
    void RestartDeal(MarketDealRecord record, DateTime now)
    {
        record.deal.startDateTime = now;
        record.deal.endDateTime = now.AddHours(Rules.GetTimeDuration(record.deal.negotiationType));

        // from now on, made-up players can accept the deal
        record.seenUntil = now;
    }

    /// <summary>Decides whether a made-up player has accepted the deal, once for each full hour since the last call.</summary>
    void LetBotsAcceptDeal(Player player, MarketDealRecord record, DateTime now)
    {
        var deal = record.deal;
        var end = deal.endDateTime < now ? deal.endDateTime.Value : now;
        while (!deal.successful && record.seenUntil.AddHours(1) <= end)
        {
            var acceptingBot = botDeals.FindAcceptingBot(player, deal, acceptanceHour: record.seenUntil);
            if (acceptingBot is not null)
            {
                MarkAccepted(deal, acceptingBot.Username, acceptingBot.AvatarIndex);

                // replaces the description of the requested item with an item that the player can collect
                if (deal.negotiationType == TypeNegotiation.REQUISITION)
                    deal.itemData = CreateTradedItem(deal.itemData!.itemConfigId, now);
            }

            record.seenUntil = record.seenUntil.AddHours(1);
        }
    }

    RuntimeItemData CreateTradedItem(string itemConfigId, DateTime now) =>
        ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId, appraisalStatus = ItemValueCalculator.AppraisalStatusAfterTrade }, settings, now);

    /// <summary>Marks a deal as successful, and stores who has accepted it.</summary>
    static void MarkAccepted(NegotiationSaveData deal, string username, int avatarIndex)
    {
        deal.successful = true;
        deal.username = username;
        deal.avatarIndex = avatarIndex;
    }

    /// <summary>Puts a new deal on the market. The player either gives the offered item to the market, or pays for the requested item in advance.</summary>
    ResponsePostAddMarketNegotiation AddDeal(Player player, AddDealRequest request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.GLOBALMARKET, request.playerBuildingId, settings);
        ThrowUnlessSlotIsFree(player, building, request.slotNumber, now);
        var dealRules = Rules.GetConfig(request.negotiationType) ?? throw ApiException.NotFound("There is no such deal");

        var isOffer = request.negotiationType == TypeNegotiation.OFFER;
        var item = isOffer ? player.RemoveItem(request.playerItemId) : CreateRequestedItem(player, request.itemConfigId, now);
        ApiException.ThrowUnless(item.state == ItemState.NORMAL, "Nobody wants a damaged find");
        ThrowUnlessPriceIsAllowed(request.negotiationValue, item, dealRules);

        var deal = CreateDeal(player, building, request, item, dealRules, now);
        if (!isOffer)
            player.PayCosts([Currencies.CreateCost(CurrencyType.SC, deal.GetValueWithTax())]);

        SaveDeal(player, deal, now);
        return new() { marketNegotiation = deal };
    }

    static NegotiationSaveData CreateDeal(Player player, BuildingSaveData building, AddDealRequest request, RuntimeItemData item,
        PercentageOfNegotiations dealRules, DateTime now)
    {
        var price = request.negotiationValue.price;
        return new(request.negotiationType, item, Currencies.CreateCost(CurrencyType.SC, price), dealRules.GetTax(price))
        {
            negotiationId = NewPlayerFactory.CreateRandomObjectId(),
            startDateTime = now,
            endDateTime = now.AddHours(dealRules.hourNegotiation),
            slotNumber = request.slotNumber,
            playerBuildingId = building.playerBuildingId,
            userId = player.Id,
            username = player.Profile.username,
            avatarIndex = player.Profile.avatarIndex,
        };
    }

    void ThrowUnlessSlotIsFree(Player player, BuildingSaveData building, int slotNumber, DateTime now)
    {
        var slotExists = slotNumber >= 1 && slotNumber <= CountSlots(building);
        var isSlotFree = slotExists && !UpdateAndGetOwnDeals(player, now).Exists(record => record.deal.slotNumber == slotNumber);
        ApiException.ThrowUnless(isSlotFree, "There is no room for this deal");
    }

    /// <summary>Creates an item that describes what the player asks for. The player can only ask for items that are in the player's catalog.</summary>
    RuntimeItemData CreateRequestedItem(Player player, string itemConfigId, DateTime now)
    {
        var canBeRequested = player.DiscoveredItemCatalog.kinds.ContainsKey(itemConfigId) && IsTradable(itemConfigId);
        ApiException.ThrowUnless(canBeRequested, "The player doesn't know this find");
        return ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId }, settings, now);
    }

    /// <summary>Refuses prices in another currency than coins, and prices that differ too much from the item's normal price.</summary>
    static void ThrowUnlessPriceIsAllowed(CostData dealPrice, RuntimeItemData item, PercentageOfNegotiations dealRules)
    {
        var isInCoins = dealPrice is { currencyType: EnumType.CURRENCY, currencySubType: CurrencyType.SC };

        // the calculated range of a very cheap item may end below 1
        var (lowest, highest) = dealRules.GetPriceRange(item.price);
        var (minPrice, maxPrice) = (Math.Max(1, lowest), Math.Max(1, highest));
        var isInRange = dealPrice.price >= minPrice && dealPrice.price <= maxPrice;
        ApiException.ThrowUnless(isInCoins && isInRange, "Nobody would agree to this");
    }

    /// <summary>Makes a deal visible to all players.</summary>
    static void SaveDeal(Player player, NegotiationSaveData deal, DateTime now)
    {
        var record = player.SharedRecords.GetOrCreate<MarketDealRecord>(deal.negotiationId!);
        record.deal = deal;
        record.seenUntil = now;
    }

    /// <summary>Renews an expired deal. Changes nothing if another player has accepted the deal meanwhile.</summary>
    ResponsePostRenewMarketNegotiation RenewDeal(Player player, RenewRemoveOrCollectDealRequest request, DateTime now)
    {
        var record = UpdateAndFindOwnDeal(player, request.negotiationId, now);
        if (record is not null && record.deal.HasExpired(now + UsableBuildingExtensions.ClientClockTolerance))
            RestartDeal(record, now);
        return new();
    }

    /// <summary>Takes a deal off the market that no other player has accepted. The player gets back the offered item or the money.</summary>
    ResponsePostRemoveMarketNegotiation RemoveDeal(Player player, RenewRemoveOrCollectDealRequest request, DateTime now)
    {
        var record = UpdateAndFindOwnDeal(player, request.negotiationId, now);
        ApiException.ThrowUnless(record is { deal.successful: false }, "Somebody has agreed already");

        var deal = record.deal;
        var isOffer = deal.negotiationType == TypeNegotiation.OFFER;
        if (isOffer)
            player.ReturnItemToStorage(deal.itemData!);
        else
            player.AddToWallet(CurrencyType.SC, deal.GetValueWithTax());

        player.SharedRecords.Delete<MarketDealRecord>(request.negotiationId);
        return new() { itemData = isOffer ? deal.itemData : null };
    }

    /// <summary>Gives the player the money or the item from a successful deal. Repeated requests change nothing.</summary>
    ResponsePostCollectNegotiation CollectDeal(Player player, RenewRemoveOrCollectDealRequest request, DateTime now)
    {
        var deal = UpdateAndFindOwnDeal(player, request.negotiationId, now)?.deal;
        if (deal is not { successful: true })
            return new();

        if (deal.negotiationType == TypeNegotiation.OFFER)
        {
            var priceMinusTax = deal.GetValueWithTax();
            player.AddToWallet(CurrencyType.SC, priceMinusTax);
        }
        else
        {
            ApiException.ThrowUnless(player.Inventory.HasSpace(), "The storage is full");
            player.AddNewItem(deal.itemData!, now);
        }

        player.SharedRecords.Delete<MarketDealRecord>(request.negotiationId);
        RewardDeal(player, deal, isOwnDeal: true);
        return new();
    }

    /// <summary>Gives the player the experience for a completed deal, and reports the deal.</summary>
    void RewardDeal(Player player, NegotiationSaveData deal, bool isOwnDeal)
    {
        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, Rules.rewardXp);
        player.ReportEvent(new MarketDealMadeEvent(deal.negotiationType, deal.itemData!.itemConfigId, isOwnDeal));
    }

    // --- deals of other players

    /// <summary>Returns the first deals of other players that match all filters.</summary>
    ResponseGetGlobalMarketTypeNegotiationsList ListOtherDeals(Player player, ListDealsRequest request, DateTime now)
    {
        // refuses the request if the player has no usable market hall
        player.GetUsableBuilding(BuildingType.GLOBALMARKET, request.playerBuildingId, settings);

        var matchingDeals = FindOtherDeals(player, request.negotiationType, now)
            .Where(deal => Array.TrueForAll(request.filters, filter => MatchesFilter(deal.itemData!, filter)));
        return new() { negotiationsList = [.. matchingDeals.Take(Rules.listSize)] };
    }

    /// <summary>Returns the open deals of other players. Those of real players come first.</summary>
    IEnumerable<NegotiationSaveData> FindOtherDeals(Player player, TypeNegotiation type, DateTime now)
    {
        var dealsOfRealPlayers = player.SharedRecords.GetAll<MarketDealRecord>()
            .Select(static entry => entry.Value.deal)
            .Where(deal => deal.userId != player.Id && deal.negotiationType == type && deal.IsActive(now))
            .OrderByDescending(static deal => deal.startDateTime);
        var dealsOfBots = botDeals.GetOpenDeals(player, type, now).Where(deal => !IsBotDealAccepted(player, deal.negotiationId!));
        return dealsOfRealPlayers.Concat(dealsOfBots);
    }

    /// <summary>Returns whether a real player has already accepted this deal of a made-up player.</summary>
    static bool IsBotDealAccepted(Player player, string dealId) => player.SharedRecords.Find<AcceptedDealRecord>(dealId) is not null;

    bool MatchesFilter(RuntimeItemData item, FilterData filter)
    {
        var itemSettings = Items.GetItemById(item.itemConfigId)?.Data;
        if (itemSettings is null)
            return false;

        return filter.fieldType switch
        {
            ItemFilter.CATEGORY => itemSettings.category == filter.value,
            ItemFilter.RARITY => $"{itemSettings.rarity}" == filter.value,
            ItemFilter.STATE => $"{item.state}" == filter.value,
            _ => true,
        };
    }

    /// <summary>Accepts the deal of another player, who is either a real or a made-up one.</summary>
    ResponsePostAcceptNegotiation AcceptDeal(Player player, AcceptDealRequest request, DateTime now)
    {
        // refuses the request if the player has no usable market hall
        player.GetUsableBuilding(BuildingType.GLOBALMARKET, request.playerBuildingId, settings);

        var dealOfRealPlayer = player.SharedRecords.Find<MarketDealRecord>(request.negotiationId)?.deal;
        var exchangedItem = dealOfRealPlayer is not null
            ? AcceptDealOfRealPlayer(player, dealOfRealPlayer, request.playerItemId, now)
            : AcceptDealOfBot(player, request.negotiationId, request.playerItemId, now);
        return new() { itemData = exchangedItem, negotiationFailed = exchangedItem is null };
    }

    /// <summary>Carries out a deal, and leaves the money or the item for the other player.</summary>
    /// <returns>The item that was bought or sold; null if the deal is no longer open.</returns>
    RuntimeItemData? AcceptDealOfRealPlayer(Player player, NegotiationSaveData deal, string playerItemId, DateTime now)
    {
        ApiException.ThrowUnless(deal.userId != player.Id, "Nobody trades with himself");

        // accepts a deal that has just ended, because the player may have had to buy coins first
        if (!deal.IsActive(now - OfferGracePeriod.Duration))
            return null;

        var exchangedItem = CarryOutDeal(player, deal, playerItemId, now);
        MarkAccepted(deal, player.Profile.username, player.Profile.avatarIndex);

        // replaces the description of the requested item with the item that the other player can collect
        if (deal.negotiationType == TypeNegotiation.REQUISITION)
            deal.itemData = exchangedItem;
        return exchangedItem;
    }

    /// <summary>Carries out a made-up player's deal, and remembers that it was accepted.</summary>
    /// <returns>The item that was bought or sold; null if the deal is no longer open.</returns>
    RuntimeItemData? AcceptDealOfBot(Player player, string dealId, string playerItemId, DateTime now)
    {
        var deal = FindBotDeal(player, dealId, now);
        if (deal is null)
            return null;

        var exchangedItem = CarryOutDeal(player, deal, playerItemId, now);
        DeleteOldAcceptedDealRecords(player, now);

        // after two days, the deal would no longer be shown anyway
        player.SharedRecords.GetOrCreate<AcceptedDealRecord>(dealId).until = now.AddDays(2);
        return exchangedItem;
    }

    /// <summary>Returns the made-up player's deal with this id; null if there is none, or if it ended more than a few minutes ago.</summary>
    NegotiationSaveData? FindBotDeal(Player player, string dealId, DateTime now)
    {
        if (IsBotDealAccepted(player, dealId))
            return null;

        // the client may still show deals from an hour ago, or from before the player has reached a new level
        var playerLevel = BotMarketDealFactory.ReadPlayerLevelFromDealId(dealId, player);
        var possibleDeals =
            from type in new[] { TypeNegotiation.OFFER, TypeNegotiation.REQUISITION }
            from time in new[] { now, now.AddHours(-1) }
            from deal in botDeals.GetOpenDeals(player, type, time, playerLevel)
            select deal;
        return possibleDeals.FirstOrDefault(deal => deal.negotiationId == dealId && deal.IsActive(now - OfferGracePeriod.Duration));
    }

    /// <summary>Deletes the records that mark deals as accepted, if these deals would no longer be shown.</summary>
    static void DeleteOldAcceptedDealRecords(Player player, DateTime now)
    {
        var oldDealIds = player.SharedRecords.GetAll<AcceptedDealRecord>()
            .Where(entry => entry.Value.until < now)
            .Select(static entry => entry.Key)
            .ToArray();
        foreach (var id in oldDealIds)
            player.SharedRecords.Delete<AcceptedDealRecord>(id);
    }

    /// <summary>Carries out another player's deal: the player either buys the offered item, or sells the requested one.</summary>
    /// <returns>The item that was bought or sold.</returns>
    RuntimeItemData CarryOutDeal(Player player, NegotiationSaveData deal, string playerItemId, DateTime now)
    {
        var exchangedItem = deal.negotiationType == TypeNegotiation.OFFER
            ? BuyOfferedItem(player, deal, now)
            : SellRequestedItem(player, deal, playerItemId);
        RewardDeal(player, deal, isOwnDeal: false);
        return exchangedItem;
    }

    RuntimeItemData BuyOfferedItem(Player player, NegotiationSaveData offer, DateTime now)
    {
        ApiException.ThrowUnless(player.Inventory.HasSpace(), "The storage is full");
        player.PayCosts([offer.negotiationValue!]);

        // copies the item, because the deal keeps the original
        var item = ItemFactory.InitializeNewItem(offer.itemData!.Copy(), settings, now);
        player.AddNewItem(item, now);
        return item;
    }

    /// <summary>Takes an item from the player, and pays for it. Refuses the request if another player has asked for a different item.</summary>
    static RuntimeItemData SellRequestedItem(Player player, NegotiationSaveData requisition, string playerItemId)
    {
        var item = player.RemoveItem(playerItemId);
        var requestedItem = requisition.itemData!;
        var isRequestedItem = item.itemConfigId == requestedItem.itemConfigId
            && item.state == requestedItem.state
            && item.appraisalStatus == requestedItem.appraisalStatus;
        ApiException.ThrowUnless(isRequestedItem, "This isn't what was asked for");

        player.AddToWallet(CurrencyType.SC, requisition.negotiationValue!.price);
        return item;
    }

    /// <summary>Adds offers from the staff to the market. The money that players pay for them isn't collected by anyone.</summary>
    object AddStaffOffers(Player player, AddMarketOffersRequest request, DateTime now)
    {
        foreach (var offer in request.newOffers)
        {
            ThrowUnlessStaffOfferIsValid(offer);

            // the server decides these values, even if the request contains others
            Items.UpdateValue(offer.itemData!);
            offer.startDateTime = now;
            offer.endDateTime = now.AddHours(Rules.offerConfig.hourNegotiation);
            offer.successful = false;
            SaveDeal(player, offer, now);
        }

        return new { code = 200 };
    }

    void ThrowUnlessStaffOfferIsValid(NegotiationSaveData offer)
    {
        var isComplete = offer is { negotiationType: TypeNegotiation.OFFER, negotiationId.Length: > 0, negotiationValue.price: > 0, itemData: not null };
        ApiException.ThrowUnless(isComplete && Items.GetItemById(offer.itemData!.itemConfigId) is not null, "This can't be offered");
    }
}
