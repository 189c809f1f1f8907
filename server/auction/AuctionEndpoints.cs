namespace Vantor.Server;

/// <summary>Handles requests under "auction/". The server creates the storage units and their items. The client plays the auction and reports the result, in
/// which the server corrects impossible values.</summary>
public sealed class AuctionEndpoints : FeatureEndpoints
{
    /// <summary>The map pin id of auctions that the staff starts by hand.</summary>
    public const string StaffOnlyMapPinId = "TOOL";

    /// <summary>The character who searches for items as the player's scout.</summary>
    const CharacterType ScoutCharacter = CharacterType.DOZAVEVI;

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

    /// <summary>Takes the entry fee, and returns new storage units with random items for the player's auction.</summary>
    AuctionUnitsData EnterAuction(Player player, EnterAuctionRequest request, ApiRequest apiRequest)
    {
        // if the client repeats a request that is already paid, returns the same storage units again
        var currentAuction = player.Get<CurrentAuctionRecord>();
        var isSameEntry = request.entryId.Length > 0 && request.entryId == currentAuction.entryId;
        if (currentAuction.lot is not null && isSameEntry)
            return CreateResponse(currentAuction.lot, player);

        var now = apiRequest.ArrivalTime;
        var auction = GetAuction(request.auctionConfigId);
        ApiException.ThrowUnless(auction.IsGameplayTypeImplemented, "This kind of auction can't be played yet");

        var isFirstTutorialAuction = player.IsFirstTutorialAuction(auction, settings.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues);
        var needsPayment = !apiRequest.IsFromStaff && !isFirstTutorialAuction;
        var payment = needsPayment ? PayForEntry(player, auction, request, now) : default;

        var lot = CreateLot(player, auction, request, now);
        lot.auctionCooldown = payment.EntriesAndCooldown;
        currentAuction.StartAuction(auction.id, request.pinConfigId, request.entryId, lot, hasReturnedForFree: payment.WasAlreadyPaid);
        var response = CreateResponse(lot, player);

        // the map must no longer show the other auction as paid
        if (payment.ExpiredEntry is not null)
            response.changedAuctionData = [payment.ExpiredEntry];
        return response;
    }

    /// <summary>Takes the entry fee, unless the player has already paid for this entry.</summary>
    EntryPayment PayForEntry(Player player, SettingsAuctionData auction, EnterAuctionRequest request, DateTime now)
    {
        ApiException.ThrowUnless(request.pinConfigId != StaffOnlyMapPinId, "Only the staff enters without a pin");
        player.ThrowUnlessCanEnterAuction(request.pinConfigId, auction, settings, now);

        var expiredEntry = ExpirePreviousEntry(player);
        var entryData = player.Get<PlayerGameplayData>().GetAuctionData(auction.id);
        var wasAlreadyPaid = request.entryId.Length > 0 && entryData?.paidEntry == request.entryId;
        if (!wasAlreadyPaid)
            entryData = player.PayEntryFeeAndGetAuctionData(auction, request.entryId, request.paymentCurrency, HasWatchedAd(request), settings, now);
        return new(entryData, wasAlreadyPaid, expiredEntry);
    }

    static bool HasWatchedAd(EnterAuctionRequest request) => request.viewAd == "True";

    /// <summary>The player can return to a paid auction only once without paying again. If the player has done so in the last auction, its payment expires
    /// now.</summary>
    /// <returns>The auction whose payment has expired; null if there is none.</returns>
    static AuctionData? ExpirePreviousEntry(Player player)
    {
        var lastAuction = player.Get<CurrentAuctionRecord>();
        if (!lastAuction.HasReturnedForFree())
            return null;

        var entryData = player.Get<PlayerGameplayData>().GetAuctionData(lastAuction.auctionId);
        RequireNewPayment(entryData);
        return entryData;
    }

    /// <summary>Deletes the id of the paid entry, so that the player must pay for the next visit to this auction.</summary>
    static void RequireNewPayment(AuctionData? entryData) => entryData?.paidEntry = "";

