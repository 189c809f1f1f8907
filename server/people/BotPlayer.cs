namespace Vantor.Server;

/// <summary>A made-up player. The player's level and net worth keep growing with time, but more and more slowly.</summary>
public sealed class BotPlayer
{
    /// <summary>The highest net worth that a made-up player can have from buildings.</summary>
    const long MaxCityNetworth = 130_000;

    const int MaxLevel = 60;

    /// <summary>The day from which the level and net worth of made-up players rise.</summary>
    static readonly DateTime firstDay = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    public string Id { get; init; } = "";
    public string Username { get; init; } = "";
    public int AvatarIndex { get; init; }

    /// <summary>The ids of the skins on the player's city and buildings; null for random skins.</summary>
    public string[]? CitySkinIds { get; init; }

    /// <summary>How many auctions the player plays each week.</summary>
    public int AuctionsPerWeek { get; init; }

    /// <summary>The player's level at the start of 2026. The fractional part is the progress towards the next level.</summary>
    internal double InitialLevel { get; init; }

    internal double InitialNetworth { get; init; }

    /// <summary>The part of the net worth that comes from the player's league division.</summary>
    internal long LeagueNetworth { get; init; }

    /// <summary>How many years before 2026 the player is assumed to have started playing.</summary>
    internal double YearsBeforeFirstDay { get; init; } = 1;

    /// <summary>A factor for how fast the player's level and net worth grow. If it is 0, they never change.</summary>
    internal double GrowthRate { get; init; }

    /// <summary>Returns a random generator for one aspect of the player. It gives the same numbers at every call.</summary>
    /// <param name="aspect">The name of the aspect. Each aspect has its own random numbers, so that a change to one doesn't affect the others.</param>
    public Random GetRandom(string aspect) => RandomExtensions.CreateSeededRandom($"{Id} {aspect}");

    /// <summary>Returns the years since the start of 2026; 0 if the player's level and net worth never change.</summary>
    public double GetYearsSinceFirstDay(DateTime now) => GrowthRate == 0 ? 0 : Math.Max(0, (now - firstDay).TotalDays / 365.25);

    /// <summary>Returns the factor by which this player's level and net worth have risen since the start of 2026.
    /// It begins at 1, and never decreases.</summary>
    double GetGrowthFactor(DateTime now) => 1 + GrowthRate * Math.Log(1 + GetYearsSinceFirstDay(now) / YearsBeforeFirstDay);

    /// <summary>Returns this player's level. The fractional part is the progress towards the next level.</summary>
    public double GetLevelWithProgress(DateTime now) => Math.Min(MaxLevel, InitialLevel * GetGrowthFactor(now));

    public int GetLevel(DateTime now) => (int)GetLevelWithProgress(now);

    public long GetNetworth(DateTime now) => (long)(InitialNetworth * GetGrowthFactor(now));

    /// <summary>Returns the data that other players see about this player.</summary>
    public PlayerProfileRecord GetProfile(DateTime now) =>
        new() { username = Username, avatarIndex = AvatarIndex, level = GetLevel(now), networth = SplitNetworth(GetNetworth(now)) };

    /// <summary>Splits the net worth randomly into its sources. The part that comes from buildings is at most <see cref="MaxCityNetworth"/>.</summary>
    NetworthBreakdown SplitNetworth(long total)
    {
        var random = GetRandom("sources");
        var cityNetworth = Math.Min(total / 3, MaxCityNetworth);
        var otherNetworth = total - cityNetworth;
        var sources = new NetworthBreakdown
        {
            leagueNetWorth = Math.Min(LeagueNetworth, otherNetworth / 4),
            // 10 to 20 %
            playerHouseNetWorth = (long)(cityNetworth * (0.1 + random.NextDouble() / 10)),
            // 15 to 35 %
            collectionNetWorth = (long)(otherNetworth * (0.15 + random.NextDouble() / 5)),
            // up to 5 % each
            statueSquareNetWorth = (long)(otherNetworth * random.NextDouble() / 20),
            skinsNetworth = (long)(otherNetworth * random.NextDouble() / 20),
            // up to 2 %
            cityParkingSpotsNetworth = (long)(otherNetworth * random.NextDouble() / 50),
        };

        // the other buildings and the gallery get what is left
        sources.cityBuildingNetworth = cityNetworth - sources.playerHouseNetWorth;
        sources.galleryNetWorth = total - sources.GetTotalNetWorth();
        return sources;
    }

    /// <summary>Returns the times at which the player finishes the auctions of a week, in order. Each player prefers a certain hour and plays most on
    /// Sundays.</summary>
    public List<DateTime> GetAuctionTimes(DateTime monday)
    {
        const int minutesPerDay = 24 * 60;
        var preferredHour = GetRandom("hour").Next(24);
        var random = GetRandom($"{monday:yyyy-MM-dd}");
        var times = new List<DateTime>(AuctionsPerWeek);
        while (times.Count < AuctionsPerWeek)
        {
            // the numbers 6 and 7 both stand for Sunday
            var day = Math.Min(6, random.Next(8));

            // up to three hours early or late; the sum of two random numbers is most often near 0
            var minutesLate = random.Next(-90, 90) + random.Next(-90, 90);
            var minuteOfDay = (preferredHour * 60 + minutesLate + minutesPerDay) % minutesPerDay;
            times.Add(monday.AddDays(day).AddMinutes(minuteOfDay));
        }

        times.Sort();
        return times;
    }
}
