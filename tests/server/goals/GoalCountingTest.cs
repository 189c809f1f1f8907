using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Base class for tests that check which goals an action of the player counts for. Each feature tests its own actions.</summary>
public abstract class GoalCountingTest : OperationsTest
{
    const int UnreachableGoal = 1_000_000;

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

    /// <summary>Performs an action, and checks which goals have counted it and how often.</summary>
    /// <param name="goal">Type of the mission or big task to set. Any other value sets neither, for actions that only general tasks count.</param>
    /// <param name="goalParameters">Parameters of that mission or big task, separated by "~".</param>
    /// <param name="expectedGoals">The goals whose progress must change, each with the amount if it is more than 1: a number, "all" for the number of items
    /// in the last auction, or "much" for an amount above 60. "today" stands for daily tasks, "season" for season tasks, and "great find" for big
    /// tasks.</param>
    protected void AssertGoalsProgress(Enum goal, string goalParameters, string expectedGoals, Action performAction)
    {
        GiveLevelAndMoney();
        Player.Wallet.busTicket = 100;
        Player.Wallet.energy = 100;

        // the first request creates the player's goals, which the test then replaces; the second one counts what the player already has
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
        SetMissionOrBigTask(goal, goalParameters.Split('~', StringSplitOptions.RemoveEmptyEntries));
        SetGeneralTasks();
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);

        var progressBefore = GetProgress();
        performAction();
        var countedGoals = new List<string>();
        foreach (var (name, progress) in GetProgress().OrderBy(static pair => pair.Key, StringComparer.Ordinal))
        {
            var amount = progress - progressBefore[name];
            if (amount > 0)
                countedGoals.Add(DescribeProgress(name, amount));
        }

        Assert.Equal(expectedGoals, string.Join(", ", countedGoals));
    }

    string DescribeProgress(string goalName, int amount)
    {
        if (amount == 1)
            return goalName;
        if (amount == itemCount)
            return $"{goalName} all";
        return amount > HighestExactAmount ? $"{goalName} much" : $"{goalName} {amount}";
    }

    /// <summary>Sets the player's only mission or big task. If the goal is a big task, the mission gets no type, and the other way round.</summary>
    void SetMissionOrBigTask(Enum goal, string[] parameters)
    {
        Player.Set(new PlayerMissionData
        {
            chapterOrder = 1,
            missionOrder = 1,
            goal = UnreachableGoal,
            type = goal as MissionType? ?? MissionType.NONE,
            @params = parameters,
            status = MissionStatus.ONGOING,
        });

        // replaces the big tasks that the player already has
        var bigTaskGroups = Player.Get<PlayerAuctionsBigTasksData>().info;
        foreach (var group in bigTaskGroups)
            group.bigTasks = [];
        if (goal is BigTaskType bigTaskType)
            bigTaskGroups[0].bigTasks = [new() { id = "find", bigTaskType = bigTaskType, parameters = parameters, goal = UnreachableGoal * 100 }];
    }

    /// <summary>Gives the player a daily task and a season task of each type.</summary>
    void SetGeneralTasks()
    {
        var dailyTaskTypes = Enum.GetValues<DailyTaskType>().Where(static type => GoalTracker.IsGoalKindTracked(type));
        Player.Get<PlayerDailyTasksData>().tasks = [.. dailyTaskTypes.Select(static type =>
            new DailyTaskSaveData { id = $"{type}", type = type, goal = UnreachableGoal, @params = [], status = DailyTaskStatus.ONGOING })];

        var seasonTasks = TaskSettings.tasksData.Where(static task => GoalTracker.IsGoalKindTracked(task.type)).DistinctBy(static task => task.type);
        Player.Get<PlayerTaskData>().season.tasks =
            [.. seasonTasks.Select(static task => new TaskSaveData { id = task.id, taskConfigId = task.id, goal = UnreachableGoal })];
    }

    /// <summary>Returns the progress of every goal, by the name that the tests use for it.</summary>
    Dictionary<string, int> GetProgress()
    {
        var progress = Player.Get<PlayerDailyTasksData>().tasks.ToDictionary(static task => $"today {task.type}", static task => task.progress);
        foreach (var task in Player.Get<PlayerTaskData>().season.tasks)
            progress[$"season {TaskSettings.GetTaskConfigDataById(task.taskConfigId)!.type}"] = task.progress;
        progress["mission"] = Player.Get<PlayerMissionData>().progress;
        progress["great find"] = Player.Get<PlayerAuctionsBigTasksData>().info.Sum(static group => group.bigTasks.Sum(static task => task.progress));
        return progress;
    }
}
