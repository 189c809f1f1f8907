namespace Vantor.Server;

/// <summary>Handles requests under "tasks/" for the tasks of the season. The player gets five new ones each day.</summary>
public sealed class TaskEndpoints : FeatureEndpoints
{
    /// <summary>The difficulties of the tasks that a player gets each day.</summary>
    public static IReadOnlyList<Difficult> Difficulties { get; } = [Difficult.EASY, Difficult.EASY, Difficult.MEDIUM, Difficult.MEDIUM, Difficult.HARD];

    readonly Settings settings;

    public TaskEndpoints(Settings settings)
    {
        this.settings = settings;
        Post<CollectTaskRequest>(EndpointType.PostCompleteTask, Complete);
        Post<CollectTaskRequest>(EndpointType.PostReplaceTask, Replace);
        Post<CollectChestRequest>(EndpointType.PostCollectBoxTask, (player, request, now) => request.scope == "season" ? OpenChest(player, now) : new());
    }

    SettingsTaskData Rules => settings.Get<SettingsTaskScriptable>().Data;

    TasksConfig Scope => Rules.GetTaskConfigByType(TaskConfigType.SEASON)!;

    /// <summary>Gives the reward of a completed task. Ignores unfinished and already collected tasks.</summary>
    GameResponseBase Complete(Player player, CollectTaskRequest request, DateTime now)
    {
        if (player.GetReadOnly<PlayerTaskData>().season.tasks.Find(task => task.id == request.taskId) is { } task && task.IsCompleted())
            Complete(player, task, now);
        return new();
    }

    void Complete(Player player, TaskSaveData task, DateTime now)
    {
        var season = player.GetToReplaceGoals<PlayerTaskData>().season;
        season.tasks.Remove(task);
        season.amountCompleted++;
        player.Give(task.rewards, settings, now);
    }

    GameResponseBase OpenChest(Player player, DateTime now)
    {
        var season = player.GetReadOnly<PlayerTaskData>().season;
        if (!Scope.HasMysteryBox() || !season.CanCollectMysteryBox(Scope) || season.MysteryBoxCollected(season.validUntil ?? now))
            return new();
        player.GetToReplaceGoals<PlayerTaskData>();
        season.amountCompleted -= Scope.amountToChest;
        season.lastCollectedDate = now;
        player.Give([new RewardValueDataWithString { rewardType = EnumType.MYSTERY_BOX, rewardSubType = Scope.chestMysteryBoxId, value = 1 }], settings, now);
        return new();
    }

    /// <summary>Replaces a task with a new one, and takes the price. If the player no longer has the task, returns one of the current tasks for free.</summary>
    ReplacePlayerTaskResponse Replace(Player player, CollectTaskRequest request, DateTime now)
    {
        var season = player.Get<PlayerTaskData>().season;
        var index = season.tasks.FindIndex(task => task.id == request.taskId);
        if (index < 0 || season.tasks[index].IsCompleted())
            return new() { newTask = index < 0 ? season.tasks.FirstOrDefault() : season.tasks[index] };
        var oldTask = season.tasks[index];
        if (Draw(player, oldTask.difficulty, [.. season.tasks.Select(static task => task.taskConfigId)], now) is not { } task)
            return new() { newTask = oldTask };
        player.Pay([Scope.replaceCost]);
        player.GetToReplaceGoals<PlayerTaskData>().season.tasks[index] = task;
        return new() { newTask = task };
    }

    /// <summary>On a new day, gives the uncollected rewards of the old day and draws new tasks. This happens before the operation, so that it counts towards
    /// the new tasks.</summary>
    public override void BeforeOperation(Player player, DateTime now)
    {
        if (player.GetReadOnly<PlayerTaskData>().season is not { validUntil: { } end } season || now + WorkingBuildingExtensions.ClockTolerance < end)
            return;
        // gives the rewards at the last moment of the old day, because the points belong to the season of that day
        var last = end.AddTicks(-1);
        foreach (var task in season.tasks.FindAll(static task => task.IsCompleted()))
            Complete(player, task, last);
        OpenChest(player, last);
        SetTasks(player, now);
    }

    public override void AfterOperation(Player player, DateTime now)
    {
        if (player.GetReadOnly<PlayerTaskData>().season.validUntil is null && player.Status.level >= Scope.unlockLevel)
            SetTasks(player, now);
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        foreach (var task in player.GetReadOnly<PlayerTaskData>().season.tasks)
            if (Rules.GetTaskConfigDataById(task.taskConfigId) is { } config
                && GoalTracker.GetProgress(task.progress, task.goal, GoalOf(player, config, task.extra, now), playerEvent) is var progress
                && progress != task.progress)
            {
                player.Get<PlayerTaskData>();
                task.progress = progress;
            }
    }

    Goal GoalOf(Player player, TaskConfigData config, string extra, DateTime now) =>
        new(config.type, [extra.Length > 0 ? extra : config.param], player, settings, now);

    void SetTasks(Player player, DateTime now)
    {
        var season = player.GetToReplaceGoals<PlayerTaskData>().season;
        var drawnIds = new HashSet<string>();
        season.tasks = [];
        foreach (var difficulty in Difficulties)
            if (Draw(player, difficulty, drawnIds, now) is { } task)
            {
                season.tasks.Add(task);
                drawnIds.Add(task.taskConfigId);
            }
        season.validUntil = settings.GetNextReset(now);
    }

    /// <summary>Draws a new task of a type that the excluded tasks don't have, and for which the player can already do something. Returns null if there is
    /// none.</summary>
    TaskSaveData? Draw(Player player, Difficult difficulty, HashSet<string> excludedTaskIds, DateTime now)
    {
        var excludedTypes = excludedTaskIds.Select(id => Rules.GetTaskConfigDataById(id)!.type).ToHashSet();
        var random = player.GetRandom("season tasks");
        foreach (var config in random.ShuffleStably(Rules.tasksData.Where(config => GoalTracker.IsTracked(config.type) && !excludedTypes.Contains(config.type)),
            static config => config.id))
        {
            var availableExtras = Rules.GetExtras(config).Where(extra => GoalTracker.CanProgress(GoalOf(player, config, extra, now))).ToArray();
            if (availableExtras.Length == 0)
                continue;
            return new()
            {
                id = NewPlayerFactory.NewId(),
                taskConfigId = config.id,
                difficulty = difficulty,
                goal = config.GetGoalByDifficult(difficulty),
                extra = random.Pick(availableExtras),
                startDate = now,
                rewards = [.. (Rules.GetRewardById(config.rewards[difficulty])?.rewards ?? []).Select(reward => new RewardValueDataWithString
                {
                    rewardType = reward.rewardType,
                    rewardSubType = reward.rewardSubType,
                    value = random.Pick(reward.values),
                })],
            };
        }
        return null;
    }
}
