namespace Vantor.Server;

/// <summary>Handles requests under "flea-market/". The player bargains for goods, and pays with items, materials or currencies. A request for an offer that no
/// longer exists changes nothing and costs nothing.</summary>
public sealed class FleaMarketEndpoints : FeatureEndpoints
{
    static readonly FleaMarketBagainOfferData bonusReward = new() { bargainType = EnumType.MATERIAL, bargainSubType = $"{CurrencyType.BRICK}", amount = 1 };

    readonly Settings settings;
    readonly FleaMarketOfferRules offers;

    public FleaMarketEndpoints(Settings settings)
    {
        this.settings = settings;
        offers = new FleaMarketOfferRules(settings);
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetFleaMarketFair, EnterMarket);
        MapPost<BargainAtFleaMarketRequest>(EndpointType.PostFleaMarketAttemptBargain, Bargain);
        MapPost<RequestWithFleaMarketOfferId>(EndpointType.PostFleaMarketDiscardOffer, DiscardOffer);
        MapPost<RequestWithFleaMarketOfferId>(EndpointType.PostFleaMarketPurchaseExtraBargain, BuyExtraAttempt);
        MapPost<BuildingInteriorRequestBase>(EndpointType.PostFleaMarketResetOffers,
            (player, request, now) => BuyNewOffers(player, request, now, isPaidWithAd: false));
        MapPost<ResetFleaMarketByAdRequest>(EndpointType.PostAdResetFleaMarketOffers,
            (player, request, now) => BuyNewOffers(player, request, now, isPaidWithAd: true));
    }

    SettingsFleaMarketData Rules => settings.Get<SettingsFleaMarketScriptable>().Data;

    /// <summary>Returns the player's flea market with all its stalls. A new stall gets its first offer here.</summary>
    FleaMarketBuildingState OpenMarket(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.FLEAMARKET, request.playerBuildingId, settings);
        var market = player.Get<FleaMarketsRecord>().GetOrAddState(building);
        market.AddMissingSlotsUnlockedByLevel(building, BenefitType.TENTS);

        foreach (var stall in market.slots)
        {
            var isNewStall = stall.offerId.Length == 0;
            if (isNewStall)
                offers.ReplaceStallOffer(market, stall, player, now);

            UpdateRemainingAttempts(stall);
        }

        return market;
    }

    /// <summary>Calculates which attempts the player has left at a stall, because this isn't stored.</summary>
    void UpdateRemainingAttempts(FleaMarketSlotData stall) => stall.Initialize(Rules);

    static FleaMarketData CreateClientData(FleaMarketBuildingState market) => new()
    {
        playerBuildingId = market.playerBuildingId,
        slots = market.slots,
        nextResetAt = market.nextResetAt,
        dailyResets = market.dailyResets,
    };

    ResponseFleaMarket EnterMarket(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var market = OpenMarket(player, request, now);
        StartNewDayIfDue(market, player, now);
        return new() { playerFleaMarket = CreateClientData(market) };
    }

    /// <summary>Replaces the offers if a new day has started, and returns whether it has. An offer stays if the player has bought an additional attempt for it,
    /// and hasn't used this attempt yet. After a new day has started, the response must contain the new offers.</summary>
    bool StartNewDayIfDue(FleaMarketBuildingState market, Player player, DateTime now)
    {
        if (market.nextResetAt > now + UsableBuildingExtensions.ClientClockTolerance)
            return false;

        market.nextResetAt = settings.GetNextDayStart(now);
        market.dailyResets = 0;
        foreach (var stall in market.slots)
        {
            var hasUnusedExtraAttempt = stall.IsOpen && stall.extraAttempt;
            if (!hasUnusedExtraAttempt)
                offers.ReplaceStallOffer(market, stall, player, now);
        }

        return true;
    }

    /// <summary>Offers goods to a seller, who accepts or refuses them. If the seller accepts, the player pays and receives what the stall offers.</summary>
    ResponseBargainFleaMarket Bargain(Player player, BargainAtFleaMarketRequest request, DateTime now)
    {
        var market = OpenMarket(player, request, now);
        var stall = market.slots.Find(stall => stall.IsOpen && stall.offerId == request.offerId);
        if (stall is null || !HasAttemptLeft(stall))
            return CreateResponse(BargainState.FAILED);

        ThrowUnlessBargainIsPossible(player, request.bargain);
        var result = offers.GetBargainResult(stall, request.bargain, player);
        var hasOfferedNothing = result == BargainState.NONE;
        if (hasOfferedNothing)
            return CreateResponse(result);

        stall.attempts++;
        var rewards = result == BargainState.SUCCESS ? CompleteBargain(player, stall, request.bargain, now) : null;

        // the additional attempt is the last one
        var isFinished = stall.successful || stall.extraAttempt;
        if (isFinished)
            stall.offer = [];
        UpdateRemainingAttempts(stall);
        return CreateResponse(result, rewards);

        ResponseBargainFleaMarket CreateResponse(BargainState result, FleaMarketBagainOfferData[]? rewards = null) =>
            new() { playerFleaMarket = CreateClientData(market), bargainResult = result, rewards = rewards };
    }

    /// <summary>Returns whether the player has a normal attempt left for this offer, or has bought an additional one.</summary>
    static bool HasAttemptLeft(FleaMarketSlotData stall) => stall.bargainAcceptance is not null || stall.extraAttempt;

    /// <summary>Refuses the request if the player doesn't own everything that the player offers in this bargain, or if sellers don't take it.</summary>
    void ThrowUnlessBargainIsPossible(Player player, FleaMarketBagainOfferData[] bargain)
    {
        var hasValidTypes = Array.TrueForAll(bargain, static entry => entry is { bargainType: EnumType.ITEM or EnumType.CURRENCY or EnumType.MATERIAL });
        if (!hasValidTypes)
            throw ApiException.BadRequest("Nobody can offer this");

        var distinctCount = bargain.DistinctBy(static entry => (entry.bargainType, entry.bargainSubType)).Count();
        ApiException.ThrowUnless(distinctCount == bargain.Length, "Something was offered twice");

        foreach (var entry in bargain)
            if (entry.bargainType == EnumType.ITEM)
                ThrowUnlessPlayerOwnsItem(player, playerItemId: entry.bargainSubType);
            else
                ThrowUnlessPlayerCanPay(player, entry);
    }

    static void ThrowUnlessPlayerOwnsItem(Player player, string playerItemId)
    {
        var ownsItem = player.Inventory.itemsData.Exists(item => item.playerItemId == playerItemId);
        ApiException.ThrowUnless(ownsItem, "The player has no such find");
    }

    void ThrowUnlessPlayerCanPay(Player player, FleaMarketBagainOfferData entry)
    {
        var isTakenBySellers = entry.amount > 0 && Rules.bargainWeights.ContainsKey(entry.Currency);
        var canPay = isTakenBySellers && player.Wallet.CheckCost(CreateCost(entry));
        ApiException.ThrowUnless(canPay, "The player can't pay with this");
    }

    static CostData CreateCost(FleaMarketBagainOfferData entry) => Currencies.CreateCost(entry.Currency, entry.amount);

    /// <summary>Takes what the player has offered, and gives the player the stall's goods. Returns these goods, with the bonus if the player has earned
    /// it.</summary>
    FleaMarketBagainOfferData[] CompleteBargain(Player player, FleaMarketSlotData stall, FleaMarketBagainOfferData[] bargain, DateTime now)
    {
        // checks this before the payment, because the items must still be in the player's storage
        var earnsBonus = offers.BargainEarnsExtraReward(stall, bargain, player.Inventory);
        var paidItems = TakePayment(player, bargain);

        // the paid items have made room in the storage
        ApiException.ThrowUnless(HasSpaceFor(player, stall.offer!), "The storage is full");
        FleaMarketBagainOfferData[] rewards = earnsBonus ? [.. stall.offer!, bonusReward] : stall.offer!;
        GiveRewards(player, rewards, now);

        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, (int)Rules.xpMultiplier);
        player.ReportEvent(new FleaMarketBargainMadeEvent(bargain, paidItems));
        stall.successful = true;
        return rewards;
    }

    /// <summary>Takes everything that the player has offered, and returns the items among it.</summary>
    static List<RuntimeItemData> TakePayment(Player player, FleaMarketBagainOfferData[] bargain)
    {
        var paidItems = new List<RuntimeItemData>();
        var costs = new List<CostData>();
        foreach (var entry in bargain)
            if (entry.bargainType == EnumType.ITEM)
                paidItems.Add(player.RemoveItem(entry.bargainSubType));
            else
                costs.Add(CreateCost(entry));

        player.PayCosts(costs);
        return paidItems;
    }

    static bool HasSpaceFor(Player player, FleaMarketBagainOfferData[] goods)
    {
        var itemCount = SumAmounts(goods, EnumType.ITEM);
        var materialCount = SumAmounts(goods, EnumType.MATERIAL);

        // the empty space can be negative, which doesn't matter if the player receives no goods of this type
        var fitsItems = itemCount == 0 || itemCount <= player.Inventory.GetEmptySpaces();
        var fitsMaterials = materialCount == 0 || materialCount <= player.Wallet.GetAmountEmptySpaceMaterials();
        return fitsItems && fitsMaterials;
    }

    static int SumAmounts(FleaMarketBagainOfferData[] goods, EnumType type) =>
        goods.Where(entry => entry.bargainType == type).Sum(static entry => entry.amount);

    void GiveRewards(Player player, FleaMarketBagainOfferData[] goods, DateTime now)
    {
        var rewards = goods.Select(static entry =>
            new RewardValueDataWithString { rewardType = entry.bargainType, rewardSubType = entry.bargainSubType, value = entry.amount });
        player.GiveRewards(rewards, settings, now);
    }

    /// <summary>Closes a stall because the player doesn't want its offer.</summary>
    ResponseFleaMarket DiscardOffer(Player player, RequestWithFleaMarketOfferId request, DateTime now)
    {
        var market = OpenMarket(player, request, now);
        market.slots.Find(stall => stall.offerId == request.offerId)?.offer = [];
        return new() { playerFleaMarket = CreateClientData(market) };
    }

    /// <summary>Sells one more attempt to bargain. This works once for each offer, after the normal attempts are used up.</summary>
    ResponseFleaMarket BuyExtraAttempt(Player player, RequestWithFleaMarketOfferId request, DateTime now)
    {
        var market = OpenMarket(player, request, now);
        var stall = market.slots.Find(stall => stall.avaliableExtraAttempt && stall.offerId == request.offerId);
        if (stall is not null)
        {
            player.PayWithCurrencyOrAd(Rules.purchasedLastBargain!.price, AdLocationIds.ExtraBargain, settings, now);
            stall.extraAttempt = true;
        }

        return new() { playerFleaMarket = CreateClientData(market) };
    }

    /// <summary>Sells new offers for all stalls, if the player has no offers left.</summary>
    ResponseFleaMarket BuyNewOffers(Player player, BuildingInteriorRequestBase request, DateTime now, bool isPaidWithAd)
    {
        var market = OpenMarket(player, request, now);
        var hasOffersLeft = market.slots.Exists(static stall => stall.IsOpen);
        if (hasOffersLeft)
            return new() { playerFleaMarket = CreateClientData(market) };

        // if the next day starts soon, the player gets its offers now and for free, because bought ones would soon disappear
        var soon = now + OfferGracePeriod.Duration;
        var hasNewDayStarted = StartNewDayIfDue(market, player, now: soon);
        if (!hasNewDayStarted)
        {
            PayForNewOffers(market, player, now, isPaidWithAd);
            foreach (var stall in market.slots)
                offers.ReplaceStallOffer(market, stall, player, now);
        }
        else if (isPaidWithAd)
            // a watched ad counts towards the player's tasks, even if it wasn't needed as a payment
            player.ReportEvent(new AdWatchedEvent(AdLocationIds.NewFleaMarketOffers));

        return new() { playerFleaMarket = CreateClientData(market) };
    }

    void PayForNewOffers(FleaMarketBuildingState market, Player player, DateTime now, bool isPaidWithAd)
    {
        if (isPaidWithAd)
        {
            player.PayWithAd(AdLocationIds.NewFleaMarketOffers, settings, now);
            return;
        }

        ApiException.ThrowUnless(market.dailyResets < Rules.dailyOffersResetAmount, "Nobody else comes today");
        player.PayCosts([Currencies.CreateCost(CurrencyType.HC, Rules.dailyOffersResetHC)]);
        market.dailyResets++;
    }
}
