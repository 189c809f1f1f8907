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
            if (stall.offerId.Length == 0)
                offers.CreateStallOffer(market, stall, player, now);
            stall.Initialize(Rules);
        }

        return market;
    }

    T AddMarketTo<T>(FleaMarketBuildingState market, T response) where T : ResponseFleaMarket
    {
        response.playerFleaMarket =
            new() { playerBuildingId = market.playerBuildingId, slots = market.slots, nextResetAt = market.nextResetAt, dailyResets = market.dailyResets };
        return response;
    }

    ResponseFleaMarket EnterMarket(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var market = OpenMarket(player, request, now);
        StartNewDayIfDue(market, player, now);
        return AddMarketTo(market, new ResponseFleaMarket());
    }

    /// <summary>If a new day has started, replaces the offers and returns true. Keeps an offer if the player has bought an additional attempt for it and hasn't
    /// used this attempt yet. Call this only if the response contains the new offers, because the player can accept all offers that the client
    /// shows.</summary>
    bool StartNewDayIfDue(FleaMarketBuildingState market, Player player, DateTime now)
    {
        if (market.nextResetAt > now + UsableBuildingExtensions.ClientClockTolerance)
            return false;

        market.nextResetAt = settings.GetNextDayStart(now);
        market.dailyResets = 0;
        foreach (var stall in market.slots)
            if (stall is not { IsOpen: true, extraAttempt: true })
                offers.CreateStallOffer(market, stall, player, now);
        return true;
    }

    ResponseBargainFleaMarket Bargain(Player player, BargainAtFleaMarketRequest request, DateTime now)
    {
        var market = OpenMarket(player, request, now);
        var response = new ResponseBargainFleaMarket { bargainResult = BargainState.FAILED };
        if (market.slots.Find(stall => stall.IsOpen && stall.offerId == request.offerId) is not { } stall
            || stall is { bargainAcceptance: null, extraAttempt: false })
            return AddMarketTo(market, response);

        ThrowUnlessOwned(player, request.bargain);
        response.bargainResult = offers.GetBargainResult(stall, request.bargain, player);
        if (response.bargainResult == BargainState.NONE)
            return AddMarketTo(market, response);

        stall.attempts++;
        if (response.bargainResult == BargainState.SUCCESS)
        {
            response.rewards = CompleteBargain(player, stall, request.bargain, now);
            stall.successful = true;
        }

        if (stall.successful || stall.extraAttempt)
            stall.offer = [];
        stall.Initialize(Rules);
        return AddMarketTo(market, response);
    }

    /// <summary>Throws <see cref="ApiException"/> if the player doesn't own everything that the player offers in this bargain.</summary>
    void ThrowUnlessOwned(Player player, FleaMarketBagainOfferData[] bargain)
    {
        if (!Array.TrueForAll(bargain, static one => one is { bargainType: EnumType.ITEM or EnumType.CURRENCY or EnumType.MATERIAL }))
            throw ApiException.BadRequest("Nobody can offer this");
        ApiException.ThrowUnless(bargain.DistinctBy(static one => (one.bargainType, one.bargainSubType)).Count() == bargain.Length,
            "Something was offered twice");
        foreach (var entry in bargain)
            if (entry.bargainType == EnumType.ITEM)
                ApiException.ThrowUnless(player.Inventory.itemsData.Exists(item => item.playerItemId == entry.bargainSubType), "The player has no such find");
            else
                ApiException.ThrowUnless(entry.amount > 0 && Rules.bargainWeights.ContainsKey(entry.Currency)
                    && player.Wallet.CheckCost(Currencies.CreateCost(entry.Currency, entry.amount)), "The player can't pay with this");
    }

    FleaMarketBagainOfferData[] CompleteBargain(Player player, FleaMarketSlotData stall, FleaMarketBagainOfferData[] bargain, DateTime now)
    {
        var earnsBonus = offers.BargainEarnsExtraReward(stall, bargain, player.Inventory);
        var items = bargain.Where(static one => one.bargainType == EnumType.ITEM).Select(one => player.RemoveItem(one.bargainSubType)).ToArray();
        player.PayCosts(
            [.. bargain.Where(static one => one.bargainType != EnumType.ITEM).Select(static one => Currencies.CreateCost(one.Currency, one.amount))]);

        ApiException.ThrowUnless(HasSpaceFor(player, stall.offer!), "The storage is full");
        var rewards = earnsBonus ? [.. stall.offer!, bonusReward] : stall.offer!;
        GiveRewards(player, rewards, now);
        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, (int)Rules.xpMultiplier);
        player.ReportEvent(new FleaMarketBargainMadeEvent(bargain, items));
        return rewards;
    }

    static bool HasSpaceFor(Player player, FleaMarketBagainOfferData[] entries) =>
        SumAmounts(entries, EnumType.ITEM) is var items && (items == 0 || items <= player.Inventory.GetEmptySpaces())
        && SumAmounts(entries, EnumType.MATERIAL) is var materials && (materials == 0 || materials <= player.Wallet.GetAmountEmptySpaceMaterials());

    static int SumAmounts(FleaMarketBagainOfferData[] entries, EnumType type) =>
        entries.Where(entry => entry.bargainType == type).Sum(static entry => entry.amount);

    void GiveRewards(Player player, FleaMarketBagainOfferData[] entries, DateTime now) =>
        player.GiveRewards(entries.Select(static entry =>
            new RewardValueDataWithString { rewardType = entry.bargainType, rewardSubType = entry.bargainSubType, value = entry.amount }), settings, now);

    ResponseFleaMarket DiscardOffer(Player player, RequestWithFleaMarketOfferId request, DateTime now)
    {
        var market = OpenMarket(player, request, now);
        market.slots.Find(stall => stall.offerId == request.offerId)?.offer = [];
        return AddMarketTo(market, new ResponseFleaMarket());
    }

    /// <summary>Sells one more attempt to bargain. This works once for each offer, after the normal attempts are used up.</summary>
    ResponseFleaMarket BuyExtraAttempt(Player player, RequestWithFleaMarketOfferId request, DateTime now)
    {
        var market = OpenMarket(player, request, now);
        if (market.slots.Find(stall => stall.avaliableExtraAttempt && stall.offerId == request.offerId) is { } stall)
        {
            player.PayWithCurrencyOrAd(Rules.purchasedLastBargain!.price, AdLocationIds.ExtraBargain, settings, now);
            stall.extraAttempt = true;
        }

        return AddMarketTo(market, new ResponseFleaMarket());
    }

    /// <summary>If no offers are left, the player pays for new ones at all stalls.
    /// If the next day starts soon, the player gets its offers for free instead, because bought ones would soon disappear.</summary>
    ResponseFleaMarket BuyNewOffers(Player player, BuildingInteriorRequestBase request, DateTime now, bool isPaidWithAd)
    {
        var market = OpenMarket(player, request, now);
        if (!market.slots.Exists(static stall => stall.IsOpen) && !StartNewDayIfDue(market, player, now + OfferGracePeriod.Duration))
        {
            if (isPaidWithAd)
                player.PayWithAd(AdLocationIds.NewFleaMarketOffers, settings, now);
            else
            {
                ApiException.ThrowUnless(market.dailyResets < Rules.dailyOffersResetAmount, "Nobody else comes today");
                player.PayCosts([Currencies.CreateCost(CurrencyType.HC, Rules.dailyOffersResetHC)]);
                market.dailyResets++;
            }

            market.slots.ForEach(stall => offers.CreateStallOffer(market, stall, player, now));
        }

        return AddMarketTo(market, new ResponseFleaMarket());
    }
}
