using System.Collections.Frozen;

namespace Vantor.Server;

/// <summary>The 5,000 made-up players, who appear in rankings and as neighbours. They aren't stored: each one's name, face, level and city are calculated from
/// the player's number and the date, and so are the same everywhere.</summary>
public sealed class BotPlayers
{
    const int Count = 5000, RichestCount = 100;

    /// <summary>The data from which made-up players are calculated. Any change would turn them into different players.</summary>
    public sealed class BotData
    {
        public NameGroup women = new(), men = new();
        public string[] surnames = [];

        /// <summary>The net worth of the richest players, by rank.</summary>
        public CurvePoint[] richest = [];

        /// <summary>The net worth and the weekly auctions of all others, by level.</summary>
        public CurvePoint[] networth = [], fewestAuctions = [], mostAuctions = [];
    }

    public sealed class NameGroup
    {
        public int[] faces = [];
        public string[] names = [];
    }

    public sealed class CurvePoint
    {
        public double at, value;
    }

    public sealed class NeighbourData
    {
        public string id = "";
        public string username = "";
        public int avatarIndex;
        public int level;
        public string[] skins = [];
    }

    readonly BotPlayer[] all;
    readonly FrozenDictionary<string, BotPlayer> byId;

    public BotPlayers(Settings settings)
    {
        var makings = settings.ReadServerData<BotData>("people");
        var (league, divisions) = (LeagueBotSettings.Read(settings), settings.Get<SettingsLeagueScriptable>().Data);
        Neighbours = [.. settings.ReadServerData<NeighbourData[]>("neighbours").Select(one => new BotPlayer
        {
            Id = one.id,
            Username = one.username,
            AvatarIndex = one.avatarIndex,
            Skins = one.skins,
            FirstLevel = one.level,
            FirstNetworth = Interpolate(makings.networth, one.level),
            AuctionsPerWeek = (int)Interpolate(makings.mostAuctions, one.level),
            LeagueNetworth = ReadLeague(one.level, (int)Interpolate(makings.mostAuctions, one.level)),
        })];
        // shuffles the ranks, so that a player's number doesn't depend on the net worth
        var places = Enumerable.Range(1, Count).ToArray();
        RandomExtensions.CreateRandom("places").Shuffle(places);
        all = [.. Neighbours, .. places.Select((place, number) => Make(number, place, makings, ReadLeague))];
        byId = all.ToFrozenDictionary(static one => one.Id);

        // returns the net worth of the highest division that fits the player
        long ReadLeague(int level, int auctions) =>
            Array.FindLast(league.rivals, row => row.Fits(level, auctions)) is { } row ? divisions.GetDivisionByOrder(row.division)?.networth ?? 0 : 0;
    }

    /// <summary>The made-up players whom every player knows from the start. They never change.</summary>
    public IReadOnlyList<BotPlayer> Neighbours { get; }

    static BotPlayer Make(int number, int place, BotData makings, Func<int, int, long> readLeague)
    {
        var id = $"person_{number + 1}";
        var chance = RandomExtensions.CreateRandom(id);
        // combines each first name with each surname once, before names repeat
        var (group, turn) = (number % 2 == 0 ? makings.women : makings.men, number / 2);
        var first = turn % group.names.Length;
        var surname = (turn / group.names.Length + first * 13) % makings.surnames.Length;
        var isRich = place <= RichestCount;
        var level = isRich ? 50 + 10 * chance.NextDouble() : 1 + 58 * Math.Pow((double)(Count + 1 - place) / Count, 1.6);
        var (fewest, most) = (Interpolate(makings.fewestAuctions, level), Interpolate(makings.mostAuctions, level));
        var auctions = (int)Math.Round(fewest + (most - fewest) * chance.NextDouble());
        return new()
        {
            Id = id,
            Username = $"{group.names[first]} {makings.surnames[surname]}",
            AvatarIndex = chance.Pick(group.faces),
            FirstLevel = level,
            FirstNetworth = isRich ? Math.Exp(Interpolate(makings.richest, place, Math.Log))
                : Interpolate(makings.networth, level) * (0.85 + 0.3 * chance.NextDouble()),
            AuctionsPerWeek = auctions,
            LeagueNetworth = readLeague((int)level, auctions),
            YearsBeforeStart = (isRich ? 3 : 0.5) + 6 * chance.NextDouble(),
            // the richest players grow at slightly different speeds, so that they sometimes overtake each other
            GrowthRate = (isRich ? 0.02 : 0.03) + (isRich ? 0.04 : 0.06) * chance.NextDouble(),
        };
    }

    /// <summary>Returns the value at a position, interpolated between two points.</summary>
    /// <param name="scale">A function applied to positions and values before interpolating, such as a logarithm. The result isn't converted back.</param>
    static double Interpolate(CurvePoint[] points, double at, Func<double, double>? scale = null)
    {
        scale ??= static value => value;
        var next = Math.Clamp(points.Count(point => point.at < at), 1, points.Length - 1);
        var (a, b) = (points[next - 1], points[next]);
        var share = Math.Clamp((scale(at) - scale(a.at)) / (scale(b.at) - scale(a.at)), 0, 1);
        return scale(a.value) + share * (scale(b.value) - scale(a.value));
    }

    public BotPlayer? Find(string id) => byId.GetValueOrDefault(id);

    public IEnumerable<BotPlayer> FindRichest(int count, DateTime now) =>
        all.Select(one => (Person: one, Networth: one.GetNetworth(now)))
            .OrderByDescending(static one => one.Networth).Take(count).Select(static one => one.Person);

    /// <summary>Returns random made-up players who fit; fewer than asked for if there aren't enough.</summary>
    /// <param name="auctions">The allowed number of auctions per week; null for any number.</param>
    public List<BotPlayer> PickRandom(int count, Range levels, Range? auctions, Random chance, DateTime now, IReadOnlySet<string>? excluded = null)
    {
        var fitting = Array.FindAll(all, one => Holds(levels, one.GetLevel(now))
            && (auctions is not { } wanted || Holds(wanted, one.AuctionsPerWeek)) && excluded?.Contains(one.Id) != true);
        chance.Shuffle(fitting);
        return [.. fitting.Take(count)];

        // includes both ends of the range
        static bool Holds(Range range, int value) => value >= range.Start.Value && value <= range.End.Value;
    }
}
