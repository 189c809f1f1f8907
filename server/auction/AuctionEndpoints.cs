namespace Vantor.Server;

/// <summary>Handles requests under "auction/". The server creates the storage units and their items. The client plays the auction and reports the result, in
/// which the server corrects impossible values.</summary>
public sealed class AuctionEndpoints : FeatureEndpoints
{
    /// <summary>The map pin id of auctions that the staff starts by hand.</summary>
    public const string StaffOnlyMapPinId = "TOOL";

    readonly Settings settings;
    readonly AuctionLotFactory lotFactory;

    public AuctionEndpoints(Settings settings)
    {
        this.settings = settings;
        lotFactory = new AuctionLotFactory(settings);
        MapGet<EnterAuctionRequest>(EndpointType.GetAuction, EnterAuction);
        MapPost<FinishAuctionRequest>(EndpointType.PostFinishAuction, FinishAuction);
        MapPost<BuyPowerUpRequest>(EndpointType.PostBuyPowerUp, BuyPowerUp);
    }

    AuctionUnitsData EnterAuction(Player player, EnterAuctionRequest request, ApiRequest apiRequest)
    {
        var current = player.Get<CurrentAuctionRecord>();
        // if the client repeats a request that is already paid, returns the same storage units again
        if (current.lot is { } paidLot && request.entryId.Length > 0 && request.entryId == current.entryId)
            return CreateResponse(paidLot, player);

        var auction = GetAuction(request.auctionConfigId);
        ApiException.ThrowUnless(auction.IsGameplayTypeImplemented, "This kind of auction can't be played yet");
        AuctionData? entryData = null, expiredEntry = null;
        var isPaid = false;
        var hasWatchedAd = request.viewAd == "True";
        var isFirst = player.IsFirstTutorialAuction(auction, settings.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues);
        if (!apiRequest.IsFromStaff && !isFirst)
        {
            ApiException.ThrowUnless(request.pinConfigId != StaffOnlyMapPinId, "Only the staff enters without a pin");
            player.ThrowUnlessCanEnterAuction(request.pinConfigId, auction, settings, apiRequest.ArrivalTime);
            var gameplayData = player.Get<PlayerGameplayData>();
            if (current is { lot: not null, isDrawnAnew: true })
                (expiredEntry = gameplayData.GetAuctionData(current.auctionId))?.paidEntry = "";
            entryData = gameplayData.GetAuctionData(auction.id);
            isPaid = request.entryId.Length > 0 && entryData?.paidEntry == request.entryId;
            if (!isPaid)
                entryData = player.PayEntryFeeAndGetAuctionData(auction, request.entryId, request.paymentCurrency,
                    hasWatchedAd, settings, apiRequest.ArrivalTime);
        }

        // a search by the scout still counts if it has ended during the ad that the player watched to enter
        var searchTime = hasWatchedAd ? apiRequest.ArrivalTime - OfferGracePeriod.Duration : apiRequest.ArrivalTime;
        var search = player.GetScoutSearchBonus(request.pinConfigId, settings, searchTime);
        var recentItems = player.Get<RecentAuctionItemsRecord>();

        // while the scout is searching here for the player, she doesn't bid against the player
        var lot = lotFactory.CreateLot(auction, player.Status.level, player.Random, apiRequest.ArrivalTime, recentItems.kinds, search.GetWeightFactor,
            excludedBidder: search == ScoutSearchBonus.None ? CharacterType.NONE : CharacterType.DOZAVEVI);
        lotFactory.EnsureLotContainsOneOf(lot, search.GuaranteedItems, player.Random, apiRequest.ArrivalTime);
        player.AdjustTutorialLot(lot, auction, settings, apiRequest.ArrivalTime);
        player.AddHiddenRelics(lot, request.pinConfigId, lotFactory, settings, apiRequest.ArrivalTime);
        recentItems.AddItemsFromLot(lot);
        foreach (var item in lot.units.SelectMany(static unit => unit.items))
            item.isNew = !player.DiscoveredItemCatalog.kinds.ContainsKey(item.itemConfigId);
        player.Inventory.itemsData.ForEach(static item => item.isNew = false);
        lot.auctionCooldown = entryData;
        current.auctionId = auction.id;
        current.pinId = request.pinConfigId;
        current.entryId = request.entryId;
        current.isDrawnAnew = isPaid;
        current.lot = lot;
        current.powerUpsUsed.Clear();
        current.kicks.Clear();
        var response = CreateResponse(lot, player);

        // if the player's payment for another auction has just expired, tells the client; otherwise, the map would still show the other auction as paid
        response.changedAuctionData = expiredEntry is null ? null : [expiredEntry];
        return response;
    }

    /// <summary>Copies the auction's data into a separate object for the response. Other data of the player is added to the response later, and mustn't be
    /// saved as a part of the auction.</summary>
    static AuctionUnitsData CreateResponse(AuctionUnitsData lot, Player player) => new()
    {
        playerAuctionId = lot.playerAuctionId,
        units = lot.units,
        auctionCooldown = lot.auctionCooldown,
        guessThePriceReward = lot.guessThePriceReward,
        createdAt = lot.createdAt,
        playerWallet = player.Wallet,
    };

