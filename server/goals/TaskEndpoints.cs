namespace Vantor.Server;

/// <summary>Handles requests under "tasks/": the season's tasks, five new ones each day.</summary>
public sealed class TaskEndpoints : FeatureEndpoints
{
    /// <summary>The difficulty of each of a day's tasks.</summary>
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

    /// <summary>Replaces a task with a new one, for a price. If the task is from the day before, returns one of today's tasks for free.</summary>
    ReplacePlayerTaskResponse Replace(Player player, CollectTaskRequest request, DateTime now)
    {
        var season = player.Get<PlayerTaskData>().season;
        var place = season.tasks.FindIndex(task => task.id == request.taskId);
        if (place < 0 || season.tasks[place].IsCompleted())
            return new() { newTask = place < 0 ? season.tasks.FirstOrDefault() : season.tasks[place] };
        var old = season.tasks[place];
        if (Draw(player, old.difficulty, [.. season.tasks.Select(static task => task.taskConfigId)], now) is not { } task)
            return new() { newTask = old };
        player.Pay([Scope.replaceCost]);
        player.GetToReplaceGoals<PlayerTaskData>().season.tasks[place] = task;
        return new() { newTask = task };
    }

    /// <summary>On a new day, gives the uncollected rewards of the old day and sets new tasks, before the operation can count towards them.</summary>
    public override void BeforeOperation(Player player, DateTime now)
    {
        if (player.GetReadOnly<PlayerTaskData>().season is not { validUntil: { } end } season || now + WorkingBuildingExtensions.ClockTolerance < end)
            return;
        // uses the last moment of the old day, because the points belong to the season at that time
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
        var drawn = new HashSet<string>();
        season.tasks = [];
        foreach (var difficulty in Difficulties)
            if (Draw(player, difficulty, drawn, now) is { } task)
            {
                season.tasks.Add(task);
                drawn.Add(task.taskConfigId);
            }
        season.validUntil = settings.GetNextReset(now);
    }

    /// <summary>Returns a new task of a kind that the player doesn't have yet and can already do something for; null if there is none.</summary>
    TaskSaveData? Draw(Player player, Difficult difficulty, HashSet<string> without, DateTime now)
    {
        var types = without.Select(id => Rules.GetTaskConfigDataById(id)!.type).ToHashSet();
        var chance = player.GetRandom("season tasks");
        foreach (var kind in chance.ShuffleStably(Rules.tasksData.Where(kind => GoalTracker.IsTracked(kind.type) && !types.Contains(kind.type)),
            static kind => kind.id))
        {
            var open = Rules.GetExtras(kind).Where(extra => GoalTracker.CanProgress(GoalOf(player, kind, extra, now))).ToArray();
            if (open.Length == 0)
                continue;
            return new()
            {
                id = NewPlayerFactory.NewId(),
                taskConfigId = kind.id,
                difficulty = difficulty,
                goal = kind.GetGoalByDifficult(difficulty),
                extra = chance.Pick(open),
                startDate = now,
                rewards = [.. (Rules.GetRewardById(kind.rewards[difficulty])?.rewards ?? []).Select(reward => new RewardValueDataWithString
                {
                    rewardType = reward.rewardType,
                    rewardSubType = reward.rewardSubType,
                    value = chance.Pick(reward.values),
                })],
            };
        }
        return null;
    }
}
