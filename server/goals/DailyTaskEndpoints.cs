namespace Vantor.Server;

/// <summary>Handles requests for daily tasks ("tasks/…-daily-…"): small tasks for one day, whose points unlock reward boxes.</summary>
public sealed class DailyTaskEndpoints : FeatureEndpoints
{
    /// <summary>How many tasks a player gets each day, besides the login task and the extra task for an ad or a purchase.</summary>
    const int RegularTaskCount = 5;

    readonly Settings settings;

    public DailyTaskEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<CollectOrReplaceTaskRequest>(EndpointType.PostCollectDailyTask,
            (player, request, now) => CollectRewards(player, task => task.id == request.taskId, now));
        MapPost(EndpointType.PostCollectAllDailyTask, (player, now) => CollectRewards(player, static _ => true, now));
        MapPost<OpenDailyTaskBoxRequest>(EndpointType.PostCollectDailyTaskBox, (player, request, now) => OpenRewardBox(player, request.tier, now));
    }

    SettingsDailyTasksData Rules => settings.Get<SettingsDailyTasksScriptable>().Data;

    /// <summary>Gives the rewards of all completed tasks that the condition selects. Ignores unfinished tasks.</summary>
    GameResponseBase CollectRewards(Player player, Predicate<DailyTaskSaveData> isSelected, DateTime now)
    {
        var today = player.Get<PlayerDailyTasksData>();
        var completedTasks = today.tasks.FindAll(task => task.IsCompleted() && isSelected(task));
        foreach (var task in completedTasks)
        {
            task.status = DailyTaskStatus.COLLECTED;
            today.points += task.points;
            player.GiveRewards(Rules.GetRewardsById(task.rewardQualityId), settings, now);
        }

        // the response must also contain the new points
        if (completedTasks.Count > 0)
            player.AddTaskRecordToResponse<PlayerDailyTasksData>();
        return new();
    }

    /// <summary>Gives the mystery box that the player gets for enough points. Does nothing if there are too few points, or if the box was already
    /// opened.</summary>
    /// <param name="tier">The number of the reward box, starting at 1.</param>
    GameResponseBase OpenRewardBox(Player player, int tier, DateTime now)
    {
        var today = player.Get<PlayerDailyTasksData>();
        if (today.GetRewardBoxState(tier, Rules) == RewardBoxState.COMPLETED)
        {
            today.tierCollected.Add(tier);
            player.AddTaskRecordToResponse<PlayerDailyTasksData>();

            var mysteryBoxId = today.rewardTierBoxes[tier - 1];
            player.GiveRewards([new RewardValueDataWithString { rewardType = EnumType.MYSTERY_BOX, rewardSubType = mysteryBoxId, value = 1 }], settings, now);
        }

        return new();
    }

    /// <summary>On a new day, gives the uncollected rewards of the old day and chooses new tasks at random. The operation that follows then already counts
    /// towards the new tasks.</summary>
    public override void UpdateBeforeEachRequest(Player player, DateTime now)
    {
        var lastDay = player.GetReadOnly<PlayerDailyTasksData>();
        var isNewDay = lastDay.validUntil <= now + UsableBuildingExtensions.ClientClockTolerance;
        if (!isNewDay)
            return;

        CollectRewards(player, static _ => true, now);
        for (var tier = 1; tier <= lastDay.rewardTierBoxes.Count; tier++)
            OpenRewardBox(player, tier, now);
        DrawNewTasks(player, now);
    }

    /// <summary>Chooses the first tasks when the player reaches the level that unlocks them.</summary>
    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        var hadNoTasksYet = player.GetReadOnly<PlayerDailyTasksData>().validUntil is null;
        if (hadNoTasksYet && player.Status.level >= Rules.configData.unlockLevel)
            DrawNewTasks(player, now);
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        foreach (var task in player.GetReadOnly<PlayerDailyTasksData>().tasks)
            if (task.status == DailyTaskStatus.ONGOING)
                UpdateProgress(player, task, playerEvent, now);
    }

    void UpdateProgress(Player player, DailyTaskSaveData task, PlayerEvent playerEvent, DateTime now)
    {
        var goal = CreateGoal(player, task.type, task.@params, now);
        var progress = GoalTracker.CalculateNewProgress(task.progress, task.goal, goal, playerEvent);
        if (progress == task.progress)
            return;

        player.MarkAsChanged<PlayerDailyTasksData>();
        task.progress = progress;
        if (progress >= task.goal)
            task.status = DailyTaskStatus.COMPLETED;
    }

    Goal CreateGoal(Player player, DailyTaskType type, string[] parameters, DateTime now) => new(type, parameters, player, settings, now);

    /// <summary>Replaces the player's tasks and reward boxes with those of a new day. They depend on the player's level.</summary>
    void DrawNewTasks(Player player, DateTime now)
    {
        var today = player.Get<PlayerDailyTasksData>();
        var previousTypes = today.tasks.Select(static task => task.type).ToHashSet();
        var rulesForLevel = GetRulesForLevel(player.Status.level);
        var newTasks = DrawTasks(player, rulesForLevel.tasksData, previousTypes, now);

        today.tasks = [.. newTasks.OrderBy(static task => task.order).Select(task => CreateTask(task, rewardQualityId: rulesForLevel.id))];
        today.points = 0;
        today.tierCollected = [];
        today.rewardTierBoxes = [.. rulesForLevel.rewardTierBoxes];
        today.validUntil = settings.GetNextDayStart(now);
        player.AddTaskRecordToResponse<PlayerDailyTasksData>();
    }

    DailyTasksRange GetRulesForLevel(int playerLevel)
    {
        // the first number of a range is its lowest level
        return Array.FindLast(Rules.dailyTasks, entry => entry.range[0] <= playerLevel) ?? Rules.dailyTasks[0];
    }

    /// <summary>Chooses the login task, the regular tasks and an extra task for an ad or a purchase.</summary>
    List<SettingsDailyTask> DrawTasks(Player player, SettingsDailyTask[] allTasks, HashSet<DailyTaskType> previousTypes, DateTime now)
    {
        var possibleTasks = allTasks.Where(task => task.enabled && CanProgress(player, task, now)).ToLookup(GetTaskGroup);
        List<SettingsDailyTask> chosenTasks = [.. possibleTasks[TaskGroup.Login]];

        var random = player.GetRandom("daily tasks");
        var shuffledTasks = random.ShuffleReproducibly(possibleTasks[TaskGroup.Regular], static task => task.id);
        chosenTasks.AddRange(ChooseRegularTasks(shuffledTasks, previousTypes));

        // chooses the type of the extra task first, and then a task of this type; otherwise, ad tasks would be too frequent, because there is one for each of
        // the many ad locations
        var extraTasksByType = possibleTasks[TaskGroup.Extra].GroupBy(static task => task.type).ToArray();
        if (extraTasksByType.Length > 0)
        {
            var extraTasksOfOneType = random.Pick(extraTasksByType).ToArray();
            chosenTasks.Add(random.Pick(extraTasksOfOneType));
        }

        return chosenTasks;
    }

    bool CanProgress(Player player, SettingsDailyTask task, DateTime now) =>
        task.type == DailyTaskType.DAILY_LOGIN || GoalTracker.CanProgress(CreateGoal(player, task.type, task.@params, now));

    static TaskGroup GetTaskGroup(SettingsDailyTask task) => task.type switch
    {
        DailyTaskType.DAILY_LOGIN => TaskGroup.Login,
        DailyTaskType.DIRECT_AD_CONTROL or DailyTaskType.IAP_PURCHASE_X_TIMES => TaskGroup.Extra,
        _ => TaskGroup.Regular,
    };

    /// <summary>Creates a task for the player. The login task is already completed.</summary>
    static DailyTaskSaveData CreateTask(SettingsDailyTask taskSettings, string rewardQualityId)
    {
        var isLogin = taskSettings.type == DailyTaskType.DAILY_LOGIN;
        return new()
        {
            id = NewPlayerFactory.CreateRandomObjectId(),
            dailyTaskConfigId = taskSettings.id,
            order = taskSettings.order,
            type = taskSettings.type,
            @params = taskSettings.@params,
            goal = taskSettings.goal,
            points = taskSettings.points,
            rewardQualityId = rewardQualityId,
            progress = isLogin ? taskSettings.goal : 0,
            status = isLogin ? DailyTaskStatus.COMPLETED : DailyTaskStatus.ONGOING,
        };
    }

    /// <summary>Chooses the first of the shuffled tasks. At least one is about auctions, and at least one has a type that the day before didn't have.</summary>
    static List<SettingsDailyTask> ChooseRegularTasks(SettingsDailyTask[] shuffledTasks, HashSet<DailyTaskType> previousTypes)
    {
        // moves a task about auctions to the front, so that it is chosen in any case
        var tasks = shuffledTasks.ToList();
        var auctionTask = tasks.Find(IsAboutAuctions);
        if (auctionTask is not null)
        {
            tasks.Remove(auctionTask);
            tasks.Insert(0, auctionTask);
        }

        var chosenTasks = tasks.Take(RegularTaskCount).ToList();
        var hasNewType = chosenTasks.Exists(task => !previousTypes.Contains(task.type));
        if (!hasNewType)
        {
            var taskOfNewType = tasks.Find(task => !previousTypes.Contains(task.type));
            if (taskOfNewType is not null)
                chosenTasks[^1] = taskOfNewType;
        }

        return chosenTasks;
    }

    static bool IsAboutAuctions(SettingsDailyTask task) =>
        task.type is DailyTaskType.PLAY_AUCTION_X or DailyTaskType.PLAY_AUCTION_WIN_X_UNITS or DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS;

    enum TaskGroup { Login, Regular, Extra }
}
