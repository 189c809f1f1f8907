using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>A new player's first hour, played by the server's rules alone. He does the first thing that he can, and so on.</summary>
sealed class FirstHour
{
    public const double Length = 60;

    /// <summary>Minutes that he looks around when there is nothing to do.</summary>
    const double Idle = 0.5;

    /// <summary>Coins that he keeps for the next auction.</summary>
    public const int SmallestBid = 450;

    static readonly HourStep[] steps = [.. Kinds.Classes
        .Select(static type => type.GetProperty(nameof(CitySteps.Steps), typeof(IEnumerable<HourStep>))?.GetValue(null)).OfType<IEnumerable<HourStep>>()
        .SelectMany(static steps => steps).OrderBy(static step => step.Order)];

    readonly Family[] families;
    readonly Dictionary<string, Operation> operations;
    readonly Dictionary<string, double> firsts = [];
    readonly Dictionary<Type, object> parts = [];
    readonly Refills refills;
    readonly DateTime start = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
    double minute;

    public Settings Settings { get; } = new(Path.Combine(AppContext.BaseDirectory, "content"));
    public Player Player { get; }

    /// <summary>What happened, by minute.</summary>
    public List<(double Minute, string What)> Diary { get; } = [];

    /// <summary>The longest time in which nothing new stood, rose or opened.</summary>
    public double LongestWait => Diary.Select(static entry => entry.Minute).Append(Length).Zip([0, .. Diary.Select(static entry => entry.Minute)]).Max(static pair => pair.First - pair.Second);

    public DateTime Now => start.AddMinutes(minute);

    public FirstHour(int seed)
    {
        Settings.Prepare();
        families = [.. Families.Create(Settings)];
        operations = families.SelectMany(static family => family.Operations).ToDictionary(static operation => operation.Path);
        refills = new Refills(Settings);
        var folder = Directory.CreateTempSubdirectory("hour-");
        using (var store = new Store(Path.Combine(folder.FullName, "players.db")))
        {
            Player = new Player("ada", store, new Random(seed));
            new NewPlayers(Settings).Begin(Player, Now);
            minute = Idle;
            while (minute < Length)
                Act();
        }
        folder.Delete(recursive: true);
    }

    void Act()
    {
        var (begun, level) = (minute, Player.Status.level);
        if (!Array.Exists(steps, step => step.Try(this)))
            minute = Math.Max(minute, begun + Idle);
        for (; level < Player.Status.level; level++)
        {
            Player.Give(Settings.Get<SettingsPlayerLevelScriptable>().Data.levelReward.FirstOrDefault(reward => reward.level == level + 1)?.rewardsData ?? [], Settings, Now);
            Note($"level {level + 1}");
        }
    }

    public void Note(string what) => Diary.Add((minute, $"{what,-32} {Player.Wallet.sc,6} coins, {Player.Wallet.energy,3} energy, level {Player.Status.level}"));

    /// <summary>Remembers when something happened for the first time.</summary>
    public void Mark(string what) => firsts.TryAdd(what, minute);

    /// <summary>The minute in which something happened first; the last one for what never did.</summary>
    public double FirstOf(string what) => firsts.GetValueOrDefault(what, Length);

    public void Spend(double minutes) => minute += minutes;

    /// <summary>What a step remembers of this player; it is made from the settings.</summary>
    public T Get<T>() where T : class
    {
        if (!parts.TryGetValue(typeof(T), out var part))
            parts[typeof(T)] = part = Activator.CreateInstance(typeof(T), Settings)!;
        return (T)part;
    }

    /// <summary>He keeps enough for his next bids.</summary>
    public bool CanSpare(CostData[] costs) => costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0) < (Player.Wallet.sc - SmallestBid) / 2;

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
