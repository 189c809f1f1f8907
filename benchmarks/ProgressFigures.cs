namespace Bench;

/// <summary>Measures how fast simulated players progress, in their first hour and in the weeks after it.</summary>
static class ProgressFigures
{
    const int NewPlayerCount = 20, SimulationCount = 4, DaysPerMonth = 30;

    static readonly PlayingHabits eagerHabits = new(VisitsPerDay: 3, MinutesPerVisit: 45, WatchedAdFraction: 1, DayCount: 90),
        casualHabits = new(VisitsPerDay: 1, MinutesPerVisit: 30, WatchedAdFraction: 0.5, DayCount: 30);

    /// <summary>The first hour of several new players, each with a different random seed.</summary>
    public static Lazy<SimulatedPlayer[]> FirstHours { get; } = new(static () =>
    {
        var hours = ParallelEnumerable.Range(1, NewPlayerCount).AsOrdered().Select(static seed => new SimulatedPlayer(seed)).ToArray();
        foreach (var (_, minute, what) in hours[0].Diary)
            Console.WriteLine($"{minute,6:0.0}  {what}");
        return hours;
    });

    static readonly Lazy<SimulatedPlayer[]> eagerPlayers = new(static () => SimulatePlayers("eager", eagerHabits)),
        casualPlayers = new(static () => SimulatePlayers("casual", casualHabits));

    public static IEnumerable<Figure> All =>
    [
        new("economy", "new player: time until the first repair", "min", 3,
            static () => FirstHours.Value.Average(static player => player.GetFirstMinute(CityPlayerActions.RepairEntry))),
        new("economy", "new player: time from the end of the tutorial to the first income", "min", 10,
            static () => FirstHours.Value.Average(static player => player.GetFirstMinute(CityPlayerActions.IncomeEntry) - SimulatedPlayer.TutorialMinutes)),
        new("economy", "new player: time from the tutorial to the first own building", "min", 5,
            static () => FirstHours.Value.Average(static player =>
                player.GetFirstMinute(CityPlayerActions.OwnBuildingEntry) - SimulatedPlayer.TutorialMinutes)),
        new("economy", "new player: longest time without anything new in the first hour", "min", 12,
            static () => FirstHours.Value.Average(static player => player.LongestWaitMinutes)),
        new("economy", "new player: level after the first hour, distance from 10", "", 2,
            static () => Math.Abs(FirstHours.Value.Average(static player => player.LevelAfterFirstHour) - 10)),
        new("economy", "eager player: level after 1 h, 1, 7, 30 days, off 11, 19, 35, 52", "", 2,
            static () => GetMaxLevelDistance(eagerPlayers.Value, 11, 19, 35, 52)),
        new("economy", "casual player: level after 1 h, 1, 7, 30 days, off 11, 14, 22, 36", "", 2,
            static () => GetMaxLevelDistance(casualPlayers.Value, 11, 14, 22, 36)),
        new("economy", "eager player: missing upgrades on day 30, of those up to level 40", "", 5,
            static () => eagerPlayers.Value.Average(static player => player.Days[DaysPerMonth - 1].MissingUpgrades)),
        new("economy", "both players: longest time without anything new", "days", 3,
            static () => EagerAndCasualPlayers.Max(static player => player.LongestWaitDays)),
        new("economy", "both players: most coins left after a visit, in average auctions", "", 40,
            static () => EagerAndCasualPlayers.Max(static player => player.MaxCoinsLeft)),
    ];

    public static IEnumerable<SimulatedPlayer> EagerAndCasualPlayers => eagerPlayers.Value.Concat(casualPlayers.Value);

    /// <summary>Returns how far the players' average level is from the intended one, at the time at which it differs most.</summary>
    static double GetMaxLevelDistance(SimulatedPlayer[] players, double levelAfterHour, double levelAfterDay, double levelAfterWeek, double levelAfterMonth)
    {
        double[] differences =
        [
            players.Average(static player => player.LevelAfterFirstHour) - levelAfterHour,
            GetAverageLevel(players, day: 1) - levelAfterDay,
            GetAverageLevel(players, day: 7) - levelAfterWeek,
            GetAverageLevel(players, DaysPerMonth) - levelAfterMonth,
        ];
        return differences.Max(Math.Abs);
    }

    /// <summary>Returns the incomes that simulated players of about this level collected from the whole city at once.</summary>
    public static IEnumerable<int> GetIncomesNearLevel(int level) =>
        EagerAndCasualPlayers.SelectMany(static player => player.CollectedIncomes)
            .Where(income => Math.Abs(income.Level - level) <= 2)
            .Select(static income => income.Coins);

    /// <summary>Returns the average of the 20 highest values; 0 if there are none.</summary>
    public static double GetAverageOfHighest(IEnumerable<double> values) => values.OrderDescending().Take(20).DefaultIfEmpty().Average();

    static double GetAverageLevel(SimulatedPlayer[] players, int day) => players.Average(player => player.Days[Math.Min(day, player.Days.Count) - 1].Level);

    static SimulatedPlayer[] SimulatePlayers(string name, PlayingHabits habits)
    {
        var players = ParallelEnumerable.Range(1, SimulationCount).AsOrdered().Select(seed => new SimulatedPlayer(seed, habits)).ToArray();
        Console.WriteLine($"{name,-7} level {players[0].LevelAfterFirstHour} after the first hour, with {players[0].AuctionsInFirstHour} auctions");
        foreach (var day in players[0].Days)
            Console.WriteLine($"{name,-7} day {day.Day,2} level {day.Level,2} {day.Auctions,3} auctions {day.NewEntries,3} new {day.Coins,8} coins {day.Gems,5} gems, lacks {day.MissingUpgrades,3} upgrades  {day.Materials}");
        return players;
    }
}
