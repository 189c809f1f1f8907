using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>Calculates how many auctions each season task takes, for a player who chooses suitable auctions and then uses the items as the task
/// requires.</summary>
static class TaskEconomy
{
    const int AuctionCount = 2000;

    static readonly int[] levels = [5, 9, 14, 20, 28, 36, 45, 55];

    static readonly Difficult[] difficulties = [Difficult.EASY, Difficult.MEDIUM, Difficult.HARD];

    /// <summary>The types of tasks that are done in the city, without auctions. They aren't measured.</summary>
    static readonly HashSet<TaskType> cityTaskTypes = [TaskType.VISIT_X_GALLERIES, TaskType.ASSEMBLE_X_VEHICLES,
        TaskType.COLLECT_X_TIMES_RENTAL_HOUSE, TaskType.TRADE_X_TIMES, TaskType.TRADE_WITH_X_MATERIAL];

    static SettingsTaskData Rules => BenchmarkSettings.Settings.Get<SettingsTaskScriptable>().Data;

    static readonly Lazy<TaskResult[]> taskResults = new(static () =>
    {
        TaskResult[] results = [.. levels.AsParallel().AsOrdered().SelectMany(SimulateLevel)];
        PrintHardestLevels(results);
        return results;
    });

    /// <summary>Prints each task with the level at which it takes the most auctions.</summary>
    static void PrintHardestLevels(TaskResult[] results)
    {
        var hardestResults = results.GroupBy(static result => (result.Difficulty, result.Task.id))
            .Select(static group => group.MaxBy(static result => result.Auctions)!)
            .OrderBy(static result => result.Difficulty)
            .ThenByDescending(static result => result.Auctions);
        foreach (var result in hardestResults)
            Console.WriteLine($"{result.Difficulty,-6} {result.Task.id,-15} {result.Subject,-24} {result.Auctions,5:0.0} auctions at level {result.Level}");
    }

    public static IEnumerable<Figure> All =>
    [
        CreateFigure("an easy", Difficult.EASY, 2),
        CreateFigure("a medium", Difficult.MEDIUM, 4),
        CreateFigure("a hard", Difficult.HARD, 7),
        new("economy", "longest work of a workshop for a season task", "h", 8, static () => taskResults.Value.Max(static one => one.Hours)),
    ];

    static Figure CreateFigure(string name, Difficult difficulty, double limit) =>
        new("economy", $"most auctions that {name} season task takes", "", limit,
            () => Math.Round(taskResults.Value.Where(one => one.Difficulty == difficulty).Max(static one => one.Auctions), 1));

    /// <summary>Returns how many auctions each task takes a player of this level, in each difficulty. The player always plays at the best map pin for the
    /// task.</summary>
    static IEnumerable<TaskResult> SimulateLevel(int level)
    {
        using var database = new TemporaryDatabase();
        var simulation = new TaskSimulation(database, level);
        var progressOfAllTasksByPin = simulation.Pins.Select(simulation.PlayAuctionsAtPin).ToArray();
        List<TaskResult> results = [];
        foreach (var task in simulation.Tasks)
        {
            var config = Rules.FindTaskConfig(task.taskConfigId)!;
            if (cityTaskTypes.Contains(config.type))
                continue;

            var progressByPin = Array.ConvertAll(progressOfAllTasksByPin, progressOfAllTasks => progressOfAllTasks[task.id]);
            foreach (var difficulty in difficulties)
            {
                var goal = config.GetGoalByDifficult(difficulty);
                var auctionsAtBestPin = progressByPin.Min(progress => GetAverageAuctions(progress, goal));
                var workshopHours = simulation.GetHoursPerItem(config.type) * goal;
                results.Add(new(level, config, Subject: task.extra, difficulty, auctionsAtBestPin, workshopHours));
            }
        }

        return results;
    }

    /// <summary>Returns how many auctions it takes on average to reach a goal, over all auctions at which the task could begin.</summary>
    /// <param name="progress">The total progress after each auction.</param>
    static double GetAverageAuctions(List<int> progress, int goal)
    {
        List<int> auctionCounts = [];
        var lastAuction = 0;
        for (var firstAuction = 0; firstAuction < progress.Count; firstAuction++)
        {
            var progressBefore = firstAuction == 0 ? 0 : progress[firstAuction - 1];

            // a task that begins later never ends earlier, so the search begins at the end of the previous task
            lastAuction = progress.FindIndex(startIndex: lastAuction, total => total - progressBefore >= goal);
            var isReached = lastAuction >= 0;
            if (!isReached)
                break;
            auctionCounts.Add(lastAuction - firstAuction + 1);
        }

        return auctionCounts.Count == 0 ? double.PositiveInfinity : auctionCounts.Average();
    }

