namespace Vantor.Server;

/// <summary>Handles requests for daily tasks ("tasks/…-daily-…"): small tasks for one day, whose points unlock reward boxes.</summary>
public sealed class DailyTaskEndpoints : FeatureEndpoints
{
    /// <summary>How many tasks a player gets each day, besides the login task and the extra task for an ad or a purchase.</summary>
    const int Tasks = 5;

    readonly Settings settings;

    public DailyTaskEndpoints(Settings settings)
    {
        this.settings = settings;
        Post<CollectTaskRequest>(EndpointType.PostCollectDailyTask, (player, request, now) => Collect(player, task => task.id == request.taskId, now));
        Post(EndpointType.PostCollectAllDailyTask, (player, now) => Collect(player, static _ => true, now));
        Post<CollectDailyBoxRequest>(EndpointType.PostCollectDailyTaskBox, (player, request, now) => Open(player, request.tier, now));
    }

    SettingsDailyTasksData Rules => settings.Get<SettingsDailyTasksScriptable>().Data;

    /// <summary>Gives the rewards of all completed tasks that the condition selects. Ignores unfinished tasks.</summary>
    GameResponseBase Collect(Player player, Predicate<DailyTaskSaveData> isSelected, DateTime now)
    {
        var today = player.Get<PlayerDailyTasksData>();
        foreach (var task in today.tasks.Where(task => task.IsCompleted() && isSelected(task)))
        {
            task.status = DailyTaskStatus.COLLECTED;
            today.points += task.points;
            player.GetToReplaceGoals<PlayerDailyTasksData>();
            player.Give(Rules.GetRewardsById(task.rewardQualityId), settings, now);
        }
        return new();
    }

    GameResponseBase Open(Player player, int tier, DateTime now)
    {
        var today = player.Get<PlayerDailyTasksData>();
        if (today.GetRewardBoxState(tier, Rules) == RewardBoxState.COMPLETED)
        {
            player.GetToReplaceGoals<PlayerDailyTasksData>().tierCollected.Add(tier);
            player.Give([new RewardValueDataWithString { rewardType = EnumType.MYSTERY_BOX, rewardSubType = today.rewardTierBoxes[tier - 1], value = 1 }],
                settings, now);
        }
        return new();
    }

    /// <summary>On a new day, gives the uncollected rewards of the old day and draws new tasks. This happens before the operation, so that it counts towards
    /// the new tasks.</summary>
    public override void BeforeOperation(Player player, DateTime now)
    {
        if (player.GetReadOnly<PlayerDailyTasksData>() is not { validUntil: { } end } || now + WorkingBuildingExtensions.ClockTolerance < end)
            return;
        Collect(player, static _ => true, now);
        for (var tier = 1; tier <= player.GetReadOnly<PlayerDailyTasksData>().rewardTierBoxes.Count; tier++)
            Open(player, tier, now);
        SetTasks(player, now);
    }

    public override void AfterOperation(Player player, DateTime now)
    {
        if (player.GetReadOnly<PlayerDailyTasksData>().validUntil is null && player.Status.level >= Rules.configData.unlockLevel)
            SetTasks(player, now);
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        foreach (var task in player.GetReadOnly<PlayerDailyTasksData>().tasks)
            if (task.status == DailyTaskStatus.ONGOING
                && GoalTracker.GetProgress(task.progress, task.goal, GoalOf(player, task.type, task.@params, now), playerEvent) is var progress
                && progress != task.progress)
            {
                player.Get<PlayerDailyTasksData>();
                task.progress = progress;
                task.status = progress >= task.goal ? DailyTaskStatus.COMPLETED : DailyTaskStatus.ONGOING;
            }
    }

    Goal GoalOf(Player player, DailyTaskType type, string[] parameters, DateTime now) => new(type, parameters, player, settings, now);

    void SetTasks(Player player, DateTime now)
    {
        var today = player.GetToReplaceGoals<PlayerDailyTasksData>();
        var range = Array.FindLast(Rules.dailyTasks, range => range.range[0] <= player.Status.level) ?? Rules.dailyTasks[0];
        var open = range.tasksData
            .Where(task => task.enabled && (task.type == DailyTaskType.DAILY_LOGIN || GoalTracker.CanProgress(GoalOf(player, task.type, task.@params, now))))
            .ToLookup(static task => task.type switch
            {
                DailyTaskType.DAILY_LOGIN => Sort.Login,
                DailyTaskType.DIRECT_AD_CONTROL or DailyTaskType.IAP_PURCHASE_X_TIMES => Sort.Extra,
                _ => Sort.Deed,
            });
        var random = player.GetRandom("daily tasks");
        var tasks = Draw(random.ShuffleStably(open[Sort.Deed], static task => task.id), [.. today.tasks.Select(static task => task.type)]);
        // draws the type of the extra task first; otherwise, the many ad locations would make ad tasks too frequent
        if (open[Sort.Extra].GroupBy(static task => task.type).ToArray() is { Length: > 0 } extras)
            tasks.Add(random.Pick(random.Pick(extras).ToArray()));
        today.tasks = [.. open[Sort.Login].Concat(tasks).OrderBy(static task => task.order).Select(task => new DailyTaskSaveData
        {
            id = NewPlayerFactory.NewId(),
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
        today.validUntil = settings.GetNextReset(now);
    }

    enum Sort { Login, Deed, Extra }

    /// <summary>Draws the tasks of a day. At least one is about auctions, and at least one has a type that the day before didn't have.</summary>
    static List<SettingsDailyTask> Draw(SettingsDailyTask[] available, HashSet<DailyTaskType> previousTypes)
    {
        var tasks = available.OrderByDescending(task => task == Array.Find(available, IsAboutAuctions)).ToList();
        if (tasks.Count > Tasks && tasks.Take(Tasks).All(task => previousTypes.Contains(task.type))
            && tasks.FindIndex(Tasks, task => !previousTypes.Contains(task.type)) is > 0 and var newTypeIndex)
            (tasks[Tasks - 1], tasks[newTypeIndex]) = (tasks[newTypeIndex], tasks[Tasks - 1]);
        return [.. tasks.Take(Tasks)];
    }

    static bool IsAboutAuctions(SettingsDailyTask task) =>
        task.type is DailyTaskType.PLAY_AUCTION_X or DailyTaskType.PLAY_AUCTION_WIN_X_UNITS or DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS;
}
