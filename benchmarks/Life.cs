using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>How somebody plays on after his first hour.</summary>
/// <param name="Visits">On each day, so many minutes each.</param>
/// <param name="Plays">The share of a day's plays that he watches.</param>
sealed record Habit(int Visits, double Minutes, double Plays, int Days);

/// <summary>How a player stands at the end of a day.</summary>
/// <param name="New">What stood, rose or opened on it.</param>
/// <param name="Lacking">Raises of his buildings that the levels up to 40 open.</param>
sealed record DayEnd(int Day, int Level, int Coins, int Gems, int Auctions, int New, int Lacking, string Materials);

/// <summary>A new player's first hour and the days after it, played by the server's rules alone. He does the first thing that he can, and so on.</summary>
sealed class Life
{
    public const double FirstHour = 60;

    /// <summary>Minutes that he looks around when there is nothing to do.</summary>
    const double Idle = 0.5;

    /// <summary>Minutes that a guide takes.</summary>
    public const double Led = 9;

    static readonly LifeStep[] steps = [.. Kinds.Classes
        .Select(static type => type.GetProperty(nameof(CitySteps.Steps), typeof(IEnumerable<LifeStep>))?.GetValue(null)).OfType<IEnumerable<LifeStep>>()
        .SelectMany(static steps => steps).OrderBy(static step => step.Order)];

    /// <summary>What all plays of a day bring, besides those that double something: coins, in average auctions of the player's level, and gems.</summary>
    const double PlayedAuctions = 0.5, PlayedGems = 5;

    /// <summary>When the first hour begins, and between which hours of a day he comes back.</summary>
    const int Start = 8, FirstVisit = 12, LastVisit = 22;

    readonly Family[] families = [.. Families.Create(Shared.Settings)];
    readonly Dictionary<string, Operation> operations;
    readonly Dictionary<string, double> firsts = [];
    readonly Dictionary<Type, object> parts = [];
    readonly Refills refills = new(Shared.Settings);
    readonly bool watchesPlays;
    double minute;

    public Settings Settings => Shared.Settings;
    public Player Player { get; }

    /// <summary>Whatever was new, and when.</summary>
    public List<(DateTime Time, double Minute, string What)> Diary { get; } = [];

    /// <summary>What he took out of his city at once, and at which level.</summary>
    public List<(int Level, int Coins)> Incomes { get; } = [];

    /// <summary>What plays have doubled.</summary>
    public List<(double Auctions, int Gems, int Energy)> Doubled { get; } = [];

    public List<DayEnd> Days { get; } = [];

    public int LevelAfterFirstHour { get; private set; }

    public int AuctionsInFirstHour { get; private set; }

    public int Auctions { get; set; }

    /// <summary>The most coins that he had left after a visit, in average auctions of his level.</summary>
    public double MostLeft { get; private set; }

    /// <summary>The longest time of his first hour in which nothing was new, in minutes.</summary>
    public double LongestWait => LongestGap([0, .. Diary.Select(static entry => entry.Minute).Where(static minute => minute < FirstHour), FirstHour]);

    /// <summary>The same of his life, in days.</summary>
    public double LongestDays => LongestGap([.. Diary.Select(static entry => entry.Time.ToOADate()), Now.ToOADate()]);

    public DateTime Now { get; private set; } = new(2030, 5, 1, Start, 0, 0, DateTimeKind.Utc);

    /// <summary>A guide takes him through his first minutes: he owns nothing but what his first auctions bring.</summary>
    public Life(int seed, Habit? habit = null)
    {
        watchesPlays = habit is not null;
        operations = families.SelectMany(static family => family.Operations).ToDictionary(static operation => operation.Path);
        var folder = Directory.CreateTempSubdirectory("life-");
        using (var store = new Store(Path.Combine(folder.FullName, "players.db")))
        {
            Player = new Player("ada", store, seed);
            new NewPlayers(Settings, hasGuide: true).Begin(Player, Now);
            AuctionSteps.GoToGarage(this);
            CitySteps.Mend(this);
            AuctionSteps.GoToAuction(this);
            Spend(Led - minute);
            Stay(FirstHour);
            (LevelAfterFirstHour, AuctionsInFirstHour) = (Player.Status.level, Auctions);
            if (habit is not null)
                LiveOn(habit);
        }
        folder.Delete(recursive: true);
    }

    void LiveOn(Habit habit)
    {
        var last = Settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel();
        for (var day = 1; day <= habit.Days && Player.Status.level < last; day++)
        {
            var (auctions, known) = (Auctions, Diary.Count);
            if (day > 1)
            {
                Player.AddToWallet(CurrencyType.SC, (int)Math.Ceiling(habit.Plays * PlayedAuctions * Earnings));
                Player.AddToWallet(CurrencyType.HC, (int)Math.Ceiling(habit.Plays * PlayedGems));
            }
            for (var visit = 0; visit < habit.Visits; visit++)
            {
                Now = Now.Date.AddHours(FirstVisit + (LastVisit - FirstVisit) * visit / Math.Max(1, habit.Visits - 1));
                Stay(minute + habit.Minutes);
                MostLeft = Math.Max(MostLeft, Player.Wallet.sc / Earnings);
            }
            Days.Add(new(day, Player.Status.level, Player.Wallet.sc, Player.Wallet.hc, Auctions - auctions, Diary.Count - known, CitySteps.CountLacking(this),
                string.Join(' ', Player.Wallet.materialsWallet.materialsData.Select(static one => $"{one.currencyType} {one.value}"))));
            Now = Now.Date.AddDays(1);
        }
    }

