namespace Bench;

/// <summary>Measures how fast simulated players progress, in their first hour and in the weeks after it.</summary>
static class LifeFigures
{
    const int Players = 20, Lives = 4, Month = 30;

    static readonly PlayingHabits eager = new(VisitsPerDay: 3, MinutesPerVisit: 45, WatchedAdShare: 1, Days: 90),
        casual = new(VisitsPerDay: 1, MinutesPerVisit: 30, WatchedAdShare: 0.5, Days: 30);

    /// <summary>The first hour of several new players, each with a different random seed.</summary>
    public static Lazy<SimulatedPlayer[]> Hours { get; } = new(static () =>
    {
        var hours = ParallelEnumerable.Range(1, Players).AsOrdered().Select(static seed => new SimulatedPlayer(seed)).ToArray();
        foreach (var (_, minute, what) in hours[0].Diary)
            Console.WriteLine($"{minute,6:0.0}  {what}");
        return hours;
    });

    static readonly Lazy<SimulatedPlayer[]> eagerLives = new(static () => Live("eager", eager)), casualLives = new(static () => Live("casual", casual));

    public static IEnumerable<Figure> All =>
    [
        new("economy", "a new player's first repair", "min", 3, static () => Hours.Value.Average(static life => life.GetFirstMinute(CityPlayerActions.Repair))),
        new("economy", "his first income, once he is alone", "min", 10,
            static () => Hours.Value.Average(static life => life.GetFirstMinute(CityPlayerActions.Income) - SimulatedPlayer.TutorialMinutes)),
        new("economy", "the first building of his own after that", "min", 5,
            static () => Hours.Value.Average(static life => life.GetFirstMinute(CityPlayerActions.OwnBuilding) - SimulatedPlayer.TutorialMinutes)),
        new("economy", "his longest wait for something new in the first hour", "min", 12,
            static () => Hours.Value.Average(static life => life.LongestWaitMinutes)),
        new("economy", "his level after the hour, off 10", "", 2, static () => Math.Abs(Hours.Value.Average(static life => life.LevelAfterFirstHour) - 10)),
        new("economy", "an eager player's level, off 11, 19, 35, 52 after an hour, 1, 7, 30 days", "", 2,
            static () => GetDistance(eagerLives.Value, 11, 19, 35, 52)),
        new("economy", "a casual player's, off 11, 14, 22, 36", "", 2, static () => GetDistance(casualLives.Value, 11, 14, 22, 36)),
        new("economy", "what he lacks on day 30 of the raises that levels up to 40 open", "", 5,
            static () => eagerLives.Value.Average(static life => life.Days[Month - 1].MissingUpgrades)),
        new("economy", "the longest time without anything new in their lives", "days", 3, static () => Both.Max(static life => life.LongestWaitDays)),
        new("economy", "the coins that somebody has left after a visit, in average auctions", "", 40, static () => Both.Max(static life => life.MaxCoinsLeft)),
    ];

    public static IEnumerable<SimulatedPlayer> Both => eagerLives.Value.Concat(casualLives.Value);

    static double GetDistance(SimulatedPlayer[] lives, double hour, double first, double week, double month) => new[]
    {
        lives.Average(static life => life.LevelAfterFirstHour) - hour, After(lives, 1) - first, After(lives, 7) - week, After(lives, Month) - month,
    }.Max(Math.Abs);

    static double After(SimulatedPlayer[] lives, int day) => lives.Average(life => life.Days[Math.Min(day, life.Days.Count) - 1].Level);

    static SimulatedPlayer[] Live(string who, PlayingHabits habit)
    {
        var lives = ParallelEnumerable.Range(1, Lives).AsOrdered().Select(seed => new SimulatedPlayer(seed, habit)).ToArray();
        Console.WriteLine($"{who,-7} level {lives[0].LevelAfterFirstHour} after the first hour, with {lives[0].AuctionsInFirstHour} auctions");
        foreach (var day in lives[0].Days)
            Console.WriteLine($"{who,-7} day {day.Day,2} level {day.Level,2} {day.Auctions,3} auctions {day.NewEntries,3} new {day.Coins,8} coins {day.Gems,5} gems, lacks {day.MissingUpgrades,3} raises  {day.Materials}");
        return lives;
    }
}