    /// <summary>Creates the storage units and their items, and applies everything that changes them: scouts, the tutorial and the season.</summary>
    AuctionUnitsData CreateLot(Player player, SettingsAuctionData auction, EnterAuctionRequest request, DateTime now)
    {
        var scoutBonus = GetScoutBonus(player, request, now);
        var recentItems = player.Get<RecentAuctionItemsRecord>();
        var lot = CreateLotWithScoutBonus(player, auction, recentItems.kinds, scoutBonus, now);

        player.AdjustTutorialLot(lot, auction, settings, now);
        player.AddHiddenRelics(lot, request.pinConfigId, lotFactory, settings, now);
        recentItems.AddItemsFromLot(lot);
        MarkNewItems(player, lot);
        return lot;
    }

    /// <summary>Returns how the player's scout changes the items in this auction. The scout's search still counts if it has ended while the player watched an
    /// ad.</summary>
    ScoutSearchBonus GetScoutBonus(Player player, EnterAuctionRequest request, DateTime now)
    {
        var searchTime = HasWatchedAd(request) ? now - OfferGracePeriod.Duration : now;
        return player.GetScoutSearchBonus(request.pinConfigId, settings, searchTime);
    }

    /// <summary>Creates random storage units, in which the player can find the items that the scout has searched for.</summary>
    AuctionUnitsData CreateLotWithScoutBonus(Player player, SettingsAuctionData auction, List<string> recentItems, ScoutSearchBonus bonus, DateTime now)
    {
        // the scout can't search for the player and bid against the player in the same auction
        var isScoutSearching = bonus != ScoutSearchBonus.None;
        var excludedBidder = isScoutSearching ? ScoutCharacter : CharacterType.NONE;

        var lot = lotFactory.CreateLot(auction, player.Status.level, player.Random, now, recentItems, bonus.GetWeightFactor, excludedBidder);
        lotFactory.EnsureLotContainsOneOf(lot, bonus.GuaranteedItems, player.Random, now);
        return lot;
    }

