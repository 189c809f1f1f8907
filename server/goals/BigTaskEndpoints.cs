namespace Vantor.Server;

/// <summary>Handles "tasks/complete-big-task" requests. These long-term tasks unlock the auctions for the valuable Big 5 items.</summary>
public sealed class BigTaskEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public BigTaskEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<CompleteBigTaskRequest>(EndpointType.PostCompleteBigTasks, CompleteTask);
    }

    SettingsAuctionBigTasksData Rules => settings.Get<SettingsAuctionBigTasksScriptable>().Data;

    /// <summary>Gives the reward of a completed task. Repeated requests change nothing. The last task of a set starts the next set for the same map
    /// pin.</summary>
    GameResponseBase CompleteTask(Player player, CompleteBigTaskRequest request, DateTime now)
    {
        var taskSet = player.Get<PlayerAuctionsBigTasksData>().info.Find(set => Array.Exists(set.bigTasks, task => task.id == request.bigTaskId));
        if (taskSet is null)
            return new();

        var task = taskSet.bigTasks.First(candidate => candidate.id == request.bigTaskId);
        if (!task.CanCollect())
            return new();

        task.collected = true;
        player.GiveRewards(Rules.GetBigTaskDataReward(taskSet.bigTasksId, task.order) ?? [], settings, now);

        var isSetCompleted = taskSet.GetAmountToComplete() == 0;
        if (isSetCompleted)
        {
            var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(taskSet.gameplayPinId)!;
            StartTaskSet(taskSet, pin, taskSet.auctionOrder + 1);
        }

        return new();
    }

    /// <summary>Starts the tasks that unlock auctions for Big 5 items, if the player's data is from a game version without such tasks.
    /// Auctions that the player could already enter stay unlocked.</summary>
    public override void UpdateBeforeEachRequest(Player player, DateTime now) =>
        StartUnlockedTasks(player, pin => GetFirstLockedAuctionNumber(player, pin));

    /// <summary>Returns the number of the first auction that a player from a game version without tasks couldn't enter yet.</summary>
    int GetFirstLockedAuctionNumber(Player player, GameplayPinData pin)
    {
        // each auction of the pin sells one item of the collection, and the player could enter the auction with the first missing item
        var slots = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(pin.trackingId)?.slotsData ?? [];
        var itemsBeforeFirstMissing = slots.TakeWhile(slot => player.DiscoveredItemCatalog.kinds.ContainsKey(slot.itemConfigId)).Count();
        var lastUnlockedAuctionNumber = itemsBeforeFirstMissing + 1;
        return lastUnlockedAuctionNumber + 1;
    }

    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        StartUnlockedTasks(player, static _ => 1);
        foreach (var taskSet in player.GetReadOnly<PlayerAuctionsBigTasksData>().info)
            foreach (var task in taskSet.bigTasks)
                UpdateProgress(player, task, now);
    }

    /// <summary>Calculates a task's progress from the player's data.</summary>
    void UpdateProgress(Player player, BigTaskData task, DateTime now)
    {
        var goal = new Goal(task.bigTaskType, task.parameters, player, settings, now);
        var progress = GoalTracker.CalculateNewProgress(task.progress, task.goal, goal, playerEvent: null);
        if (progress == task.progress)
            return;

        player.MarkAsChanged<PlayerAuctionsBigTasksData>();
        task.progress = progress;
    }

    /// <summary>Starts the tasks of every Big 5 map pin that the player's level unlocks, if they haven't started yet.</summary>
    /// <param name="getFirstAuctionNumber">Returns which auction of the pin the first tasks unlock.</param>
    internal void StartUnlockedTasks(Player player, Func<GameplayPinData, int> getFirstAuctionNumber)
    {
        foreach (var pin in settings.Get<SettingsMapGameplayPinsScriptable>().Data.EnabledBig5Pins)
        {
            var isUnlocked = settings.FindDefaultAuction(pin)?.IsUnlockedByLevel(player.Status) == true;
            if (!isUnlocked)
                continue;

            var hasTasks = player.GetReadOnly<PlayerAuctionsBigTasksData>().GetPinAuctionBigTasksData(pin.id) is not null;
            if (hasTasks)
                continue;

            var taskSet = new AuctionBigTasksData { gameplayPinId = pin.id };
            player.Get<PlayerAuctionsBigTasksData>().info.Add(taskSet);
            StartTaskSet(taskSet, pin, getFirstAuctionNumber(pin));
        }
    }

    /// <summary>Starts the tasks that unlock the map pin's auction with this number. If the last auction is already unlocked, the set stays at this auction and
    /// has no more tasks.</summary>
    void StartTaskSet(AuctionBigTasksData taskSet, GameplayPinData pin, int auctionNumber)
    {
        var hasAuction = pin.GetBigTaskIdByAuctionOrder(auctionNumber) is not null;
        var lastAuctionNumber = pin.auctionsData.Count;
        taskSet.auctionOrder = hasAuction ? auctionNumber : lastAuctionNumber;
        taskSet.bigTasksId = pin.GetBigTaskIdByAuctionOrder(taskSet.auctionOrder)!;
        taskSet.bigTasks = hasAuction ? CreateTasks(taskSet.bigTasksId) : [];
    }

    BigTaskData[] CreateTasks(string configId) => [.. Rules.GetAuctionBigTasksConfig(configId)!.bigTasks.Select(CreateTask)];

    static BigTaskData CreateTask(SettingsBigTasksData taskSettings) => new()
    {
        id = NewPlayerFactory.CreateRandomObjectId(),
        order = taskSettings.order,
        bigTaskType = taskSettings.bigTaskType,
        parameters = taskSettings.parameters,
        goal = taskSettings.goal,
    };
}
