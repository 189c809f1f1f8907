using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Base class for tests that check which goals an action of the player counts for. Each feature tests its own actions.</summary>
public abstract class GoalCountingTest : OperationsTest
{
    const int UnreachableGoal = 1_000_000;

    /// <summary>The goals that must count an auction in which the player wins both units.</summary>
    protected const string WonAuctionGoals = "season HAUL_X_ITEMS_CATEGORY 2, season HAUL_X_ITEMS_RARITY 2, season HAUL_X_ITEMS_STATE 2, season PLAY_AUCTION_WIN_X_UNITS 2, season PLAY_AUCTION_X, season PLAY_AUCTION_X_FINISH_1_PLACE, "
        + "today PLAY_AUCTION_WIN_X_ITEMS all, today PLAY_AUCTION_WIN_X_UNITS 2, today PLAY_AUCTION_X";

    /// <summary>The goals that must count a sale in the pawnshop.</summary>
    protected const string SaleGoals = "season SELL_X_ITEMS_CATEGORY, season SELL_X_ITEMS_PROFIT, season SELL_X_ITEMS_RARITY, today SELL_X_ITEMS_PAWNSHOP";

    static SettingsTaskData TaskSettings => settings.Get<SettingsTaskScriptable>().Data;

    /// <summary>Number of items in the last auction. Tests set it, because some goals count all of them.</summary>
    protected int itemCount;

    /// <summary>Sets a mission or a big task as the player's goal, together with one task of every general type.</summary>
    void SetGoals(Enum goal, string goalParameters)
    {
        var parameters = goalParameters.Split('~', StringSplitOptions.RemoveEmptyEntries);
        Player.Set(new PlayerMissionData
        {
            chapterOrder = 1,
            missionOrder = 1,
            goal = UnreachableGoal,
            type = goal as MissionType? ?? MissionType.NONE,
            @params = parameters,
            status = MissionStatus.ONGOING,
        });
        foreach (var group in Player.Get<PlayerAuctionsBigTasksData>().info)
            group.bigTasks = goal is BigTaskType type && group == Player.Get<PlayerAuctionsBigTasksData>().info[0]
                ? [new() { id = "find", bigTaskType = type, parameters = parameters, goal = UnreachableGoal * 100 }] : [];
        Player.Get<PlayerDailyTasksData>().tasks = [.. Enum.GetValues<DailyTaskType>().Where(static type => GoalTracker.IsGoalKindTracked(type))
            .Select(
                static type => new DailyTaskSaveData { id = $"{type}", type = type, goal = UnreachableGoal, @params = [], status = DailyTaskStatus.ONGOING })];
        Player.Get<PlayerTaskData>().season.tasks = [.. TaskSettings.tasksData.Where(static task => GoalTracker.IsGoalKindTracked(task.type))
            .DistinctBy(static task => task.type)
            .Select(static task => new TaskSaveData { id = task.id, taskConfigId = task.id, goal = UnreachableGoal })];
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

    /// <summary>Performs an action, and checks which goals have counted it and how often.</summary>
    /// <param name="goal">Type of the mission or big task to set. Any other value sets neither, for actions that only general tasks count.</param>
    /// <param name="goalParameters">Parameters of that mission or big task, separated by "~".</param>
    /// <param name="expectedGoals">The goals whose progress must change, each with the amount if it is more than 1.</param>
    protected void AssertGoalsProgress(Enum goal, string goalParameters, string expectedGoals, Action performAction)
    {
        GiveLevelAndMoney();
        (Player.Wallet.busTicket, Player.Wallet.energy) = (100, 100);
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
        SetGoals(goal, goalParameters);
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
        var before = GetProgress();
        performAction();
        Assert.Equal(expectedGoals,
            string.Join(", ", GetProgress().Select(pair => (pair.Key, Steps: pair.Value - before[pair.Key])).Where(static entry => entry.Steps > 0)
                .OrderBy(static entry => entry.Key, StringComparer.Ordinal).Select(entry => entry.Steps == 1 ? entry.Key
                    : $"{entry.Key} {(entry.Steps == itemCount ? "all" : entry.Steps > 60 ? "much" : entry.Steps)}")));
    }
}