    /// <summary>Marks the items in the auction that the player has never owned. The player's other items are no longer new.</summary>
    static void MarkNewItems(Player player, AuctionUnitsData lot)
    {
        foreach (var item in lot.units.SelectMany(static unit => unit.items))
            item.isNew = !player.DiscoveredItemCatalog.kinds.ContainsKey(item.itemConfigId);
        foreach (var item in player.Inventory.itemsData)
            item.isNew = false;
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

    // --- power-ups

    /// <summary>Sells a power-up for the current auction. If the power-up gives coins, adds them to the wallet. The client applies all other effects.</summary>
    GameResponseBase BuyPowerUp(Player player, BuyPowerUpRequest request, DateTime now)
    {
        var currentAuction = player.Get<CurrentAuctionRecord>();
        ApiException.ThrowUnless(currentAuction.lot is not null, "No auction is being played");

        var powerUp = GetAvailablePowerUp(player, request.powerUpId, currentAuction.auctionId);
        var earlierUses = currentAuction.powerUpsUsed.GetValueOrDefault(request.powerUpId);
        PayForPowerUp(player, powerUp, earlierUses, request, now);
        currentAuction.powerUpsUsed[request.powerUpId] = earlierUses + 1;

        if (powerUp is PowerUpSCOffer coinOffer)
            player.AddToWallet(CurrencyType.SC, coinOffer.GetAmount(player.Status.level));

        // for a kick, the target is the index of the storage unit
        if (powerUp is PowerUpKick && int.TryParse(request.targetId, CultureInfo.InvariantCulture, out var unitIndex))
            currentAuction.kicks[unitIndex] = currentAuction.kicks.GetValueOrDefault(unitIndex) + 1;
        return new();
    }

    /// <summary>Returns the settings of a power-up. Refuses the request if the player can't use this power-up in the auction.</summary>
    PowerUpConfig GetAvailablePowerUp(Player player, string powerUpId, string auctionId)
    {
        var powerUp = settings.Get<SettingsPowerUpScriptable>().Data.GetConfigForPowerUp(powerUpId);
        ApiException.ThrowUnless(powerUp is { enabled: true } && IsOfferedInAuction(powerUpId, auctionId), "This auction has no such help");
        ApiException.ThrowUnless(player.Status.level >= powerUp.unlockLevel, "The player can't use this yet");
        return powerUp;
    }

    bool IsOfferedInAuction(string powerUpId, string auctionId) => GetAuction(auctionId).gameplayType.AvailablePowerUpIds.Contains(powerUpId);

    /// <summary>Takes the price of a power-up. The first use of a power-up completes the tutorial about it, and is free.</summary>
    /// <param name="earlierUses">How often the player has already used this power-up in the current auction.</param>
    void PayForPowerUp(Player player, PowerUpConfig powerUp, int earlierUses, BuyPowerUpRequest request, DateTime now)
    {
        var tutorial = GetTutorial(powerUp);
        var isInTutorial = tutorial != TutorialStageType.None && !player.Get<PlayerTutorialData>().CheckTutorialHasCompleted(tutorial);
        if (isInTutorial)
        {
            player.CompleteTutorialStage(tutorial);
            return;
        }

        // the price of a further guess rises with each use
        var price = powerUp is PowerUpRetry retry ? retry.GetCost(earlierUses) : powerUp.costData;
        var isAdForSomethingElse = price.currencySubType == CurrencyType.AD_WATCH
            && request.adControlId != AdLocationIds.GetPowerUpId(request.powerUpId);
        ApiException.ThrowUnless(!isAdForSomethingElse, "This play was for something else");
        player.PayWithCurrencyOrAd(price, request.adControlId, settings, now);
    }

    /// <summary>Returns the tutorial that explains a power-up; None if there is no such tutorial.</summary>
    static TutorialStageType GetTutorial(PowerUpConfig powerUp) => powerUp switch
    {
        PowerUpCalculator => TutorialStageType.PowerUpCalculator,
        PowerUpKick => TutorialStageType.PowerUpKick,
        PowerUpWallet => TutorialStageType.PowerUpWallet,
        _ => TutorialStageType.None,
    };

    // --- the result

    /// <summary>Settles an auction by the client's report. Wrong values are corrected instead of refused: an honest client may have miscounted, and a cheater
    /// gains nothing.</summary>
    AuctionFinishData FinishAuction(Player player, FinishAuctionRequest report, DateTime now)
    {
        var currentAuction = player.Get<CurrentAuctionRecord>();
        var gameplayData = player.Get<PlayerGameplayData>();
        var entryData = gameplayData.GetAuctionData(currentAuction.auctionId);
        var isAlreadySettled = currentAuction.settledId == report.playerAuctionId;
        if (!isAlreadySettled)
        {
            var lot = currentAuction.lot;
            if (lot is null || lot.playerAuctionId != report.playerAuctionId)
                throw ApiException.NotFound("There is no such auction");

            SettleAuction(player, GetAuction(currentAuction.auctionId), lot, report, now);
            currentAuction.settledId = lot.playerAuctionId;
            currentAuction.lot = null;
            RequireNewPayment(entryData);
        }

        return new()
        {
            changedAuctionData = entryData is null ? null : [entryData],
            auctionInvite = gameplayData.auctionInvite,
            playerPinData = currentAuction.pinId.Length > 0 ? player.GetOrAddPinState(currentAuction.pinId) : null,
            playerWallet = player.Wallet,
            playerInventory = player.Inventory,
            playerStatus = player.Status,
        };
    }

    /// <summary>Takes the money for the units that the player has won, gives the player their items, and sells those that the player leaves behind.</summary>
    void SettleAuction(Player player, SettingsAuctionData auction, AuctionUnitsData lot, FinishAuctionRequest report, DateTime now)
    {
        var isQuiz = auction.gameplayType == GameplayType.GUESS_THE_PRICE;
        var (wonUnits, paidSum) = isQuiz ? (FindCorrectlyGuessedUnits(lot, report), 0) : ChargeForUnits(player, auction, lot, report);
        var wonItems = wonUnits.SelectMany(static unit => unit.items).ToList();
        var hauledItems = MoveToStorage(player, auction, lot, wonItems, report, now);

        GiveBonusItemIfEarned(player, auction, lot, correctGuesses: wonUnits.Count, now);

        // the items from Big 5 auctions are sent home without the player's car
        var needsCar = auction.gameplayType != GameplayType.BIG_5;
        if (needsCar && wonItems.Count > 0)
            player.GetHaulShop(settings, now).CountRentedCarBucketUse();

        var valueOfRemainingItems = wonItems.Except(hauledItems).Sum(static item => item.price);
        SellRemainingItems(player, valueOfRemainingItems, report, now);

        var profit = wonItems.Sum(static item => item.price) - paidSum;
        GiveExperience(player, auction, wonUnits, profit);

        // correct guesses don't count as won units
        var wonUnitCount = isQuiz ? 0 : wonUnits.Count;
        player.ReportEvent(new AuctionFinishedEvent(auction.id, player.Get<CurrentAuctionRecord>().pinId, wonUnitCount, wonItems, profit)
        {
            HauledItems = hauledItems,
            ProfitRankAmongBidders = GetProfitRank(profit, lot, report),
        });
    }

    /// <summary>Gives the player the bonus item of a Guess the Price auction, if the player has guessed enough prices. The item takes no space in the
    /// car.</summary>
    void GiveBonusItemIfEarned(Player player, SettingsAuctionData auction, AuctionUnitsData lot, int correctGuesses, DateTime now)
    {
        var bonusSettings = auction.guessThePrice?.reward;
        if (bonusSettings is null || lot.guessThePriceReward is null)
            return;
        if (correctGuesses < bonusSettings.correctGuessesRequired)
            return;

        var bonusItem = ItemFactory.InitializeNewItem(new() { itemConfigId = lot.guessThePriceReward.itemConfigId }, settings, now);
        player.AddNewItem(bonusItem, now);
    }

    /// <summary>Returns the player's rank among the bidders by profit; 1 is the best. The server doesn't know which rival has bought a unit, so it takes the
    /// rivals' profits from the report. A cheater gains little by changing them, because the rank only matters for season tasks.</summary>
    static int GetProfitRank(int playerProfit, AuctionUnitsData lot, FinishAuctionRequest report)
    {
        var rivals = lot.units[0].bids.Keys;
        return 1 + rivals.Count(rival => report.biddersProfits.GetValueOrDefault(rival) > playerProfit);
    }

    /// <summary>Gives the player experience for the auction. It depends on the won units and their items, the profit and the used power-ups.</summary>
    void GiveExperience(Player player, SettingsAuctionData auction, List<AuctionUnitData> wonUnits, int profit)
    {
        var itemDatabase = settings.Get<DatabaseItemsScriptable>();
        var itemTypesByUnit = wonUnits.Select(unit => unit.items.Select(item => itemDatabase.GetItemById(item.itemConfigId)!.Data)).ToArray();
        var baseExperience = auction.GetBaseExperience(player.Status.level);
        var usedPowerUpCount = player.Get<CurrentAuctionRecord>().powerUpsUsed.Values.Sum();

        var earned = settings.Get<SettingsAuctionExperienceScriptable>().Data.CalculateExperience(
            itemTypesByUnit, baseExperience, profit, usedPowerUpCount, auction.gameplayType);
        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, earned.experience);
    }

