using System.Collections.Frozen;

namespace Vantor.Server;

/// <summary>The wide world: some thousand made-up players. None is stored; each is worked out from his number and the moment, so whoever meets him again,
/// in a ranking or as a neighbour, meets the same name, face, level and town.</summary>
public sealed class People
{
    const int Count = 5000, RichestCount = 100;

    /// <summary>With everybody's names in it, this has to stay as it is.</summary>
    public sealed class Makings
    {
        public Group women = new(), men = new();
        public string[] surnames = [];

        /// <summary>Net worths of the richest, by their place.</summary>
        public Point[] richest = [];

        /// <summary>Of all others, by their level.</summary>
        public Point[] networth = [], fewestAuctions = [], mostAuctions = [];
    }

    public sealed class Group
    {
        public int[] faces = [];
        public string[] names = [];
    }

    public sealed class Point
    {
        public double at, value;
    }

    public sealed class Neighbour
    {
        public string id = "";
        public string username = "";
        public int avatarIndex;
        public int level;
        public string[] skins = [];
    }

    readonly Person[] all;
    readonly FrozenDictionary<string, Person> byId;

    public People(Settings settings)
    {
        var makings = settings.ReadOwn<Makings>("people");
        var (league, divisions) = (LeagueTable.Read(settings), settings.Get<SettingsLeagueScriptable>().Data);
        Neighbours = [.. settings.ReadOwn<Neighbour[]>("neighbours").Select(one => new Person
        {
            Id = one.id,
            Username = one.username,
            AvatarIndex = one.avatarIndex,
            Skins = one.skins,
            FirstLevel = one.level,
            FirstNetworth = Read(makings.networth, one.level),
            Auctions = (int)Read(makings.mostAuctions, one.level),
            LeagueNetworth = ReadLeague(one.level, (int)Read(makings.mostAuctions, one.level)),
        })];
        // the order of numbers tells nothing about the order of wealth
        var places = Enumerable.Range(1, Count).ToArray();
        Chance.Of("places").Shuffle(places);
        all = [.. Neighbours, .. places.Select((place, number) => Make(number, place, makings, ReadLeague))];
        byId = all.ToFrozenDictionary(static one => one.Id);

        // the highest in which he is at home
        long ReadLeague(int level, int auctions) =>
            Array.FindLast(league.rivals, row => row.Fits(level, auctions)) is { } row ? divisions.GetDivisionByOrder(row.division)?.networth ?? 0 : 0;
    }

    /// <summary>Those whom every player knows from the start. They stay as they are.</summary>
    public IReadOnlyList<Person> Neighbours { get; }

    static Person Make(int number, int place, Makings makings, Func<int, int, long> readLeague)
    {
        var id = $"person_{number + 1}";
        var chance = Chance.Of(id);
        // each name of a group meets each surname once
        var (group, turn) = (number % 2 == 0 ? makings.women : makings.men, number / 2);
        var first = turn % group.names.Length;
        var surname = (turn / group.names.Length + first * 13) % makings.surnames.Length;
        var isRich = place <= RichestCount;
        var level = isRich ? 50 + 10 * chance.NextDouble() : 1 + 58 * Math.Pow((double)(Count + 1 - place) / Count, 1.6);
        var (fewest, most) = (Read(makings.fewestAuctions, level), Read(makings.mostAuctions, level));
        var auctions = (int)Math.Round(fewest + (most - fewest) * chance.NextDouble());
        return new()
        {
            Id = id,
            Username = $"{group.names[first]} {makings.surnames[surname]}",
            AvatarIndex = chance.Pick(group.faces),
            FirstLevel = level,
            FirstNetworth = isRich ? Math.Exp(Read(makings.richest, place, Math.Log)) : Read(makings.networth, level) * (0.85 + 0.3 * chance.NextDouble()),
            Auctions = auctions,
            LeagueNetworth = readLeague((int)level, auctions),
            YearsBefore = (isRich ? 3 : 0.5) + 6 * chance.NextDouble(),
            // the first hundred pass each other now and then, and stay about as rich as they are
            Pace = (isRich ? 0.02 : 0.03) + (isRich ? 0.04 : 0.06) * chance.NextDouble(),
        };
    }

    /// <summary>The value at a place between two points.</summary>
    /// <param name="scale">Measures both; the answer stays on it.</param>
    static double Read(Point[] points, double at, Func<double, double>? scale = null)
    {
        scale ??= static value => value;
        var next = Math.Clamp(points.Count(point => point.at < at), 1, points.Length - 1);
        var (a, b) = (points[next - 1], points[next]);
        var share = Math.Clamp((scale(at) - scale(a.at)) / (scale(b.at) - scale(a.at)), 0, 1);
        return scale(a.value) + share * (scale(b.value) - scale(a.value));
    }

    public Person? Find(string id) => byId.GetValueOrDefault(id);

    public IEnumerable<Person> FindRichest(int count, DateTime now) =>
        all.Select(one => (Person: one, Networth: one.NetworthAt(now))).OrderByDescending(static one => one.Networth).Take(count).Select(static one => one.Person);

    /// <summary>Some people, chosen by chance among those who fit; all of them when there are fewer.</summary>
    /// <param name="auctions">How many in a week; null for any.</param>
    public List<Person> Choose(int count, Range levels, Range? auctions, Random chance, DateTime now, IReadOnlySet<string>? without = null)
    {
        var fitting = Array.FindAll(all, one => Holds(levels, one.LevelAt(now)) && (auctions is not { } wanted || Holds(wanted, one.Auctions)) && without?.Contains(one.Id) != true);
        chance.Shuffle(fitting);
        return [.. fitting.Take(count)];

        // both ends belong to it
        static bool Holds(Range range, int value) => value >= range.Start.Value && value <= range.End.Value;
    }
}
