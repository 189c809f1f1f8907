namespace Vantor.Server;

/// <summary>Somebody of the wide world who was made up. He has come some way already, and goes on for ever, if ever more slowly.</summary>
public sealed class Person
{
    /// <summary>What all houses of a town are worth in the end.</summary>
    const long FinishedTown = 130_000;

    const int HighestLevel = 60;

    /// <summary>From here on everybody is watched.</summary>
    static readonly DateTime first = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    public string Id { get; init; } = "";
    public string Username { get; init; } = "";
    public int AvatarIndex { get; init; }

    /// <summary>What his town and his houses wear; null when that is up to chance.</summary>
    public string[]? Skins { get; init; }

    /// <summary>In a usual week.</summary>
    public int Auctions { get; init; }

    /// <summary>On the first day; the part behind the point is his way to the next one.</summary>
    internal double FirstLevel { get; init; }

    internal double FirstNetworth { get; init; }

    /// <summary>That of the division in which he plays.</summary>
    internal long LeagueNetworth { get; init; }

    /// <summary>Years for which he had played on the first day.</summary>
    internal double YearsBefore { get; init; } = 1;

    /// <summary>0 for who stays as he is.</summary>
    internal double Pace { get; init; }

    /// <summary>What is up to chance about him is always the same.</summary>
    /// <param name="about">Each thing has a chance of its own, so that one can change and the others stay.</param>
    public Random ChanceOf(string about) => Chance.Of($"{Id} {about}");

    /// <summary>Years that have changed something.</summary>
    public double YearsAt(DateTime now) => Pace == 0 ? 0 : Math.Max(0, (now - first).TotalDays / 365.25);

    /// <summary>1 on the first day, and never less than before.</summary>
    double GrowthAt(DateTime now) => 1 + Pace * Math.Log(1 + YearsAt(now) / YearsBefore);

    /// <summary>The way that he has come, of which his level is the whole part.</summary>
    public double ProgressAt(DateTime now) => Math.Min(HighestLevel, FirstLevel * GrowthAt(now));

    public int LevelAt(DateTime now) => (int)ProgressAt(now);

    public long NetworthAt(DateTime now) => (long)(FirstNetworth * GrowthAt(now));

    /// <summary>What others see of him.</summary>
    public PlayerCard CardAt(DateTime now) => new() { username = Username, avatarIndex = AvatarIndex, level = LevelAt(now), networth = Divide(NetworthAt(now)) };

    /// <summary>Everybody has earned his net worth in his own way, but nobody's town is worth more than all its houses.</summary>
    NetworthBreakdown Divide(long total)
    {
        var chance = ChanceOf("sources");
        var town = Math.Min(total / 3, FinishedTown);
        var rest = total - town;
        var sources = new NetworthBreakdown
        {
            playerHouseNetWorth = (long)(town * (0.1 + chance.NextDouble() / 10)),
            collectionNetWorth = (long)(rest * (0.15 + chance.NextDouble() / 5)),
            statueSquareNetWorth = (long)(rest * chance.NextDouble() / 20),
            skinsNetworth = (long)(rest * chance.NextDouble() / 20),
            leagueNetWorth = Math.Min(LeagueNetworth, rest / 4),
            cityParkingSpotsNetworth = (long)(rest * chance.NextDouble() / 50),
        };
        sources.cityBuildingNetworth = town - sources.playerHouseNetWorth;
        sources.galleryNetWorth = total - sources.GetTotalNetWorth();
        return sources;
    }

    /// <summary>When he ends the auctions of a week, in their order. Everybody has an hour that he likes, and most play more at weekends.</summary>
    public List<DateTime> FindAuctions(DateTime monday)
    {
        var hour = ChanceOf("hour").Next(24);
        var chance = ChanceOf($"{monday:yyyy-MM-dd}");
        var times = new List<DateTime>(Auctions);
        while (times.Count < Auctions)
        {
            var day = Math.Min(6, chance.Next(8));
            var minute = (hour * 60 + chance.Next(-90, 90) + chance.Next(-90, 90) + 24 * 60) % (24 * 60);
            times.Add(monday.AddDays(day).AddMinutes(minute));
        }
        times.Sort();
        return times;
    }
}
