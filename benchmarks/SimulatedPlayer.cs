using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>How often and how long a simulated player plays after the first hour.</summary>
/// <param name="VisitsPerDay">How often the player plays each day. <paramref name="MinutesPerVisit"/> says how long.</param>
/// <param name="WatchedAdFraction">The fraction of the offered rewarded ads that the player watches, from 0 to 1.</param>
sealed record PlayingHabits(int VisitsPerDay, double MinutesPerVisit, double WatchedAdFraction, int DayCount);

/// <summary>A simulated player's state at the end of a day.</summary>
/// <param name="NewEntries">How many buildings were built, upgraded or unlocked on this day.</param>
/// <param name="MissingUpgrades">How many building upgrades are still missing, of all that are available up to level 40.</param>
sealed record DaySummary(int Day, int Level, int Coins, int Gems, int Auctions, int NewEntries, int MissingUpgrades, string Materials);

/// <summary>
/// Simulates a new player's first hour and the days after it, using only the server's rules. The player always takes the first possible action.
/// </summary>
sealed class SimulatedPlayer
{
    public const double FirstHourMinutes = 60;

    /// <summary>The minutes that pass when no action is possible.</summary>
    const double IdleMinutes = 0.5;

    /// <summary>The minutes that the tutorial takes.</summary>
    public const double TutorialMinutes = 9;

    static readonly SimulatedPlayerAction[] allActions = [.. ImplementationFinder.AllClasses
        .Select(static type => type.GetProperty(nameof(CityPlayerActions.Steps), typeof(IEnumerable<SimulatedPlayerAction>))?.GetValue(null))
        .OfType<IEnumerable<SimulatedPlayerAction>>()
        .SelectMany(static steps => steps).OrderBy(static step => step.Order)];

    /// <summary>What all rewarded ads of a day give, except those that double a reward: coins, measured in profits of average auctions, and gems.</summary>
    const double DailyAdAuctions = 0.5, DailyAdGems = 5;

    /// <summary>The hour at which the first hour of play begins, and the hours between which the later visits lie.</summary>
    const int StartHour = 8, FirstVisitHour = 12, LastVisitHour = 22;

    readonly FeatureEndpoints[] endpoints = [.. EndpointPipeline.CreateEndpoints(BenchmarkSettings.Settings)];
    readonly Dictionary<string, ApiOperation> operations;
    readonly Dictionary<string, double> firstMinutes = [];
    readonly Dictionary<Type, object> actionStates = [];
    readonly EnergyRefillMiddleware refillMiddleware = new(BenchmarkSettings.Settings);
    readonly bool watchesAds;
    double playedMinutes;

    public Settings Settings => BenchmarkSettings.Settings;
    public Player Player { get; }

    /// <summary>Everything new that the player has built, upgraded or unlocked, with the time and the minutes played until then.</summary>
    public List<(DateTime Time, double Minute, string What)> Diary { get; } = [];

    /// <summary>The coins that the player collected from the whole city at once, with the player's level at that time.</summary>
    public List<(int Level, int Coins)> CollectedIncomes { get; } = [];

    /// <summary>The rewards that the player doubled by watching an ad. Coins are measured in profits of average auctions.</summary>
    public List<(double Auctions, int Gems, int Energy)> DoubledRewards { get; } = [];

    public List<DaySummary> Days { get; } = [];

    public int LevelAfterFirstHour { get; private set; }

    public int AuctionsInFirstHour { get; private set; }

    public int AuctionCount { get; set; }

    /// <summary>The most coins that the player had left after a visit, measured in profits of average auctions.</summary>
    public double MaxCoinsLeft { get; private set; }

    /// <summary>The longest time in the first hour without anything new, in minutes.</summary>
    public double LongestWaitMinutes =>
        GetLongestGap([0, .. Diary.Select(static entry => entry.Minute).Where(static minute => minute < FirstHourMinutes), FirstHourMinutes]);

    /// <summary>The longest time in the whole simulation without anything new, in days.</summary>
    public double LongestWaitDays => GetLongestGap([.. Diary.Select(static entry => entry.Time.ToOADate()), Now.ToOADate()]);

    public DateTime Now { get; private set; } = new(2030, 5, 1, StartHour, 0, 0, DateTimeKind.Utc);

    /// <summary>Plays the tutorial and the rest of the first hour. If <paramref name="habits"/> isn't null, also plays the following days.</summary>
    public SimulatedPlayer(int seed, PlayingHabits? habits = null)
    {
        watchesAds = habits is not null;
        operations = endpoints.SelectMany(static feature => feature.Operations).ToDictionary(static operation => operation.Path);
        using var database = new TemporaryDatabase();
        Player = database.CreatePlayer(seed);
        new NewPlayerFactory(Settings, hasTutorial: true).CreatePlayerIfMissing(Player, Now);

        PlayTutorial();
        PlayUntil(FirstHourMinutes);
        LevelAfterFirstHour = Player.Status.level;
        AuctionsInFirstHour = AuctionCount;

        if (habits is not null)
            PlayDays(habits);
    }