    /// <summary>Sells a power-up for the current auction. If the power-up gives coins, adds them to the wallet. The client applies all other effects.</summary>
    GameResponseBase BuyPowerUp(Player player, BuyPowerUpRequest request, DateTime now)
    {
        var current = player.Get<CurrentAuctionRecord>();
        ApiException.ThrowUnless(current.lot is not null, "No auction is being played");
        var powerUp = settings.Get<SettingsPowerUpScriptable>().Data.GetConfigForPowerUp(request.powerUpId);
        ApiException.ThrowUnless(powerUp is { enabled: true } && GetAuction(current.auctionId).gameplayType.AvailablePowerUpIds.Contains(request.powerUpId),
            "This auction has no such help");
        ApiException.ThrowUnless(player.Status.level >= powerUp!.unlockLevel, "The player can't use this yet");

        // the first use of a power-up completes the tutorial about this power-up, and is free
        if (GetTutorial(powerUp) is { } tutorial && !player.Get<PlayerTutorialData>().CheckTutorialHasCompleted(tutorial))
            player.CompleteTutorialStage(tutorial);
        else
        {
            var cost = powerUp is PowerUpRetry retry ? retry.GetCost(current.powerUpsUsed.GetValueOrDefault(request.powerUpId)) : powerUp.costData;
            ApiException.ThrowUnless(cost.currencySubType != CurrencyType.AD_WATCH || request.adControlId == AdLocationIds.GetPowerUpId(request.powerUpId),
                "This play was for something else");
            player.PayWithCurrencyOrAd(cost, request.adControlId, settings, now);
        }

        if (powerUp is PowerUpSCOffer offer)
            player.AddToWallet(CurrencyType.SC, offer.GetAmount(player.Status.level));
        if (powerUp is PowerUpKick && int.TryParse(request.targetId, CultureInfo.InvariantCulture, out var unitIndex))
            current.kicks[unitIndex] = current.kicks.GetValueOrDefault(unitIndex) + 1;
        current.powerUpsUsed[request.powerUpId] = current.powerUpsUsed.GetValueOrDefault(request.powerUpId) + 1;
        return new();
    }

    static TutorialStageType? GetTutorial(PowerUpConfig powerUp) => powerUp switch
    {
        PowerUpCalculator => TutorialStageType.PowerUpCalculator,
        PowerUpKick => TutorialStageType.PowerUpKick,
        PowerUpWallet => TutorialStageType.PowerUpWallet,
        _ => null,
    };

    /// <summary>Settles an auction by the client's report. Wrong values are corrected instead of refused: an honest client may have miscounted, and a cheater
    /// gains nothing.</summary>
    AuctionFinishData FinishAuction(Player player, FinishAuctionRequest report, DateTime now)
    {
        var current = player.Get<CurrentAuctionRecord>();
        var gameplayData = player.Get<PlayerGameplayData>();
        var entryData = gameplayData.GetAuctionData(current.auctionId);
        if (current.settledId != report.playerAuctionId)
        {
            var lot = current.lot is { } currentLot && currentLot.playerAuctionId == report.playerAuctionId ? currentLot
                : throw ApiException.NotFound("There is no such auction");
            SettleAuction(player, GetAuction(current.auctionId), lot, report, now);
            current.settledId = lot.playerAuctionId;
            current.lot = null;
            entryData?.paidEntry = "";
        }

        return new()
        {
            changedAuctionData = entryData is null ? null : [entryData],
            auctionInvite = gameplayData.auctionInvite,
            playerPinData = current.pinId.Length > 0 ? player.GetOrAddPinState(current.pinId) : null,
            playerWallet = player.Wallet,
            playerInventory = player.Inventory,
            playerStatus = player.Status,
        };
    }

    void SettleAuction(Player player, SettingsAuctionData auction, AuctionUnitsData lot, FinishAuctionRequest report, DateTime now)
    {
        var (won, paid) = ChargeForUnits(player, auction, lot, report);
        var items = won.SelectMany(static unit => unit.items).ToList();
        var hauledItems = MoveToStorage(player, auction, lot, items, report, now);

        // the bonus item, which the player gets for enough correct guesses, takes no space in the car
        if (lot.guessThePriceReward is { } bonus && won.Count >= auction.guessThePrice?.reward?.correctGuessesRequired)
            player.AddNewItem(ItemFactory.InitializeNewItem(new() { itemConfigId = bonus.itemConfigId }, settings, now), now);
        if (items.Count > 0 && auction.gameplayType != GameplayType.BIG_5)
            player.GetHaulShop(settings, now).CountRentedCarBucketUse();
        SellRemainingItems(player, items.Except(hauledItems).Sum(static item => item.price), report, now);

        var current = player.Get<CurrentAuctionRecord>();
        var profit = items.Sum(static item => item.price) - paid;
        var itemDatabase = settings.Get<DatabaseItemsScriptable>();
        var experience = settings.Get<SettingsAuctionExperienceScriptable>().Data.CalculateExperience(
            [.. won.Select(unit => unit.items.Select(item => itemDatabase.GetItemById(item.itemConfigId)!.Data))],
            auction.GetBaseExperience(player.Status.level), profit, current.powerUpsUsed.Values.Sum(), auction.gameplayType);
        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, experience.experience);

