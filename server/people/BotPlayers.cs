using System.Collections.Frozen;

namespace Vantor.Server;

/// <summary>The made-up players, who appear in rankings and as neighbours. A few of them are read from a file. The names, faces, levels and cities of the other
/// 5,000 aren't stored, but calculated from a number and the date, and are the same on every machine.</summary>
public sealed class BotPlayers
{
    const int BotCount = 5000, RichestCount = 100;

    readonly BotPlayer[] allBots;
    readonly FrozenDictionary<string, BotPlayer> botsById;

    public BotPlayers(Settings settings)
    {
        var data = settings.ReadServerData<BotPlayerSettings>("people");
        var leagueBots = LeagueBotSettings.ReadSettings(settings);
        var divisions = settings.Get<SettingsLeagueScriptable>().Data;
        NeighbourBots = [.. settings.ReadServerData<NeighbourBotData[]>("neighbours").Select(neighbour => new BotPlayer
        {
            Id = neighbour.id,
            Username = neighbour.username,
            AvatarIndex = neighbour.avatarIndex,
            CitySkinIds = neighbour.skins,
            InitialLevel = neighbour.level,
            InitialNetworth = Interpolate(data.networth, neighbour.level),
            AuctionsPerWeek = (int)Interpolate(data.mostAuctions, neighbour.level),
            LeagueNetworth = GetLeagueNetworth(neighbour.level, (int)Interpolate(data.mostAuctions, neighbour.level)),
        })];

        // gives each player a random rank by net worth, so that the rank doesn't depend on the player's number
        var ranks = Enumerable.Range(1, BotCount).ToArray();
        RandomExtensions.CreateSeededRandom("places").Shuffle(ranks);
        allBots = [.. NeighbourBots, .. ranks.Select((rank, number) => CreateBot(number, rank, data, GetLeagueNetworth))];
        botsById = allBots.ToFrozenDictionary(static bot => bot.Id);

        // returns how much net worth a made-up player gets for being in a league division; the division depends on the player's level and number of auctions
        long GetLeagueNetworth(int level, int auctions) =>
            Array.FindLast(leagueBots.rivals, row => row.IncludesBot(level, auctions)) is { } row
                ? divisions.GetDivisionByOrder(row.division)?.networth ?? 0 : 0;
    }

    /// <summary>The made-up players whom every player knows from the start. They never change.</summary>
    public IReadOnlyList<BotPlayer> NeighbourBots { get; }

    static BotPlayer CreateBot(int number, int rank, BotPlayerSettings data, Func<int, int, long> getLeagueNetworth)
    {
        var id = $"person_{number + 1}";
        var random = RandomExtensions.CreateSeededRandom(id);

        // a full name repeats only after all combinations of first names and surnames were used
        var group = number % 2 == 0 ? data.women : data.men;
        var nameNumber = number / 2;
        var firstName = nameNumber % group.names.Length;
        var surname = (nameNumber / group.names.Length + firstName * 13) % data.surnames.Length;
        var isRich = rank <= RichestCount;
        var level = isRich ? 50 + 10 * random.NextDouble() : 1 + 58 * Math.Pow((double)(BotCount + 1 - rank) / BotCount, 1.6);
        var fewest = Interpolate(data.fewestAuctions, level);
        var most = Interpolate(data.mostAuctions, level);
        var auctions = (int)Math.Round(fewest + (most - fewest) * random.NextDouble());
        return new()
        {
            Id = id,
            Username = $"{group.names[firstName]} {data.surnames[surname]}",
            AvatarIndex = random.Pick(group.faces),
            InitialLevel = level,
            InitialNetworth = isRich ? Math.Exp(Interpolate(data.richest, rank, Math.Log))
                : Interpolate(data.networth, level) * (0.85 + 0.3 * random.NextDouble()),
            AuctionsPerWeek = auctions,
            LeagueNetworth = getLeagueNetworth((int)level, auctions),
            YearsBeforeFirstDay = (isRich ? 3 : 0.5) + 6 * random.NextDouble(),
            // the level and net worth of each player rise at a slightly different speed, so that players sometimes overtake each other
            GrowthRate = (isRich ? 0.02 : 0.03) + (isRich ? 0.04 : 0.06) * random.NextDouble(),
        };
    }

    /// <summary>Returns the value of a curve at this position, interpolated between the two nearest points.</summary>
    /// <param name="scale">A function applied to positions and values before interpolating, such as a logarithm. The result isn't converted back.</param>
    static double Interpolate(CurvePoint[] points, double position, Func<double, double>? scale = null)
    {
        scale ??= static value => value;
        var next = Math.Clamp(points.Count(point => point.at < position), 1, points.Length - 1);
        var a = points[next - 1];
        var b = points[next];
        var fraction = Math.Clamp((scale(position) - scale(a.at)) / (scale(b.at) - scale(a.at)), 0, 1);
        return scale(a.value) + fraction * (scale(b.value) - scale(a.value));
    }

    public BotPlayer? FindBot(string id) => botsById.GetValueOrDefault(id);

    public IEnumerable<BotPlayer> FindRichestBots(int count, DateTime now) =>
        allBots.Select(bot => (Person: bot, Networth: bot.GetNetworth(now)))
            .OrderByDescending(static bot => bot.Networth).Take(count).Select(static bot => bot.Person);

    /// <summary>Returns random made-up players with a level and a number of auctions in the given ranges. Returns fewer than requested if there aren't
    /// enough.</summary>
    /// <param name="auctionsPerWeekRange">The allowed number of auctions per week; null for any number.</param>
    public List<BotPlayer> PickRandomBots(int count, Range levelRange, Range? auctionsPerWeekRange, Random random, DateTime now,
        IReadOnlySet<string>? excludedIds = null)
    {
        var matchingBots = Array.FindAll(allBots, bot => Holds(levelRange, bot.GetLevel(now))
            && (auctionsPerWeekRange is not { } requiredAuctions || Holds(requiredAuctions, bot.AuctionsPerWeek)) && excludedIds?.Contains(bot.Id) != true);
        random.Shuffle(matchingBots);
        return [.. matchingBots.Take(count)];

        // returns whether the range contains the value; both ends are included
        static bool Holds(Range range, int value) => value >= range.Start.Value && value <= range.End.Value;
    }

    /// <summary>The data from which made-up players are calculated. Any change to it would turn them into different players.</summary>
    public sealed class BotPlayerSettings
    {
        public BotNamesAndFaces women = new(), men = new();
        public string[] surnames = [];

        /// <summary>The net worth of the richest players, by rank.</summary>
        public CurvePoint[] richest = [];

        /// <summary>The net worth, and the lowest and highest number of auctions per week, for each player level.
        /// <see cref="networth"/> isn't used for the richest players.</summary>
        public CurvePoint[] networth = [], fewestAuctions = [], mostAuctions = [];
    }

    public sealed class BotNamesAndFaces
    {
        public int[] faces = [];
        public string[] names = [];
    }

    public sealed class CurvePoint
    {
        public double at, value;
    }

    public sealed class NeighbourBotData
    {
        public string id = "";
        public string username = "";
        public int avatarIndex;
        public int level;
        public string[] skins = [];
    }
}
