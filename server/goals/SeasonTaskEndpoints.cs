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
        var task = player.GetReadOnly<PlayerTaskData>().season.tasks.Find(task => task.id == request.taskId);
        if (task?.IsCompleted() == true)
            CollectReward(player, task, now);
        return new();
    }

    /// <summary>Removes a completed task, gives its reward, and counts it towards the next chest.</summary>
    void CollectReward(Player player, TaskSaveData task, DateTime now)
    {
        var season = player.Get<PlayerTaskData>().season;
        season.tasks.Remove(task);
        season.amountCompleted++;
        player.AddTaskRecordToResponse<PlayerTaskData>();
        player.GiveRewards(task.rewards, settings, now);
    }

    /// <summary>Opens the chest that the player gets for several completed tasks, and gives the mystery box in it. Does nothing if there is no chest yet, or if
    /// the player has already opened one today.</summary>
    GameResponseBase OpenChest(Player player, DateTime now)
    {
        var season = player.Get<PlayerTaskData>().season;
        var hasChest = SeasonSettings.HasMysteryBox() && season.CanCollectMysteryBox(SeasonSettings);
        var wasOpenedToday = season.MysteryBoxCollected(nextReset: season.validUntil ?? now);
        if (!hasChest || wasOpenedToday)
            return new();

        season.amountCompleted -= SeasonSettings.amountToChest;
        season.lastCollectedDate = now;
        player.AddTaskRecordToResponse<PlayerTaskData>();

        var mysteryBox = new RewardValueDataWithString { rewardType = EnumType.MYSTERY_BOX, rewardSubType = SeasonSettings.chestMysteryBoxId, value = 1 };
        player.GiveRewards([mysteryBox], settings, now);
        return new();
    }

    /// <summary>Replaces a task with a new one, and takes the price. If the player no longer has the task, returns one of the current tasks for free.</summary>
    ReplacePlayerTaskResponse ReplaceTask(Player player, CollectOrReplaceTaskRequest request, DateTime now)
    {
        var tasks = player.Get<PlayerTaskData>().season.tasks;
        var index = tasks.FindIndex(task => task.id == request.taskId);
        if (index < 0)
            return new() { newTask = tasks.FirstOrDefault() };

        var oldTask = tasks[index];
        if (oldTask.IsCompleted())
            return new() { newTask = oldTask };

        HashSet<string> currentTaskIds = [.. tasks.Select(static task => task.taskConfigId)];
        var newTask = DrawTask(player, oldTask.difficulty, excludedTaskIds: currentTaskIds, now);
        if (newTask is null)
            return new() { newTask = oldTask };

        player.PayCosts([SeasonSettings.replaceCost]);
        tasks[index] = newTask;
        player.AddTaskRecordToResponse<PlayerTaskData>();
        return new() { newTask = newTask };
    }

    /// <summary>On a new day, gives the uncollected rewards of the old day and chooses new tasks at random. The operation that follows then already counts
    /// towards the new tasks.</summary>
    public override void UpdateBeforeEachRequest(Player player, DateTime now)
    {
        var season = player.GetReadOnly<PlayerTaskData>().season;
        var isNewDay = season.validUntil <= now + UsableBuildingExtensions.ClientClockTolerance;
        if (!isNewDay)
            return;

        // dates the rewards at the last moment of the old day, so that their points count for the season of that day
        var endOfOldDay = season.validUntil!.Value.AddTicks(-1);
        foreach (var task in season.tasks.FindAll(static task => task.IsCompleted()))
            CollectReward(player, task, endOfOldDay);
        OpenChest(player, endOfOldDay);
        DrawNewTasks(player, now);
    }

    /// <summary>Chooses the first tasks when the player reaches the level that unlocks them.</summary>
    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        var hadNoTasksYet = player.GetReadOnly<PlayerTaskData>().season.validUntil is null;
        if (hadNoTasksYet && player.Status.level >= SeasonSettings.unlockLevel)
            DrawNewTasks(player, now);
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        foreach (var task in player.GetReadOnly<PlayerTaskData>().season.tasks)
            UpdateProgress(player, task, playerEvent, now);
    }

    void UpdateProgress(Player player, TaskSaveData task, PlayerEvent playerEvent, DateTime now)
    {
        // null if this game version no longer has the task
        var config = Rules.FindTaskConfig(task.taskConfigId);
        if (config is null)
            return;

        var progress = GoalTracker.CalculateNewProgress(task.progress, task.goal, CreateGoal(player, config, task.extra, now), playerEvent);
        if (progress == task.progress)
            return;

        player.MarkAsChanged<PlayerTaskData>();
        task.progress = progress;
    }

    /// <param name="subject">The item category or other subject that was chosen for the task; empty if the task's settings name it.</param>
    Goal CreateGoal(Player player, TaskConfigData config, string subject, DateTime now) =>
        new(config.type, Parameters: [subject.Length > 0 ? subject : config.param], player, settings, now);

    /// <summary>Replaces the player's tasks with those of a new day.</summary>
    void DrawNewTasks(Player player, DateTime now)
    {
        var season = player.Get<PlayerTaskData>().season;
        season.tasks = [];
        var drawnTaskIds = new HashSet<string>();
        foreach (var difficulty in NewTaskDifficulties)
        {
            var task = DrawTask(player, difficulty, excludedTaskIds: drawnTaskIds, now);
            if (task is null)
                continue;

            season.tasks.Add(task);
            drawnTaskIds.Add(task.taskConfigId);
        }

        season.validUntil = settings.GetNextDayStart(now);
        player.AddTaskRecordToResponse<PlayerTaskData>();
    }

    /// <summary>Chooses a new task at random. Its type differs from those of the excluded tasks, and the player can already make progress with it. Returns
    /// null if there is none.</summary>
    TaskSaveData? DrawTask(Player player, Difficult difficulty, HashSet<string> excludedTaskIds, DateTime now)
    {
        var excludedTypes = excludedTaskIds.Select(id => Rules.FindTaskConfig(id)!.type).ToHashSet();
        var possibleTasks = Rules.tasksData.Where(config => GoalTracker.IsGoalKindTracked(config.type) && !excludedTypes.Contains(config.type));

        var random = player.GetRandom("season tasks");
        foreach (var config in random.ShuffleReproducibly(possibleTasks, static config => config.id))
        {
            var subjects = FindAchievableSubjects(player, config, now);
            if (subjects.Length > 0)
                return CreateTask(config, difficulty, subject: random.Pick(subjects), random, now);
        }

        return null;
    }

    /// <summary>Returns the item categories or other subjects for which the player can already make progress in this task. The empty text stands for a task
    /// without a subject.</summary>
    string[] FindAchievableSubjects(Player player, TaskConfigData config, DateTime now)
    {
        var possibleSubjects = Rules.GetPossibleSubjects(config);
        return [.. possibleSubjects.Where(subject => GoalTracker.CanProgress(CreateGoal(player, config, subject, now)))];
    }

    /// <summary>Creates a task for the player. The amounts of its rewards are chosen at random.</summary>
    TaskSaveData CreateTask(TaskConfigData config, Difficult difficulty, string subject, Random random, DateTime now)
    {
        var rewards = new List<RewardValueDataWithString>();
        foreach (var reward in Rules.GetRewardById(config.rewards[difficulty])?.rewards ?? [])
        {
            var amount = random.Pick(reward.values);
            rewards.Add(new() { rewardType = reward.rewardType, rewardSubType = reward.rewardSubType, value = amount });
        }

        return new()
        {
            id = NewPlayerFactory.CreateRandomObjectId(),
            taskConfigId = config.id,
            difficulty = difficulty,
            goal = config.GetGoalByDifficult(difficulty),
            extra = subject,
            startDate = now,
            rewards = [.. rewards],
        };
    }
}