    /// <summary>Returns the units of a Guess the Price auction whose price the player has guessed. The player gets their items for free.</summary>
    static List<AuctionUnitData> FindCorrectlyGuessedUnits(AuctionUnitsData lot, FinishAuctionRequest report)
    {
        var units = new List<AuctionUnitData>();
        for (var index = 0; index < lot.units.Count; index++)
        {
            if (!HasBoughtUnit(report, index))
                continue;

            // in Guess the Price, each unit contains a single item
            var price = lot.units[index].items[0].price;
            var guessedPrice = report.unitsFinalBids.ElementAtOrDefault(index);
            if (guessedPrice == price)
                units.Add(lot.units[index]);
        }

        return units;
    }

    static bool HasBoughtUnit(FinishAuctionRequest report, int unitIndex) => report.boughtUnits.ElementAtOrDefault(unitIndex) == 1;

    /// <summary>Charges the player for the units that the player has won according to the report. Skips units that the player can't afford.</summary>
    (List<AuctionUnitData> WonUnits, int PaidSum) ChargeForUnits(
        Player player, SettingsAuctionData auction, AuctionUnitsData lot, FinishAuctionRequest report)
    {
        var kicks = player.Get<CurrentAuctionRecord>().kicks;
        var wonUnits = new List<AuctionUnitData>();
        var paidSum = 0;
        for (var index = 0; index < lot.units.Count; index++)
        {
            if (!HasBoughtUnit(report, index))
                continue;

            var unit = lot.units[index];
            var reportedBid = report.unitsFinalBids.ElementAtOrDefault(index);
            var price = GetUnitPrice(auction.gameplayType, unit, reportedBid, kickedRivalCount: kicks.GetValueOrDefault(index));
            if (price > player.Wallet.Coins)
                continue;

            player.Wallet.Coins -= price;
            paidSum += price;
            wonUnits.Add(unit);
        }

        return (wonUnits, paidSum);
    }