        // in Guess the Price, correct guesses don't count as won units
        var wonUnitCount = auction.gameplayType == GameplayType.GUESS_THE_PRICE ? 0 : won.Count;

        // The server doesn't know which rival has bought a unit, so it takes the rivals' profits from the report. A cheater gains little by changing them,
        // because the rank only matters for season tasks.
        var rank = 1 + lot.units[0].bids.Keys.Count(rival => report.biddersProfits.GetValueOrDefault(rival) > profit);
        player.ReportEvent(new AuctionFinishedEvent(auction.id, current.pinId, wonUnitCount, items, profit)
        {
            HauledItems = hauledItems,
            ProfitRankAmongBidders = rank,
        });
    }

    /// <summary>Charges the player for the units that the player has won according to the report. Takes at least the lowest price that could win the unit.
    /// Skips units that the player can't afford.</summary>
    (List<AuctionUnitData> Won, int Paid) ChargeForUnits(Player player, SettingsAuctionData auction, AuctionUnitsData lot, FinishAuctionRequest report)
    {
        var bidding = settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;
        var kicks = player.Get<CurrentAuctionRecord>().kicks;
        var won = new List<AuctionUnitData>();
        var paid = 0;
        for (var index = 0; index < lot.units.Count; index++)
        {
            if (report.boughtUnits.ElementAtOrDefault(index) != 1)
                continue;
            var unit = lot.units[index];
            if (auction.gameplayType == GameplayType.GUESS_THE_PRICE)
            {
                // a correct guess wins the item for free
                if (report.unitsFinalBids.ElementAtOrDefault(index) == unit.items[0].price)
                    won.Add(unit);
                continue;
            }

            // assumes that the player has kicked out the rivals who would have bid most, because the report doesn't say which ones
            var highest = unit.bids.Values.OrderDescending().Skip(kicks.GetValueOrDefault(index)).FirstOrDefault();
            var price = auction.gameplayType switch
            {
                GameplayType.BID_OR_PASS => bidding.GetPriceInBidOrPassAuction(unit.initialValue, highest),
                GameplayType.DUTCH => Math.Max(report.unitsFinalBids.ElementAtOrDefault(index), bidding.GetLowestDutchAuctionPrice(unit.initialValue, highest)),
                _ => Math.Max(report.unitsFinalBids.ElementAtOrDefault(index), bidding.GetLowestWinningBid(unit.initialValue, highest)),
            };
            if (price > player.Wallet.Coins)
                continue;
            player.Wallet.Coins -= price;
            paid += price;
            won.Add(unit);
        }

        return (won, paid);
    }

    /// <summary>Moves the chosen items to the player's storage, in the chosen order, until the car or the storage is full.</summary>
    List<RuntimeItemData> MoveToStorage(Player player, SettingsAuctionData auction, AuctionUnitsData lot,
        List<RuntimeItemData> items, FinishAuctionRequest report, DateTime now)
    {
        var freeSlots = Math.Max(0,
            Math.Min(player.GetHaulShop(settings, now).GetCarSelectedTotalSlots(lot.createdAt, player.City), player.Inventory.GetEmptySpaces()));
        // in Big 5 auctions, the player takes all items home, whatever the size of the car
        var hauledItems = auction.gameplayType == GameplayType.BIG_5 ? items
            : report.chosenItemsData.Distinct().Select(id => items.Find(item => item.playerItemId == id)).OfType<RuntimeItemData>().Take(freeSlots).ToList();
        foreach (var item in hauledItems)
        {
            item.acquisitionDate = now;
            player.AddNewItem(item, now);
        }

        return hauledItems;
    }

    void SellRemainingItems(Player player, int value, FinishAuctionRequest report, DateTime now)
    {
        if (value <= 0)
            return;

        var haul = settings.Get<SettingsHaulScriptable>().Data;

        // If the player can't pay the gems for a higher profit, the items are sold for the normal profit.
        // An error would cancel the whole request, and the player would lose all items that were won in the auction.
        var price = Currencies.CreateCost(CurrencyType.HC, haul.hcPrice);
        var profit = haul.normalProfit;
        if (report.boughtHC && (player.IsNextPaymentFree || player.Wallet.CheckCost(price)))
        {
            player.PayCosts([price]);
            profit = haul.hcProfit;
        }
        else if (report.boughtAD && player.TryPayWithAd(AdLocationIds.HaulSale, settings, now))
            profit = haul.adProfit;
        player.AddToWallet(CurrencyType.SC, LeftoverItemSaleCalculator.GetSalePrice(value, profit));
    }

    SettingsAuctionData GetAuction(string id) =>
        settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(id) ?? throw ApiException.NotFound("There is no such auction");
}
