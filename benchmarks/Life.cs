using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>How often and how long a simulated player plays after the first hour.</summary>
/// <param name="Visits">Visits to the game on each day. <paramref name="Minutes"/> is the length of each.</param>
/// <param name="Plays">The share of the rewarded ads offered in a day that the player watches, from 0 to 1.</param>
sealed record Habit(int Visits, double Minutes, double Plays, int Days);

/// <summary>A simulated player's state at the end of a day.</summary>
/// <param name="New">Number of buildings that were built, upgraded or unlocked on this day.</param>
/// <param name="Lacking">Number of building upgrades still missing, out of those that are available up to level 40.</param>
sealed record DayEnd(int Day, int Level, int Coins, int Gems, int Auctions, int New, int Lacking, string Materials);

/// <summary>
/// Simulates a new player's first hour and the days after it, using only the server's rules. The player always takes the first possible action.
/// </summary>
sealed class Life
{
    public const double FirstHour = 60;

    /// <summary>Minutes that pass when no action is possible.</summary>
    const double Idle = 0.5;

    /// <summary>Minutes that the tutorial takes.</summary>
    public const double Led = 9;

    static readonly LifeStep[] steps = [.. Kinds.Classes
        .Select(static type => type.GetProperty(nameof(CitySteps.Steps), typeof(IEnumerable<LifeStep>))?.GetValue(null)).OfType<IEnumerable<LifeStep>>()
        .SelectMany(static steps => steps).OrderBy(static step => step.Order)];

    /// <summary>
    /// What all rewarded ads of a day bring, except those that double a reward: coins, measured in average auctions of the player's level, and gems.
    /// </summary>
    const double PlayedAuctions = 0.5, PlayedGems = 5;

    /// <summary>Hours of the day: when the first hour of play begins, and between which hours the later visits lie.</summary>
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

    /// <summary>Everything new that the player got, with the time and the minutes played until then.</summary>
    public List<(DateTime Time, double Minute, string What)> Diary { get; } = [];

    /// <summary>Coins that the player collected from the city at once, with the level at that time.</summary>
    public List<(int Level, int Coins)> Incomes { get; } = [];

    /// <summary>Rewards that the player doubled by watching an ad. The coins are measured in average auctions.</summary>
    public List<(double Auctions, int Gems, int Energy)> Doubled { get; } = [];

    public List<DayEnd> Days { get; } = [];

    public int LevelAfterFirstHour { get; private set; }

    public int AuctionsInFirstHour { get; private set; }

    public int Auctions { get; set; }

    /// <summary>The most coins that the player had left after a visit, measured in average auctions of the player's level.</summary>
    public double MostLeft { get; private set; }

    /// <summary>The longest time in the first hour without anything new, in minutes.</summary>
    public double LongestWait => LongestGap([0, .. Diary.Select(static entry => entry.Minute).Where(static minute => minute < FirstHour), FirstHour]);

    /// <summary>The longest time in the whole simulation without anything new, in days.</summary>
    public double LongestDays => LongestGap([.. Diary.Select(static entry => entry.Time.ToOADate()), Now.ToOADate()]);

    public DateTime Now { get; private set; } = new(2030, 5, 1, Start, 0, 0, DateTimeKind.Utc);

    /// <summary>Plays the tutorial and the rest of the first hour, then the days that <paramref name="habit"/> describes, if it isn't null.</summary>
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

    /// <summary>Experience that the last auction brought.</summary>
    public int AuctionExperience { get; set; }

    /// <summary>Returns all experience that the player has gained since the start.</summary>
    public int GetExperience() => Settings.Get<SettingsPlayerLevelScriptable>().Data.tiersXpPerLevel.Where(tier => tier.level > 1 && tier.level <= Player.Status.level).Sum(static tier => tier.xp) + (int)Player.Status.experience;

    /// <summary>Returns the id of the player's building of this type, or null if there is none that works.</summary>
    public string? FindWorking(BuildingType type) => Player.City.buildingsData.Find(building => building.buildingType == type && building.cityBuildingStatus == BuildingStatus.NORMAL)?.playerBuildingId;

    /// <summary>Coins that an average auction of the player's level brings.</summary>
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

    /// <summary>Gives a reward a second time if an ad is offered for it and the player watches ads.</summary>
    public void Double(string place, IReadOnlyCollection<RewardValueData> gain)
    {
        if (!watchesPlays || !Player.TryPayWithAd(place, Settings, Now))
            return;
        Doubled.Add((Of(CurrencyType.SC) / Earnings, Of(CurrencyType.HC), Of(CurrencyType.ENERGY)));
        Player.Give(gain, Settings, Now);

        int Of(CurrencyType kind) => gain.Where(reward => reward.rewardSubType == kind).Sum(static reward => reward.value);
    }

    /// <summary>Adds an entry to the diary: something was built, upgraded or unlocked.</summary>
    public void Note(string what) => Diary.Add((Now, minute, $"{what,-32} {Player.Wallet.sc,7} coins, {Player.Wallet.energy,3} energy, level {Player.Status.level}"));

    /// <summary>Stores the minute in which something happened for the first time.</summary>
    public void Mark(string what) => firsts.TryAdd(what, minute);

    /// <summary>Returns the minute in which something first happened, or the end of the first hour if it never did.</summary>
    public double FirstOf(string what) => Math.Min(FirstHour, firsts.GetValueOrDefault(what, FirstHour));

    public void Spend(double minutes) => (minute, Now) = (minute + minutes, Now.AddMinutes(minutes));

    /// <summary>Returns this player's object of type T, in which a class of actions keeps its state. It is created from the settings on first use.</summary>
    public T Get<T>() where T : class
    {
        if (!parts.TryGetValue(typeof(T), out var part))
            parts[typeof(T)] = part = Activator.CreateInstance(typeof(T), Settings)!;
        return (T)part;
    }

    /// <summary>Coins that the player keeps for bidding in the next auction.</summary>
    public int Purse { get; set; } = 450;

    /// <summary>Returns whether the player can pay these costs and still has enough coins for the next auction.</summary>
    public bool CanSpare(IEnumerable<CostData> costs) => costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0) <= Player.Wallet.sc - Purse;

    /// <summary>Tries all actions that handle new items, after an auction.</summary>
    public void ComeHome()
    {
        foreach (var step in steps)
            if (step.IsForFinds)
                step.Try(this);
    }

    /// <summary>Sends a request to the server and lets the given minutes pass. Returns false if the server refuses it.</summary>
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

    /// <summary>Returns the server's response, or null if the server refuses the request.</summary>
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
