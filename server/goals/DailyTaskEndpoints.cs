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
        foreach (var task in today.tasks.Where(task => task.IsCompleted() && isSelected(task)))
        {
            task.status = DailyTaskStatus.COLLECTED;
            today.points += task.points;
            player.GetForReplacingGoals<PlayerDailyTasksData>();
            player.GiveRewards(Rules.GetRewardsById(task.rewardQualityId), settings, now);
        }

        return new();
    }

    GameResponseBase OpenRewardBox(Player player, int tier, DateTime now)
    {
        var today = player.Get<PlayerDailyTasksData>();
        if (today.GetRewardBoxState(tier, Rules) == RewardBoxState.COMPLETED)
        {
            player.GetForReplacingGoals<PlayerDailyTasksData>().tierCollected.Add(tier);
            player.GiveRewards(
                [new RewardValueDataWithString { rewardType = EnumType.MYSTERY_BOX, rewardSubType = today.rewardTierBoxes[tier - 1], value = 1 }],
                settings, now);
        }

        return new();
    }

    /// <summary>On a new day, gives the uncollected rewards of the old day and chooses new tasks at random. The operation that follows then already counts
    /// towards the new tasks.</summary>
    public override void UpdateBeforeEachRequest(Player player, DateTime now)
    {
        if (player.GetReadOnly<PlayerDailyTasksData>() is not { validUntil: { } end } || now + UsableBuildingExtensions.ClientClockTolerance < end)
            return;

        CollectRewards(player, static _ => true, now);
        for (var tier = 1; tier <= player.GetReadOnly<PlayerDailyTasksData>().rewardTierBoxes.Count; tier++)
            OpenRewardBox(player, tier, now);
        DrawNewTasks(player, now);
    }

    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        if (player.GetReadOnly<PlayerDailyTasksData>().validUntil is null && player.Status.level >= Rules.configData.unlockLevel)
            DrawNewTasks(player, now);
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        foreach (var task in player.GetReadOnly<PlayerDailyTasksData>().tasks)
            if (task.status == DailyTaskStatus.ONGOING
                && GoalTracker.CalculateNewProgress(task.progress, task.goal, CreateGoal(player, task.type, task.@params, now), playerEvent) is var progress
                && progress != task.progress)
            {
                player.Get<PlayerDailyTasksData>();
                task.progress = progress;
                task.status = progress >= task.goal ? DailyTaskStatus.COMPLETED : DailyTaskStatus.ONGOING;
            }
    }

    Goal CreateGoal(Player player, DailyTaskType type, string[] parameters, DateTime now) => new(type, parameters, player, settings, now);

    void DrawNewTasks(Player player, DateTime now)
    {
        var today = player.GetForReplacingGoals<PlayerDailyTasksData>();
        var range = Array.FindLast(Rules.dailyTasks, range => range.range[0] <= player.Status.level) ?? Rules.dailyTasks[0];
        var open = range.tasksData
            .Where(task => task.enabled
                && (task.type == DailyTaskType.DAILY_LOGIN || GoalTracker.CanProgress(CreateGoal(player, task.type, task.@params, now))))
            .ToLookup(static task => task.type switch
            {
                DailyTaskType.DAILY_LOGIN => TaskGroup.Login,
                DailyTaskType.DIRECT_AD_CONTROL or DailyTaskType.IAP_PURCHASE_X_TIMES => TaskGroup.Extra,
                _ => TaskGroup.Regular,
            });
        var random = player.GetRandom("daily tasks");
        var tasks = DrawRegularTasks(random.ShuffleReproducibly(open[TaskGroup.Regular], static task => task.id),
            [.. today.tasks.Select(static task => task.type)]);

        // chooses the type of the extra task first, and then a task of this type; otherwise, ad tasks would be too frequent, because there is one for each of
        // the many ad locations
        if (open[TaskGroup.Extra].GroupBy(static task => task.type).ToArray() is { Length: > 0 } extras)
            tasks.Add(random.Pick(random.Pick(extras).ToArray()));
        today.tasks = [.. open[TaskGroup.Login].Concat(tasks).OrderBy(static task => task.order).Select(task => new DailyTaskSaveData
        {
            id = NewPlayerFactory.CreateRandomObjectId(),
            dailyTaskConfigId = task.id,
            order = task.order,
            type = task.type,
            @params = task.@params,
            goal = task.goal,
            points = task.points,
            rewardQualityId = range.id,
            progress = task.type == DailyTaskType.DAILY_LOGIN ? task.goal : 0,
            status = task.type == DailyTaskType.DAILY_LOGIN ? DailyTaskStatus.COMPLETED : DailyTaskStatus.ONGOING,
        })];
        today.points = 0;
        today.tierCollected = [];
        today.rewardTierBoxes = [.. range.rewardTierBoxes];
        today.validUntil = settings.GetNextDayStart(now);
    }

    /// <summary>Chooses the tasks of a day. At least one is about auctions, and at least one has a type that the day before didn't have.</summary>
    static List<SettingsDailyTask> DrawRegularTasks(SettingsDailyTask[] available, HashSet<DailyTaskType> previousTypes)
    {
        var tasks = available.OrderByDescending(task => task == Array.Find(available, IsAboutAuctions)).ToList();
        if (tasks.Count > RegularTaskCount && tasks.Take(RegularTaskCount).All(task => previousTypes.Contains(task.type))
            && tasks.FindIndex(RegularTaskCount, task => !previousTypes.Contains(task.type)) is > 0 and var newTypeIndex)
            (tasks[RegularTaskCount - 1], tasks[newTypeIndex]) = (tasks[newTypeIndex], tasks[RegularTaskCount - 1]);
        return [.. tasks.Take(RegularTaskCount)];
    }

    static bool IsAboutAuctions(SettingsDailyTask task) =>
        task.type is DailyTaskType.PLAY_AUCTION_X or DailyTaskType.PLAY_AUCTION_WIN_X_UNITS or DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS;

    enum TaskGroup { Login, Regular, Extra }
}