    /// <summary>Simulates a player of a given level who has working buildings, and all types of tasks at the same time.</summary>
    sealed class TaskSimulation
    {
        const int UnreachableGoal = 1_000_000, UnlimitedCarSlots = 1_000_000;

        readonly Player player;
        readonly FeatureEndpoints[] endpoints = [.. EndpointPipeline.CreateEndpoints(BenchmarkSettings.Settings)];
        readonly Dictionary<string, ApiOperation> operations;
        readonly Dictionary<TaskType, List<TimeSpan>> workshopTimes = [];
        readonly DateTime now = new(2030, 5, 20, 12, 0, 0, DateTimeKind.Utc);

        public List<TaskSaveData> Tasks { get; }

        public GameplayPinData[] Pins { get; }

        static Settings Settings => BenchmarkSettings.Settings;

        public TaskSimulation(TemporaryDatabase database, int level)
        {
            operations = endpoints.SelectMany(static feature => feature.Operations).ToDictionary(static operation => operation.Path);
            player = database.CreatePlayer(seed: level);
            PreparePlayer(level);
            Pins = [.. Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.STORAGE).Where(CanPlayAt)];
            Tasks = FindPossibleTasks();
        }

        /// <summary>Returns whether the player can play a classic auction at this map pin.</summary>
        bool CanPlayAt(GameplayPinData pin) =>
            player.CanEnterDefaultAuction(pin, Settings, now) && Settings.FindDefaultAuction(pin)!.gameplayType == GameplayType.CLASSIC;

        /// <summary>Returns a task of each type for each of its possible subjects, such as an item category. The goals are so high that no task ends.</summary>
        List<TaskSaveData> FindPossibleTasks()
        {
            List<TaskSaveData> tasks = [];
            foreach (var config in Rules.tasksData)
                foreach (var subject in Rules.GetPossibleSubjects(config))
                {
                    // tasks without a subject have a fixed parameter instead
                    var parameter = subject.Length > 0 ? subject : config.param;
                    var isPossible = GoalTracker.CanProgress(new(config.type, [parameter], player, Settings, now));
                    if (isPossible)
                        tasks.Add(new() { id = $"{config.id} {subject}", taskConfigId = config.id, extra = subject, goal = UnreachableGoal });
                }

            return tasks;
        }

        /// <summary>Gives the player all buildings at their first level. Those that the player's level doesn't allow are broken.</summary>
        void PreparePlayer(int level)
        {
            new NewPlayerFactory(Settings, SamplePlayerProgress.Full).CreatePlayerIfMissing(player, now);
            player.Status.level = level;
            player.City.buildingsData.ForEach(static building => building.level = 1);
            foreach (var building in player.GetCityWithSettings(Settings).buildingsData)
                if (!player.Status.CheckRequirements(building.GetBuildingData()!.requirementsData, player.City))
                    building.cityBuildingStatus = BuildingStatus.BROKEN;

            player.GetHaulShop(Settings, now).GetCarSelected()!.slots = UnlimitedCarSlots;
        }

        /// <summary>Plays many auctions at a map pin, and returns the progress of each task after each auction.</summary>
        public Dictionary<string, List<int>> PlayAuctionsAtPin(GameplayPinData pin)
        {
            // the server counts the progress of these tasks during the auctions
            Tasks.ForEach(static task => task.progress = 0);
            player.Get<PlayerTaskData>().season = new() { tasks = Tasks, validUntil = now.AddDays(1) };

            var progressByTask = Tasks.ToDictionary(static task => task.id, static _ => new List<int>());
            for (var auction = 0; auction < AuctionCount; auction++)
            {
                PlayAuction(pin);
                foreach (var task in Tasks)
                    progressByTask[task.id].Add(task.progress);
            }

            return progressByTask;
        }

        /// <summary>Plays an auction as a sensible bidder, and then does everything that is possible with the items.</summary>
        void PlayAuction(GameplayPinData pin)
        {
            player.Wallet.energy = 1000;
            player.Wallet.Coins = 100_000_000;
            player.Inventory.itemsData.Clear();
            var auction = Settings.FindDefaultAuction(pin)!;
            var lot = (AuctionUnitsData)SendRequest(EndpointType.GetAuction, headers: new() { ["auctionConfigId"] = auction.id, ["pinConfigId"] = pin.id });

            // the server leaves out items that the player hasn't won
            var bidder = new SimulatedBidder(Settings);
            var prices = bidder.BidOnUnits(lot, lot.AverageItemPrice, player.Random);
            SendRequest(EndpointType.PostFinishAuction, bidder.CreateFinishRequest(lot, prices, chosenItems: lot.Items));
            UseAllItems();
        }

