namespace Bench;

/// <summary>Calculates what the notice board's goals bring in a day, at the first level of each range of daily tasks.</summary>
static class GoalEconomy
{
    const int TasksADay = 6, LateLevel = 25, Near = 3, Wanted = 8;

    sealed record Day(int Level, double Auctions, double Gems, double Experience);

    static readonly Lazy<Day[]> days = new(static () =>
    {
        Day[] days = [.. BenchmarkSettings.Settings.Get<SettingsDailyTasksScriptable>().Data.dailyTasks
            .Select(static range => Reckon(BenchmarkSettings.Settings, range))];
        foreach (var day in days)
            Console.WriteLine($"level {day.Level,2}: {day.Auctions:0.0} auctions' earnings, {day.Gems:0.0} gems, {day.Experience:0} experience");
        return days;
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "a day's goals, off 2 to 3 average auctions", "", 0,
            static () => days.Value.Max(static day => FigureTable.GetDistanceFromRange(Math.Round(day.Auctions, 1), 2, 3))),
        new("economy", "their gems, off 9 to 11", "", 0, static () => days.Value.Max(static day => FigureTable.GetDistanceFromRange(day.Gems, 9, 11))),
        new("economy", "their experience, in auctions", "", 2, static () => days.Value.Max(ExperienceOf)),
        new("economy", "auctions that a player needs for the second box", "", 4, static () => GetSecondBox(static level => level < LateLevel)),
        new("economy", "the same from level 25 on", "", 6, static () => GetSecondBox(static level => level >= LateLevel)),
        new("economy", "missions that a new player fails to collect in his first hour, of eight", "", 0,
            static () => LifeFigures.Hours.Value.Average(static life => Wanted - life.GetState<GoalProgressLog>().Missions)),
    ];

    static Day Reckon(Settings settings, DailyTasksRange range)
    {
        var (level, today, season) = (range.range[0], settings.Get<SettingsDailyTasksScriptable>().Data, settings.Get<SettingsTaskScriptable>().Data);
        var boxes = range.rewardTierBoxes.Select(id => settings.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(id)!)
            .SelectMany(box => box.GetContent(level).rewards);
        var tasks = today.GetRewardsById(range.id)!;
        var inSeason = TaskEndpoints.Difficulties.SelectMany(difficulty => season.GetRewardById(season.tasksData[0].rewards[difficulty])!.rewards).ToArray();
        return new(
            level,
            TasksADay * tasks.Where(static reward => reward.rewardSubType == "SC").Sum(static reward => reward.value)
                / AuctionProfitEstimator.GetProfit(settings.Get<DatabaseAuctionsScriptable>(), level),
            boxes.Where(static reward => reward.rewardSubType == "HC").Sum(static reward => (reward.min + reward.max) / 2.0) + Sum("HC"),
            Sum("EXPERIENCE"));

        double Sum(string what) => inSeason.Where(reward => reward.rewardSubType == what).Sum(static reward => reward.values.Average());
    }

    static IEnumerable<SecondBoxResult> SecondBoxes => LifeFigures.Both.SelectMany(static life => life.GetState<GoalProgressLog>().SecondBoxes);

    /// <summary>Returns a day's experience, measured in auctions of players of about the same level who opened their second box.</summary>
    static double ExperienceOf(Day day)
    {
        var near = Math.Max(Near, SecondBoxes.Min(box => Math.Abs(box.Level - day.Level)));
        return day.Experience / SecondBoxes.Where(box => Math.Abs(box.Level - day.Level) <= near).Average(static box => box.AuctionExperience);
    }

    static double GetSecondBox(Func<int, bool> levels) => SecondBoxes.Where(box => levels(box.Level)).Average(static box => box.Auctions);
}
