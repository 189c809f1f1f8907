namespace Bench;

static class EconomyFigures
{
    static readonly Lazy<FirstHour> hour = new(Play);

    public static IEnumerable<Figure> All =>
    [
        new("economy", "a new player's first repair", "min", 3, static () => hour.Value.FirstRepair),
        new("economy", "his first income", "min", 10, static () => hour.Value.FirstIncome),
        new("economy", "the first building of his own", "min", 5, static () => hour.Value.FirstOwnBuilding),
        new("economy", "his longest wait for something new in the first hour", "min", 10, static () => hour.Value.LongestWait),
    ];

    static FirstHour Play()
    {
        var hour = new FirstHour();
        foreach (var (minute, what) in hour.Diary)
            Console.WriteLine($"{minute,6:0.0}  {what}");
        return hour;
    }
}