    /// <summary>The experience of his last auction.</summary>
    public int AuctionExperience { get; set; }

    /// <summary>All that he has gained since he began.</summary>
    public int GetExperience() => Settings.Get<SettingsPlayerLevelScriptable>().Data.tiersXpPerLevel.Where(tier => tier.level > 1 && tier.level <= Player.Status.level).Sum(static tier => tier.xp) + (int)Player.Status.experience;

    /// <summary>His building of a type, when he can go in.</summary>
    public string? FindWorking(BuildingType type) => Player.City.buildingsData.Find(building => building.buildingType == type && building.cityBuildingStatus == BuildingStatus.NORMAL)?.playerBuildingId;

    /// <summary>What an average auction of his level brings.</summary>
    public double Earnings => AverageAuction.GetEarnings(Settings.Get<DatabaseAuctionsScriptable>(), Player.Status.level);

    static double LongestGap(double[] times) => times.Zip(times.Skip(1)).Max(static pair => pair.Second - pair.First);

    void Stay(double end)
    {
        while (minute < end)
            Act();
    }

    void Act()
    {
        var (begun, level) = (minute, Player.Status.level);
        if (!Array.Exists(steps, step => step.Try(this)) && minute < begun + Idle)
            Spend(begun + Idle - minute);
        while (++level <= Player.Status.level)
        {
            var rewards = Settings.Get<SettingsPlayerLevelScriptable>().Data.GetRewards(level);
            Player.Give(rewards, Settings, Now);
            if (PlayerLevelData.IsDoubled(level, Settings.Get<SettingsGlobalAdsScriptable>().Data))
                Double(AdLocations.Level, rewards);
        }
    }

    /// <summary>What he has just gained comes once more, if a play is offered for it.</summary>
    public void Double(string place, IReadOnlyCollection<RewardValueData> gain)
    {
        if (!watchesPlays || !Player.TryPayWithAd(place, Settings, Now))
            return;
        Doubled.Add((Of(CurrencyType.SC) / Earnings, Of(CurrencyType.HC), Of(CurrencyType.ENERGY)));
        Player.Give(gain, Settings, Now);

        int Of(CurrencyType kind) => gain.Where(reward => reward.rewardSubType == kind).Sum(static reward => reward.value);
    }

    /// <summary>Something new: it stands, has risen or is open.</summary>
    public void Note(string what) => Diary.Add((Now, minute, $"{what,-32} {Player.Wallet.sc,7} coins, {Player.Wallet.energy,3} energy, level {Player.Status.level}"));

    /// <summary>Remembers when something happened for the first time.</summary>
    public void Mark(string what) => firsts.TryAdd(what, minute);

    /// <summary>The minute in which something happened first; the last one of the first hour for what never did.</summary>
    public double FirstOf(string what) => Math.Min(FirstHour, firsts.GetValueOrDefault(what, FirstHour));

    public void Spend(double minutes) => (minute, Now) = (minute + minutes, Now.AddMinutes(minutes));

    /// <summary>What a step remembers of this player; it is made from the settings.</summary>
    public T Get<T>() where T : class
    {
        if (!parts.TryGetValue(typeof(T), out var part))
            parts[typeof(T)] = part = Activator.CreateInstance(typeof(T), Settings)!;
        return (T)part;
    }

    /// <summary>Coins that he keeps for the next auction.</summary>
    public int Purse { get; set; } = 450;

    /// <summary>He keeps enough for his next bids.</summary>
    public bool CanSpare(IEnumerable<CostData> costs) => costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0) <= Player.Wallet.sc - Purse;

    /// <summary>He is back with what he has won.</summary>
    public void ComeHome()
    {
        foreach (var step in steps)
            if (step.IsForFinds)
                step.Try(this);
    }

    /// <summary>Asks the server for something that takes him some minutes; false when it refuses.</summary>
    public bool Try(EndpointType endpoint, object body, double minutes, string? what = null)
    {
        var wallet = GameJson.Write(Player.Wallet);
        if (Ask(endpoint, body, []) is null)
        {
            Player.Set(GameJson.Read<PlayerWalletData>(wallet)!);
            return false;
        }
        Spend(minutes);
        if (what is not null)
            Note(what);
        return true;
    }

    /// <summary>What the server answers; null when it refuses.</summary>
    public object? Ask(EndpointType endpoint, object? body, HeaderDictionary headers)
    {
        try
        {
            return refills.Around(Player, Now, () => families.Around(Player, Now, () =>
                operations[EndpointPaths.Of(endpoint)!].Answer(Player, new Call(headers, body is null ? [] : Encoding.UTF8.GetBytes(GameJson.Write(body)), Now))));
        }
        catch (Refusal)
        {
            return null;
        }
    }
}