    /// <summary>Returns what the player pays for a unit: the reported bid, but at least the lowest price that could win the unit.</summary>
    int GetUnitPrice(GameplayType gameplayType, AuctionUnitData unit, int reportedBid, int kickedRivalCount)
    {
        // the report doesn't say which rivals the player has kicked out, so this assumes those who would have bid most
        var highestRivalBid = unit.bids.Values.OrderDescending().Skip(kickedRivalCount).FirstOrDefault();
        var bidRules = settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;
        return gameplayType switch
        {
            GameplayType.BID_OR_PASS => bidRules.GetPriceInBidOrPassAuction(unit.initialValue, highestRivalBid),
            GameplayType.DUTCH => Math.Max(reportedBid, bidRules.GetLowestDutchAuctionPrice(unit.initialValue, highestRivalBid)),
            _ => Math.Max(reportedBid, bidRules.GetLowestWinningBid(unit.initialValue, highestRivalBid)),
        };
    }

    /// <summary>Moves the chosen items to the player's storage, in the chosen order, until the car or the storage is full.</summary>
    List<RuntimeItemData> MoveToStorage(Player player, SettingsAuctionData auction, AuctionUnitsData lot,
        List<RuntimeItemData> wonItems, FinishAuctionRequest report, DateTime now)
    {
        var carSlots = player.GetHaulShop(settings, now).GetCarSelectedTotalSlots(lot.createdAt, player.City);
        var freeSlots = Math.Max(0, Math.Min(carSlots, player.Inventory.GetEmptySpaces()));
        var chosenItems = report.chosenItemsData.Distinct()
            .Select(id => wonItems.Find(item => item.playerItemId == id))
            .OfType<RuntimeItemData>(); // leaves out ids that the player hasn't won

        // in Big 5 auctions, the player takes all items home, whatever the size of the car
        List<RuntimeItemData> hauledItems = auction.gameplayType == GameplayType.BIG_5 ? wonItems : [.. chosenItems.Take(freeSlots)];
        foreach (var item in hauledItems)
        {
            item.acquisitionDate = now;
            player.AddNewItem(item, now);
        }

        return hauledItems;
    }

    /// <summary>Sells the items that the player has won and doesn't take home. The player can pay with gems or an ad for a higher profit.</summary>
    void SellRemainingItems(Player player, int itemValue, FinishAuctionRequest report, DateTime now)
    {
        if (itemValue <= 0)
            return;

        // If the player can't pay for a higher profit, the items are sold for the normal profit.
        // An error would cancel the whole request, and the player would lose all items that were won in the auction.
        var haulSettings = settings.Get<SettingsHaulScriptable>().Data;
        var profitFraction = haulSettings.normalProfit;
        var gemPrice = Currencies.CreateCost(CurrencyType.HC, haulSettings.hcPrice);
        var canPayGems = player.IsNextPaymentFree || player.Wallet.CheckCost(gemPrice);
        if (report.boughtHC && canPayGems)
        {
            player.PayCosts([gemPrice]);
            profitFraction = haulSettings.hcProfit;
        }
        else if (report.boughtAD && player.TryPayWithAd(AdLocationIds.HaulSale, settings, now))
            profitFraction = haulSettings.adProfit;

        player.AddToWallet(CurrencyType.SC, LeftoverItemSaleCalculator.GetSalePrice(itemValue, profitFraction));
    }

    SettingsAuctionData GetAuction(string id) =>
        settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(id) ?? throw ApiException.NotFound("There is no such auction");

    /// <summary>The player's payment for an auction.</summary>
    /// <param name="EntriesAndCooldown">How often the player has entered this auction, including this time, and when its cooldown ends.</param>
    /// <param name="WasAlreadyPaid">True if an earlier request with the same id has paid for this entry.</param>
    /// <param name="ExpiredEntry">Another auction that the player had paid for and can no longer enter; null if there is none.</param>
    readonly record struct EntryPayment(AuctionData? EntriesAndCooldown, bool WasAlreadyPaid, AuctionData? ExpiredEntry);
}
