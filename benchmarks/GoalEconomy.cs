namespace Bench;

/// <summary>Calculates what the tasks on the notice board give in a day, at the first level of each range of daily tasks.</summary>
static class GoalEconomy
{
    const int TasksPerDay = 6, LateLevel = 25, MaxLevelDifference = 3, ExpectedMissions = 8;

    static readonly Lazy<DailyRewards[]> days = new(static () =>
    {
        DailyRewards[] days = [.. BenchmarkSettings.Settings.Get<SettingsDailyTasksScriptable>().Data.dailyTasks
            .Select(static tasks => CalculateDay(BenchmarkSettings.Settings, tasks))];
        foreach (var day in days)
            Console.WriteLine($"level {day.Level,2}: {day.Auctions:0.0} auctions' earnings, {day.Gems:0.0} gems, {day.Experience:0} experience");
        return days;
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "coins from a day's tasks: distance from 2 to 3 average auctions", "", 0,
            static () => days.Value.Max(static day => FigureRunner.GetDistanceFromRange(Math.Round(day.Auctions, 1), 2, 3))),
        new("economy", "gems from a day's tasks: distance from 9 to 11", "", 0,
            static () => days.Value.Max(static day => FigureRunner.GetDistanceFromRange(day.Gems, 9, 11))),
        new("economy", "experience from a day's tasks, in auctions", "", 2, static () => days.Value.Max(GetExperienceInAuctions)),
        new("economy", "auctions that a player needs for the second reward box of a day", "", 4,
            static () => GetAuctionsForSecondBox(static level => level < LateLevel)),
        new("economy", "auctions for the second reward box from level 25 on", "", 6, static () => GetAuctionsForSecondBox(static level => level >= LateLevel)),
        new("economy", "missions that new players don't complete in the first hour, of eight", "", 0,
            static () => ProgressFigures.FirstHours.Value.Average(static player => ExpectedMissions - player.GetState<GoalProgressLog>().MissionCount)),
    ];

    /// <summary>Returns what a player gets from all daily tasks and season tasks of a day.</summary>
    /// <param name="tasks">The daily tasks for a range of levels. The player has the first of these levels.</param>
    static DailyRewards CalculateDay(Settings settings, DailyTasksRange tasks)
    {
        var level = tasks.range[0];
        var rewardsPerTask = settings.Get<SettingsDailyTasksScriptable>().Data.GetRewardsById(tasks.id)!;
        var coinsPerTask = rewardsPerTask.Where(static reward => reward.rewardSubType == "SC").Sum(static reward => reward.value);
        var gemsInRewardBoxes = GetGemsInBoxes(settings, tasks.rewardTierBoxes, level);
        var seasonRewards = GetSeasonTaskRewards(settings);
        return new(level,
            Auctions: TasksPerDay * coinsPerTask / settings.GetAuctionProfit(level),
            Gems: gemsInRewardBoxes + GetAverageAmount(seasonRewards, "HC"),
            Experience: GetAverageAmount(seasonRewards, "EXPERIENCE"));
    }

    static double GetGemsInBoxes(Settings settings, IEnumerable<string> boxIds, int level)
    {
        var boxes = boxIds.Select(id => settings.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(id)!);
        var gemRewards = boxes.SelectMany(box => box.GetContent(level).rewards).Where(static reward => reward.rewardSubType == "HC");
        return gemRewards.Sum(static reward => (reward.min + reward.max) / 2.0);
    }

    /// <summary>Returns the rewards of the season's tasks that a player gets each day.</summary>
    static TaskRewardData[] GetSeasonTaskRewards(Settings settings)
    {
        var taskSettings = settings.Get<SettingsTaskScriptable>().Data;
        var rewardIds = SeasonTaskEndpoints.NewTaskDifficulties.Select(difficulty => taskSettings.tasksData[0].rewards[difficulty]);
        return [.. rewardIds.SelectMany(id => taskSettings.GetRewardById(id)!.rewards)];
    }

    static double GetAverageAmount(TaskRewardData[] rewards, string currency) =>
        rewards.Where(reward => reward.rewardSubType == currency).Sum(static reward => reward.values.Average());

    static IEnumerable<SecondBoxResult> SecondBoxes =>
        ProgressFigures.EagerAndCasualPlayers.SelectMany(static player => player.GetState<GoalProgressLog>().SecondBoxes);

    /// <summary>
    /// Returns the experience of a day, measured in the experience of one auction. Compares it with simulated players of about the same level who opened the
    /// second reward box of a day.
    /// </summary>
    static double GetExperienceInAuctions(DailyRewards day)
    {
        // allows a larger difference if no player has opened a box near this level
        var smallestDifference = SecondBoxes.Min(box => Math.Abs(box.Level - day.Level));
        var maxDifference = Math.Max(MaxLevelDifference, smallestDifference);
        var comparableBoxes = SecondBoxes.Where(box => Math.Abs(box.Level - day.Level) <= maxDifference);
        return day.Experience / comparableBoxes.Average(static box => box.AuctionExperience);
    }

    static double GetAuctionsForSecondBox(Func<int, bool> includesLevel) =>
        SecondBoxes.Where(box => includesLevel(box.Level)).Average(static box => box.Auctions);

    sealed record DailyRewards(int Level, double Auctions, double Gems, double Experience);
}