        /// <summary>Reports everything that the player can do with the items in the storage. The server then updates the progress of the tasks.</summary>
        void UseAllItems() => endpoints.RunOperationWithFeatureUpdates(player, now, () =>
        {
            foreach (var playerEvent in player.Inventory.itemsData.SelectMany(GetPossibleEvents))
            {
                RecordWorkshopTime(playerEvent);
                player.ReportEvent(playerEvent);
            }

            return player;
        });

        /// <summary>Stores how long a workshop needs for the item of this event. Other events are ignored.</summary>
        void RecordWorkshopTime(PlayerEvent playerEvent)
        {
            var (taskType, time) = GetWorkshopTime(playerEvent);
            if (time <= TimeSpan.Zero)
                return;

            if (!workshopTimes.TryGetValue(taskType, out var times))
                workshopTimes[taskType] = times = [];
            times.Add(time);
        }

        /// <summary>Returns how long the workshop needs for the item of an event, and the type of the tasks that count such items.</summary>
        static (TaskType TaskType, TimeSpan Time) GetWorkshopTime(PlayerEvent playerEvent) => playerEvent switch
        {
            ItemCleanedEvent cleaned => (TaskType.CLEAN_X_ITEMS,
                TimeSpan.FromSeconds(Settings.Get<SettingsCleaningScriptable>().Data.GetCleaningTimeByRarity(GetRarity(cleaned.Item)))),
            ItemAppraisedEvent appraised => (TaskType.COLLEGE_DISCOVER_X_ITEMS,
                Settings.Get<SettingsCollegeScriptable>().Data.GetAppraisalTime(GetRarity(appraised.Item), 1)),
            ItemRepairedEvent repaired => (TaskType.COMPLETE_REPAIR_X_ITEMS,
                Settings.Get<SettingsRepairShopScriptable>().Data.GetRepairTimeByRarity(GetRarity(repaired.Item), 1)),
            ItemDismantledEvent dismantled => (TaskType.DISMANTLE_X_ITEMS,
                Settings.Get<SettingsDismantleScriptable>().Data.itemTab.GetTimeByItemData(dismantled.Item)),
            _ => default,
        };

        static Rarity GetRarity(RuntimeItemData item) => Settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)!.Data.rarity;

        /// <summary>Returns the hours that a workshop needs for one item in one slot; 0 for tasks without a workshop.</summary>
        public double GetHoursPerItem(TaskType type) => workshopTimes.TryGetValue(type, out var times) ? times.Average(static time => time.TotalHours) : 0;

        /// <summary>Returns the events of everything that a player can do with an item.</summary>
        IEnumerable<PlayerEvent> GetPossibleEvents(RuntimeItemData item)
        {
            var materialRatio = Settings.Get<SettingsDismantleScriptable>().Data.itemTab.dismantleMaterialRatio;
            yield return new ItemDismantledEvent(item);
            yield return new MaterialsDismantledEvent(CurrencyType.TOOL, DrawMaterialAmount(item, materialRatio.tool));
            yield return new MaterialsDismantledEvent(CurrencyType.BRICK, DrawMaterialAmount(item, materialRatio.brick));
            yield return new PawnshopItemSoldEvent(item, item.price, ProfitFraction: 0.1f);
            yield return new FleaMarketBargainMadeEvent(PaidGoods: [], PaidItems: [item]);

            if (item.state == ItemState.DIRTY)
                yield return new ItemCleanedEvent(item);
            if (item.appraisalStatus == AppraisalStatus.UNAPPRAISED)
                yield return new ItemAppraisedEvent(item);
            if (item.state == ItemState.BROKEN)
            {
                yield return new RepairStartedEvent(item);
                var successProbability = Settings.Get<SettingsRepairShopScriptable>().Data.FindSuccessRate("coins")!.value;
                if (player.Random.NextSingle() < successProbability)
                    yield return new ItemRepairedEvent(item);
            }
        }

        /// <summary>Returns how much of one material an item contains. A fraction is rounded up or down at random.</summary>
        /// <param name="ratio">The material's part of all materials that come out of the item.</param>
        int DrawMaterialAmount(RuntimeItemData item, float ratio)
        {
            var totalAmount = Settings.Get<SettingsDismantleScriptable>().Data.itemTab.GetMaterialsByItemData(item);
            return (int)(totalAmount * ratio + player.Random.NextSingle());
        }

        object SendRequest(EndpointType endpoint, object? body = null, HeaderDictionary? headers = null)
        {
            var operation = operations[EndpointPaths.GetPath(endpoint)!];
            byte[] bodyBytes = body is null ? [] : Encoding.UTF8.GetBytes(GameJson.Serialize(body));
            return endpoints.RunOperationWithFeatureUpdates(player, now, () => operation.Handler(player, new ApiRequest(headers ?? [], bodyBytes, now)));
        }
    }

    sealed record TaskResult(int Level, TaskConfigData Task, string Subject, Difficult Difficulty, double Auctions, double Hours);
}