    void PlayTutorial()
    {
        AuctionPlayerActions.PlayFirstAuction(this);
        CityPlayerActions.RepairBuilding(this);
        AuctionPlayerActions.PlayAuction(this);
        PassMinutes(TutorialMinutes - playedMinutes);
    }

    /// <summary>Plays the given number of days, or fewer if the player reaches the highest level before.</summary>
    void PlayDays(PlayingHabits habits)
    {
        var maxLevel = Settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel();
        for (var day = 1; day <= habits.DayCount && Player.Status.level < maxLevel; day++)
        {
            var previousAuctions = AuctionCount;
            var previousEntries = Diary.Count;
            if (day > 1)
                WatchAds(habits.WatchedAdFraction);
            for (var visit = 0; visit < habits.VisitsPerDay; visit++)
                PlayVisit(visit, habits);

            Days.Add(SummarizeDay(day, AuctionCount - previousAuctions, Diary.Count - previousEntries));
            Now = Now.Date.AddDays(1);
        }
    }

    /// <summary>Gives the player what the rewarded ads of a day bring on average.</summary>
    void WatchAds(double watchedFraction)
    {
        Player.AddToWallet(CurrencyType.SC, (int)Math.Ceiling(watchedFraction * DailyAdAuctions * AverageAuctionEarnings));
        Player.AddToWallet(CurrencyType.HC, (int)Math.Ceiling(watchedFraction * DailyAdGems));
    }

    /// <param name="visit">The number of this visit on its day, from 0 on. All visits of a day are spread evenly between noon and the evening.</param>
    void PlayVisit(int visit, PlayingHabits habits)
    {
        Now = Now.Date.AddHours(FirstVisitHour + (LastVisitHour - FirstVisitHour) * visit / Math.Max(1, habits.VisitsPerDay - 1));
        PlayUntil(playedMinutes + habits.MinutesPerVisit);
        MaxCoinsLeft = Math.Max(MaxCoinsLeft, Player.Wallet.Coins / AverageAuctionEarnings);
    }

    DaySummary SummarizeDay(int day, int auctions, int newEntries)
    {
        var materials = Player.Wallet.materialsWallet.materialsData.Select(static material => $"{material.currencyType} {material.value}");
        return new(day, Player.Status.level, Player.Wallet.Coins, Player.Wallet.Gems, auctions, newEntries,
            CityPlayerActions.CountMissingUpgrades(this), string.Join(' ', materials));
    }

    /// <summary>The experience that the last auction brought.</summary>
    public int AuctionExperience { get; set; }

    /// <summary>Returns all experience that the player has gained since the start.</summary>
    public int GetExperience()
    {
        var reachedLevels = Settings.Get<SettingsPlayerLevelScriptable>().Data.tiersXpPerLevel
            .Where(tier => tier.level > 1 && tier.level <= Player.Status.level);
        return reachedLevels.Sum(static tier => tier.xp) + (int)Player.Status.experience;
    }

    /// <summary>Returns the id of the player's building of this type; null if there is none that works.</summary>
    public string? FindWorkingBuildingId(BuildingType type) =>
        Player.City.buildingsData.Find(building => building.buildingType == type && building.cityBuildingStatus == BuildingStatus.NORMAL)?.playerBuildingId;

    /// <summary>The coins that the player earns in an average auction at the current level.</summary>
    public double AverageAuctionEarnings => Settings.GetAuctionProfit(Player.Status.level);

    static double GetLongestGap(double[] times) => times.Zip(times.Skip(1)).Max(static pair => pair.Second - pair.First);

    void PlayUntil(double end)
    {
        while (playedMinutes < end)
            PlayNextAction();
    }

    /// <summary>Takes the first possible action. If none is possible, waits for a while. Then gives the rewards of new levels.</summary>
    void PlayNextAction()
    {
        var startMinute = playedMinutes;
        var previousLevel = Player.Status.level;
        var hasActed = Array.Exists(allActions, action => action.TryAction(this));

        // actions that were tried without success may have taken some of the time already
        var remainingIdleMinutes = startMinute + IdleMinutes - playedMinutes;
        if (!hasActed && remainingIdleMinutes > 0)
            PassMinutes(remainingIdleMinutes);

        for (var level = previousLevel + 1; level <= Player.Status.level; level++)
            GiveLevelRewards(level);
    }

