namespace Bench;

static class EconomyFigures
{
    const int Players = 20;

    /// <summary>The first hours of new players who each have their own luck.</summary>
    public static Lazy<FirstHour[]> Hours { get; } = new(Play);

    public static IEnumerable<Figure> All =>
    [
        new("economy", "a new player's first repair", "min", 3, static () => Hours.Value.Average(static hour => hour.FirstOf(CitySteps.Repair))),
        new("economy", "his first income", "min", 10, static () => Hours.Value.Average(static hour => hour.FirstOf(CitySteps.Income))),
        new("economy", "the first building of his own", "min", 5, static () => Hours.Value.Average(static hour => hour.FirstOf(CitySteps.OwnBuilding))),
        new("economy", "his longest wait for something new in the first hour", "min", 10, static () => Hours.Value.Average(static hour => hour.LongestWait)),
    ];

    static FirstHour[] Play()
    {
        var hours = ParallelEnumerable.Range(1, Players).Select(static seed => new FirstHour(seed)).ToArray();
        foreach (var (minute, what) in hours[0].Diary)
            Console.WriteLine($"{minute,6:0.0}  {what}");
        return hours;
    }
}
