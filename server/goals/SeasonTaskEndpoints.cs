namespace Vantor.Server;

/// <summary>Handles requests under "tasks/" for season tasks, of which the player gets five each day.</summary>
// The separate daily tasks are chosen first, because they depend on the player's level. The rewards for season tasks can raise this level.
[RunsAfter(typeof(BigTaskEndpoints), typeof(DailyTaskEndpoints))]
public sealed class SeasonTaskEndpoints : FeatureEndpoints
{
    /// <summary>The difficulties of the tasks that a player gets each day.</summary>
    public static IReadOnlyList<Difficult> NewTaskDifficulties { get; } =
        [Difficult.EASY, Difficult.EASY, Difficult.MEDIUM, Difficult.MEDIUM, Difficult.HARD];

    readonly Settings settings;

    public SeasonTaskEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<CollectOrReplaceTaskRequest>(EndpointType.PostCompleteTask, CompleteTask);
        MapPost<CollectOrReplaceTaskRequest>(EndpointType.PostReplaceTask, ReplaceTask);
        MapPost<OpenTaskChestRequest>(EndpointType.PostCollectBoxTask, (player, request, now) => request.scope == "season" ? OpenChest(player, now) : new());
    }

    SettingsTaskData Rules => settings.Get<SettingsTaskScriptable>().Data;

    TasksConfig SeasonSettings => Rules.GetTaskConfigByType(TaskConfigType.SEASON)!;

    /// <summary>Gives the reward of a completed task. Ignores unfinished and already collected tasks.</summary>
    GameResponseBase CompleteTask(Player player, CollectOrReplaceTaskRequest request, DateTime now)
    {
        if (player.GetReadOnly<PlayerTaskData>().season.tasks.Find(task => task.id == request.taskId) is { } task && task.IsCompleted())
            CompleteTask(player, task, now);
        return new();
    }

    void CompleteTask(Player player, TaskSaveData task, DateTime now)
    {
        var season = player.GetForReplacingGoals<PlayerTaskData>().season;
        season.tasks.Remove(task);
        season.amountCompleted++;
        player.GiveRewards(task.rewards, settings, now);
    }

    GameResponseBase OpenChest(Player player, DateTime now)
    {
        var season = player.GetReadOnly<PlayerTaskData>().season;
        if (!SeasonSettings.HasMysteryBox() || !season.CanCollectMysteryBox(SeasonSettings) || season.MysteryBoxCollected(season.validUntil ?? now))
            return new();

        player.GetForReplacingGoals<PlayerTaskData>();
        season.amountCompleted -= SeasonSettings.amountToChest;
        season.lastCollectedDate = now;
        player.GiveRewards([new RewardValueDataWithString { rewardType = EnumType.MYSTERY_BOX, rewardSubType = SeasonSettings.chestMysteryBoxId, value = 1 }],
            settings, now);
        return new();
    }

    /// <summary>Replaces a task with a new one, and takes the price. If the player no longer has the task, returns one of the current tasks for free.</summary>
    ReplacePlayerTaskResponse ReplaceTask(Player player, CollectOrReplaceTaskRequest request, DateTime now)
    {
        var season = player.Get<PlayerTaskData>().season;
        var index = season.tasks.FindIndex(task => task.id == request.taskId);
        if (index < 0 || season.tasks[index].IsCompleted())
            return new() { newTask = index < 0 ? season.tasks.FirstOrDefault() : season.tasks[index] };

        var oldTask = season.tasks[index];
        if (DrawTask(player, oldTask.difficulty, [.. season.tasks.Select(static task => task.taskConfigId)], now) is not { } task)
            return new() { newTask = oldTask };

        player.PayCosts([SeasonSettings.replaceCost]);
        player.GetForReplacingGoals<PlayerTaskData>().season.tasks[index] = task;
        return new() { newTask = task };
    }

    /// <summary>On a new day, gives the uncollected rewards of the old day and chooses new tasks at random. The operation that follows then already counts
    /// towards the new tasks.</summary>
    public override void UpdateBeforeEachRequest(Player player, DateTime now)
    {
        if (player.GetReadOnly<PlayerTaskData>().season is not { validUntil: { } end } season || now + UsableBuildingExtensions.ClientClockTolerance < end)
            return;

        // dates the rewards at the last moment of the old day, so that their points count for the season of that day
        var last = end.AddTicks(-1);
        foreach (var task in season.tasks.FindAll(static task => task.IsCompleted()))
            CompleteTask(player, task, last);
        OpenChest(player, last);
        DrawNewTasks(player, now);
    }

    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        if (player.GetReadOnly<PlayerTaskData>().season.validUntil is null && player.Status.level >= SeasonSettings.unlockLevel)
            DrawNewTasks(player, now);
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        foreach (var task in player.GetReadOnly<PlayerTaskData>().season.tasks)
            if (Rules.GetTaskConfigDataById(task.taskConfigId) is { } config
                && GoalTracker.CalculateNewProgress(task.progress, task.goal, CreateGoal(player, config, task.extra, now), playerEvent) is var progress
                && progress != task.progress)
            {
                player.Get<PlayerTaskData>();
                task.progress = progress;
            }
    }

    Goal CreateGoal(Player player, TaskConfigData config, string extra, DateTime now) =>
        new(config.type, [extra.Length > 0 ? extra : config.param], player, settings, now);

    void DrawNewTasks(Player player, DateTime now)
    {
        var season = player.GetForReplacingGoals<PlayerTaskData>().season;
        var drawnIds = new HashSet<string>();
        season.tasks = [];
        foreach (var difficulty in NewTaskDifficulties)
            if (DrawTask(player, difficulty, drawnIds, now) is { } task)
            {
                season.tasks.Add(task);
                drawnIds.Add(task.taskConfigId);
            }

        season.validUntil = settings.GetNextDayStart(now);
    }

    /// <summary>Chooses a new task at random. Its type differs from those of the excluded tasks, and the player can already make progress with it. Returns
    /// null if there is none.</summary>
    TaskSaveData? DrawTask(Player player, Difficult difficulty, HashSet<string> excludedTaskIds, DateTime now)
    {
        var excludedTypes = excludedTaskIds.Select(id => Rules.GetTaskConfigDataById(id)!.type).ToHashSet();
        var random = player.GetRandom("season tasks");
        foreach (var config in random.ShuffleReproducibly(
            Rules.tasksData.Where(config => GoalTracker.IsGoalKindTracked(config.type) && !excludedTypes.Contains(config.type)),
            static config => config.id))
        {
            var availableExtras = Rules.GetPossibleSubjects(config).Where(extra => GoalTracker.CanProgress(CreateGoal(player, config, extra, now))).ToArray();
            if (availableExtras.Length == 0)
                continue;
            return new()
            {
                id = NewPlayerFactory.CreateRandomObjectId(),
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