    void GiveLevelRewards(int level)
    {
        var rewards = Settings.Get<SettingsPlayerLevelScriptable>().Data.GetRewards(level);
        Player.GiveRewards(rewards, Settings, Now);
        if (PlayerLevelData.CanDoubleRewardsWithAd(level, Settings.Get<SettingsGlobalAdsScriptable>().Data))
            DoubleWithAd(AdLocationIds.LevelUpReward, rewards);
    }

    /// <summary>Gives a reward a second time, if an ad is offered for it and the player watches ads.</summary>
    public void DoubleWithAd(string adLocation, IReadOnlyCollection<RewardValueData> rewards)
    {
        if (!watchesAds || !Player.TryPayWithAd(adLocation, Settings, Now))
            return;

        var coinsInAuctionProfits = GetAmount(CurrencyType.SC) / AverageAuctionEarnings;
        DoubledRewards.Add((coinsInAuctionProfits, GetAmount(CurrencyType.HC), GetAmount(CurrencyType.ENERGY)));
        Player.GiveRewards(rewards, Settings, Now);

        int GetAmount(CurrencyType currency) => rewards.Where(reward => reward.rewardSubType == currency).Sum(static reward => reward.value);
    }

    /// <summary>Adds an entry to the diary: something was built, upgraded or unlocked.</summary>
    public void AddToDiary(string description) =>
        Diary.Add((Now, playedMinutes, $"{description,-32} {Player.Wallet.Coins,7} coins, {Player.Wallet.energy,3} energy, level {Player.Status.level}"));

    /// <summary>Stores the minute in which something happened for the first time.</summary>
    public void StoreFirstTime(string entry) => firstMinutes.TryAdd(entry, playedMinutes);

    /// <summary>Returns the minute in which something happened for the first time. If it never did, returns the end of the first hour.</summary>
    public double GetFirstMinute(string entry) => Math.Min(FirstHourMinutes, firstMinutes.GetValueOrDefault(entry, FirstHourMinutes));

    public void PassMinutes(double minutes)
    {
        playedMinutes += minutes;
        Now = Now.AddMinutes(minutes);
    }

    /// <summary>Returns the object in which a class of actions stores its state for this player. The first call creates it.</summary>
    public T GetState<T>() where T : class
    {
        if (!actionStates.TryGetValue(typeof(T), out var state))
            actionStates[typeof(T)] = state = Activator.CreateInstance(typeof(T), Settings)!;
        return (T)state;
    }

    /// <summary>The coins that the player keeps for bidding in the next auction.</summary>
    int reservedCoins = 450;

    /// <summary>Makes the player keep at least this many coins for bidding in the next auction.</summary>
    public void ReserveCoinsForBidding(int coins) => reservedCoins = Math.Max(reservedCoins, coins);

    /// <summary>Returns whether the player can pay these costs and still has enough coins for the next auction.</summary>
    public bool CanAfford(IEnumerable<CostData> costs) =>
        costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0) <= Player.Wallet.Coins - reservedCoins;

    /// <summary>Tries all actions that handle new items, after an auction.</summary>
    public void HandleNewItems()
    {
        foreach (var step in allActions)
            if (step.HandlesNewItems)
                step.TryAction(this);
    }

    /// <summary>Sends a request to the server and lets the given minutes pass. Returns false if the server refuses it.</summary>
    public bool TryRequest(OperationPath operation, object body, double minutes, string? diaryEntry = null)
    {
        var previousWallet = GameJson.Serialize(Player.Wallet);
        var isRefused = SendRequest(operation, body) is null;
        if (isRefused)
        {
            // a refused request may already have taken a part of its price
            Player.Set(GameJson.Deserialize<PlayerWalletData>(previousWallet)!);
            return false;
        }

        PassMinutes(minutes);
        if (diaryEntry is not null)
            AddToDiary(diaryEntry);
        return true;
    }

    /// <summary>Returns the server's response; null if the server refuses the request.</summary>
    public object? SendRequest(OperationPath operation, object? body = null, HeaderDictionary? headers = null)
    {
        try
        {
            return refillMiddleware.RefillEnergyAndRunOperation(Player, Now,
                () => endpoints.RunOperationWithFeatureUpdates(Player, Now, RunOperation));
        }
        catch (ApiException)
        {
            return null;
        }

        object RunOperation()
        {
            byte[] bodyBytes = body is null ? [] : Encoding.UTF8.GetBytes(GameJson.Serialize(body));
            return operations[operation.UrlPath].Handler(Player, new ApiRequest(headers ?? [], bodyBytes, Now));
        }
    }
}
