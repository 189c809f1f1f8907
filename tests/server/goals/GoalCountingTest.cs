using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Base class for tests that check which goals an action of the player counts for. Each feature tests its own actions.</summary>
public abstract class GoalCountingTest : OperationsTest
{
    const int UnreachableGoal = 1_000_000;

    /// <summary>A higher goal for big tasks, because one type of them counts all of the player's coins.</summary>
    const int UnreachableBigTaskGoal = 100_000_000;

    /// <summary>Amounts above this depend on prices, so that tests only expect "much".</summary>
    const int HighestExactAmount = 60;

    /// <summary>The goals that must count an auction in which the player wins both units.</summary>
    protected const string WonAuctionGoals = "season HAUL_X_ITEMS_CATEGORY 2, season HAUL_X_ITEMS_RARITY 2, season HAUL_X_ITEMS_STATE 2, "
        + "season PLAY_AUCTION_WIN_X_UNITS 2, season PLAY_AUCTION_X, season PLAY_AUCTION_X_FINISH_1_PLACE, "
        + "today PLAY_AUCTION_WIN_X_ITEMS all, today PLAY_AUCTION_WIN_X_UNITS 2, today PLAY_AUCTION_X";

    /// <summary>The goals that must count a sale in the pawnshop.</summary>
    protected const string SaleGoals = "season SELL_X_ITEMS_CATEGORY, season SELL_X_ITEMS_PROFIT, season SELL_X_ITEMS_RARITY, today SELL_X_ITEMS_PAWNSHOP";

    static SettingsTaskData TaskSettings => settings.Get<SettingsTaskScriptable>().Data;

    /// <summary>Number of items in the last auction. Tests set it, because some goals count all of them.</summary>
    protected int itemCount;

    /// <summary>Performs an action, and checks which of the player's goals count it. The player has one mission or big task, and also one daily task and one
    /// season task of each type.</summary>
    /// <param name="goal">The type of the mission or big task. <see cref="MissionType.NONE"/> if the action counts for neither.</param>
    /// <param name="goalParameters">The parameters of that mission or big task, separated by "~".</param>
    /// <param name="expectedGoals">The goals that count the action, in the form of <see cref="DescribeCountedGoals"/>.</param>
    protected void AssertGoalsProgress(Enum goal, string goalParameters, string expectedGoals, Action performAction)
    {
        GiveLevelAndMoney();
        Player.Wallet.busTicket = 100;
        Player.Wallet.energy = 100;
        ReplaceGoals(goal, goalParameters.Split('~', StringSplitOptions.RemoveEmptyEntries));

        var progressBefore = GetProgress();
        performAction();
        Assert.Equal(expectedGoals, DescribeCountedGoals(progressBefore));
    }

    /// <summary>Replaces the goals that the server has chosen for the player.</summary>
    void ReplaceGoals(Enum missionOrBigTask, string[] parameters)
    {
        // with the first request, the server creates its own goals
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
        SetMissionOrBigTask(missionOrBigTask, parameters);
        SetGeneralTasks();

        // with the next request, the new goals count what the player already has, and only the tested action is left to count
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
    }

    /// <summary>Returns the goals that have made progress, such as "mission 2, season PLAY_AUCTION_X". Without a number, the progress is 1.</summary>
    string DescribeCountedGoals(Dictionary<string, int> progressBefore)
    {
        var countedGoals = new List<string>();
        foreach (var (name, progress) in GetProgress().OrderBy(static pair => pair.Key, StringComparer.Ordinal))
        {
            var amount = progress - progressBefore[name];
            if (amount > 0)
                countedGoals.Add(DescribeProgress(name, amount));
        }

        return string.Join(", ", countedGoals);
    }

    /// <summary>Returns the goal's name, and its progress if this isn't 1: a number, "all" for the number of items in the last auction, or "much".</summary>
    string DescribeProgress(string goalName, int amount)
    {
        if (amount == 1)
            return goalName;
        if (amount == itemCount)
            return $"{goalName} all";
        return amount > HighestExactAmount ? $"{goalName} much" : $"{goalName} {amount}";
    }

    /// <summary>Makes a goal the player's mission or only big task, depending on its type. Removes all other big tasks.</summary>
    void SetMissionOrBigTask(Enum goal, string[] parameters)
    {
        // if the goal isn't a mission, the player's mission gets the type NONE, which counts nothing
        Player.Set(new PlayerMissionData
        {
            chapterOrder = 1,
            missionOrder = 1,
            goal = UnreachableGoal,
            type = goal as MissionType? ?? MissionType.NONE,
            @params = parameters,
            status = MissionStatus.ONGOING,
        });

        var bigTaskGroups = Player.Get<PlayerAuctionsBigTasksData>().info;
        foreach (var group in bigTaskGroups)
            group.bigTasks = [];
        if (goal is BigTaskType bigTaskType)
            bigTaskGroups[0].bigTasks = [new() { id = "find", bigTaskType = bigTaskType, parameters = parameters, goal = UnreachableBigTaskGoal }];
    }

    /// <summary>Gives the player a daily task and a season task of each type that the server tracks.</summary>
    void SetGeneralTasks()
    {
        var dailyTasks = Player.Get<PlayerDailyTasksData>();
        dailyTasks.tasks = [];
        foreach (var type in Enum.GetValues<DailyTaskType>())
            if (GoalTracker.IsGoalKindTracked(type))
                dailyTasks.tasks.Add(new() { id = $"{type}", type = type, goal = UnreachableGoal, @params = [], status = DailyTaskStatus.ONGOING });

        // the player gets the first season task of each type in the settings
        var seasonTasks = Player.Get<PlayerTaskData>().season;
        seasonTasks.tasks = [];
        foreach (var taskSettings in TaskSettings.tasksData.DistinctBy(static task => task.type))
            if (GoalTracker.IsGoalKindTracked(taskSettings.type))
                seasonTasks.tasks.Add(new() { id = taskSettings.id, taskConfigId = taskSettings.id, goal = UnreachableGoal });
    }

    /// <summary>Returns the progress of every goal. The keys are the names that the tests use, such as "today PLAY_AUCTION_X" for a daily task.</summary>
    Dictionary<string, int> GetProgress()
    {
        var progress = new Dictionary<string, int>();
        foreach (var dailyTask in Player.Get<PlayerDailyTasksData>().tasks)
            progress.Add($"today {dailyTask.type}", dailyTask.progress);

        foreach (var seasonTask in Player.Get<PlayerTaskData>().season.tasks)
        {
            var taskSettings = TaskSettings.FindTaskConfig(seasonTask.taskConfigId)!;
            progress[$"season {taskSettings.type}"] = seasonTask.progress;
        }

        progress["mission"] = Player.Get<PlayerMissionData>().progress;

        // "great find" is the tests' name for the only big task; if the player has none, its progress is 0
        var bigTasks = Player.Get<PlayerAuctionsBigTasksData>().info.SelectMany(static group => group.bigTasks);
        progress["great find"] = bigTasks.Sum(static task => task.progress);
        return progress;
    }
}
