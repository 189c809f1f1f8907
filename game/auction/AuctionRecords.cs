namespace Vantor.Analytics.List;

public static class AuctionStarted
{
    public const string ANALYTIC_NAME = "auction_started";

    public static AnalyticsData GetAnalytics(SettingsAuctionData auction, RuntimeGameplayData gameplay,
        EconomyConfigData economy, List<GameplayUnitModel> units) =>
        new(ANALYTIC_NAME, CreateAuctionParameters(auction)
            .With("qtd_storages", units.Count)
            .AddGameplayEntranceCost(auction, gameplay, economy)
            .With("storage_value", FormatUnitValues(units)));

    internal static AnalyticsParameters CreateAuctionParameters(SettingsAuctionData auction) => new AnalyticsParameters()
        .AddEventTime()
        .With("auction_id", auction.id)
        .With("auction_type", auction.gameplayType.ToString().ToLowerInvariant());

    internal static string FormatUnitValues(List<GameplayUnitModel> units) =>
        AnalyticsHelper.FormatList(units.ConvertAll(static unit => unit.GetTotalValue(useFullPrice: false)));
}

public static class GuessThePriceStarted
{
    public const string ANALYTIC_NAME = "guess_the_price_started";

    public static AnalyticsData GetAnalytics(SettingsAuctionData auction, RuntimeGameplayData gameplay, EconomyConfigData economy) =>
        new(ANALYTIC_NAME, new AnalyticsParameters()
            .AddEventTime()
            .With("guess_the_price_id", auction.id)
            .AddGameplayEntranceCost(auction, gameplay, economy));
}

public static class AuctionFinished
{
    public const string ANALYTIC_NAME = "auction_finished";

    static readonly (string Key, string[] PowerUps)[] powerUpKeys =
    [
        ("kicks_used", ["kick", "expellerBoot", "kickBig5"]), ("calcs_used", ["calculator"]), ("sc_offers_used", ["scOffer"]), ("wallets_used", ["wallet"]),
        ("experts_used", ["expertTip"]), ("minus_two_used", ["minusTwo"]), ("swaps_used", ["swap"]), ("retries_used", ["retry"]),
    ];

    public static AnalyticsData GetAnalytics(SettingsAuctionData auction, List<GameplayUnitModel> units, RuntimeGameplayData gameplay)
    {
        var parameters = AuctionStarted.CreateAuctionParameters(auction)
            .With("qtd_storages", units.Count)
            .With("storage_value", AuctionStarted.FormatUnitValues(units));

        // a price quiz has no bids
        if (auction.gameplayType != GameplayType.GUESS_THE_PRICE)
            parameters.With("max_bid", AnalyticsHelper.FormatList(units.ConvertAll(static unit => ((ClassicAuctionUnitModel)unit).playerMaxBid)));

        AddResults(parameters, units, gameplay);
        foreach (var (key, powerUps) in powerUpKeys)
            parameters.With(key, gameplay.GetTotalPowerUpsUsedOfTypes(powerUps));

        AddRivals(parameters, gameplay);
        return new(ANALYTIC_NAME, parameters);
    }

    /// <summary>Adds the moods of the rivals, if there were any, and whether one of them has kicked the player out of the bidding.</summary>
    static void AddRivals(AnalyticsParameters parameters, RuntimeGameplayData gameplay)
    {
        if (HasRivals(gameplay))
        {
            // analytics calls the moods "postures"
            var moods = gameplay.botsMoodData.Select(static mood => mood.type.ToString());
            parameters.With("postures", AnalyticsHelper.FormatList(moods));
        }

        parameters.With("is_kicked_out", gameplay.botUsedKick).With("kick_retried", gameplay.usedKickRetry);
    }

    /// <summary>Returns false for a price quiz, which is the only kind of auction without rivals.</summary>
    static bool HasRivals(RuntimeGameplayData gameplay) => gameplay.gameplayStrategy?.HasBots() != false;

    static void AddResults(AnalyticsParameters parameters, List<GameplayUnitModel> units, RuntimeGameplayData gameplay)
    {
        // the results are sorted by profit
        var bestResult = gameplay.GetBidderResults()[0];
        var duration = GameTimeController.GetServerCurrentTime() - gameplay.auctionStartTime;
        var collectionItemCount = units.Sum(static unit => unit.itemsData.Count(static item => item.Definition.HasCollection()));
        parameters
            .With("won_auction", bestResult.isPlayer)
            .With("profit", gameplay.GetPlayerResult()!.profit)
            .With("XP_earned", gameplay.gainedExperience)
            .With("session_seconds", (long)duration.TotalSeconds)
            .With("items_inspected", gameplay.totalItemsInspected)
            .With("collection_items_spawned", collectionItemCount)
            .With("storages_won", units.Count(static unit => unit.IsOwnedByPlayer()));
    }
}

public static class GuessThePriceFinished
{
    public const string ANALYTIC_NAME = "guess_the_price_finished";

    public static AnalyticsData GetAnalytics(SettingsAuctionData auction, RuntimeGameplayData gameplay, GuessThePriceData quiz) =>
        new(ANALYTIC_NAME, new AnalyticsParameters()
            .AddEventTime()
            .With("guess_the_price_id", auction.id)
            .With("wrong_guesses", quiz.wrongGuesses)
            .With("correct_guesses", quiz.correctGuesses)
            .With("skipped_guesses", quiz.skippedGuesses)
            .With("won_bonus_item", AnalyticsHelper.FormatBool(quiz.HasWonBonusItem()))
            .With("reward_amount", gameplay.GetBidderResults()[0].profit));
}

public static class HaulItemsCollected
{
    public const string ANALYTIC_NAME = "haul_items_collected";

    /// <param name="storageLevel">The level of the storage building.</param>
    public static AnalyticsData GetAnalytics(OnHaulChoiceFinished haul, int emptySpaces, int storageLevel) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("building_level", storageLevel)
        .With("slots_available", emptySpaces)
        .With("SC_earned", haul.profit)
        .With("car_selected", haul.carSelected.haulShopCarConfigId)
        .With("car_level", haul.carSelected.GetLevelCar())
        .With("haul_slots", GetHaulItemsCods(haul.itemsOnCar))
        .With("profit_option_chosen", haul.usedChoice)
        .With("items_taken", haul.itemsOnCar.Length)
        .With("collection_items_taken", haul.itemsOnCar.Count(static item => item.Definition.HasCollection())));

    public static string GetHaulItemsCods(RuntimeItemData[] items) => string.Join(',', items.Select(AnalyticsHelper.GetItemCod));
}
