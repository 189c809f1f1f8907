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
        var record = player.Get<PlayerAuctionsBigTasksData>();
        if (record.info.Find(set => set.bigTasks.Any(task => task.id == request.bigTaskId)) is not { } set
            || Array.Find(set.bigTasks, task => task.id == request.bigTaskId) is not { } task || !task.CanCollect())
            return new();

        task.collected = true;
        player.GiveRewards(Rules.GetBigTaskDataReward(set.bigTasksId, task.order) ?? [], settings, now);
        if (set.GetAmountToComplete() == 0)
            StartTaskSet(set, settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(set.gameplayPinId)!, set.auctionOrder + 1);
        return new();
    }

    /// <summary>Starts the tasks that unlock auctions for Big 5 items, if the player's data is from a game version without such tasks.
    /// Auctions that the player could already enter stay unlocked.</summary>
    public override void UpdateBeforeEachRequest(Player player, DateTime now) => StartUnlockedTasks(player, pin =>
    {
        var slots = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(pin.trackingId)?.slotsData ?? [];
        var missing = Array.FindIndex(slots, slot => !player.DiscoveredItemCatalog.kinds.ContainsKey(slot.itemConfigId));
        return (missing < 0 ? slots.Length : missing) + 2;
    });

    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        StartUnlockedTasks(player, static _ => 1);
        foreach (var set in player.GetReadOnly<PlayerAuctionsBigTasksData>().info)
            foreach (var task in set.bigTasks)
                if (GoalTracker.CalculateNewProgress(task.progress, task.goal,
                    new(task.bigTaskType, task.parameters, player, settings, now), null) is var progress
                    && progress != task.progress)
                {
                    player.Get<PlayerAuctionsBigTasksData>();
                    task.progress = progress;
                }
    }

    /// <summary>Starts the tasks of every Big 5 map pin that the player's level unlocks, if they haven't started yet.</summary>
    internal void StartUnlockedTasks(Player player, Func<GameplayPinData, int> getAuctionNumber)
    {
        foreach (var pin in settings.Get<SettingsMapGameplayPinsScriptable>().Data.EnabledBig5Pins)
            if (settings.FindDefaultAuction(pin)?.IsUnlockedByLevel(player.Status) == true
                && player.GetReadOnly<PlayerAuctionsBigTasksData>().GetPinAuctionBigTasksData(pin.id) is null)
            {
                var set = new AuctionBigTasksData { gameplayPinId = pin.id };
                player.Get<PlayerAuctionsBigTasksData>().info.Add(set);
                StartTaskSet(set, pin, getAuctionNumber(pin));
            }
    }

    /// <summary>Starts the tasks for the map pin's auction with this number. If the number is higher than that of the pin's last auction, there are no more
    /// tasks.</summary>
    void StartTaskSet(AuctionBigTasksData set, GameplayPinData pin, int auctionNumber)
    {
        set.bigTasks = [];
        if (pin.GetBigTaskIdByAuctionOrder(auctionNumber) is not { } id)
        {
            set.auctionOrder = pin.auctionsData.Count;
            set.bigTasksId = pin.GetBigTaskIdByAuctionOrder(set.auctionOrder)!;
            return;
        }

        set.auctionOrder = auctionNumber;
        set.bigTasksId = id;
        set.bigTasks = [.. Rules.GetAuctionBigTasksConfig(id)!.bigTasks.Select(static task => new BigTaskData
        {
            id = NewPlayerFactory.CreateRandomObjectId(),
            order = task.order,
            bigTaskType = task.bigTaskType,
            parameters = task.parameters,
            goal = task.goal,
        })];
    }
}
