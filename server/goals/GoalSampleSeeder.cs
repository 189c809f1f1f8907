namespace Vantor.Server;

/// <summary>Gives sample players a mission and several tasks. Some of them are already completed.</summary>
// the player's collections are filled first, because some tasks depend on the items that are missing there
[RunsAfter(typeof(DecorationSampleSeeder))]
public sealed class GoalSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var isFull = progress == SamplePlayerProgress.Full;
        SetMission(player, isCompleted: isFull, settings, now);
        StartTasks(player, settings, now);
        CompleteSomeDailyTasks(player.Get<PlayerDailyTasksData>());

        // the player has collected one of today's season tasks, and can collect the next one
        var season = player.Get<PlayerTaskData>().season;
        season.tasks.RemoveAt(0);
        season.tasks[0].progress = season.tasks[0].goal;
        season.amountCompleted = isFull ? 5 : 1; // five tasks are enough for a chest

        var firstBigTaskSet = player.Get<PlayerAuctionsBigTasksData>().info.Find(static taskSet => taskSet.bigTasks.Length > 0);
        if (firstBigTaskSet is not null)
            CompleteBigTasks(firstBigTaskSet);
    }

    static void StartTasks(Player player, Settings settings, DateTime now)
    {
        new DailyTaskEndpoints(settings).UpdateAfterEachRequest(player, now);
        new SeasonTaskEndpoints(settings).UpdateAfterEachRequest(player, now);
        new BigTaskEndpoints(settings).StartUnlockedTasks(player, pin => GetNextItemNumber(player, pin, settings));
    }

    /// <summary>Completes the first four tasks, and collects the points of two of them.</summary>
    static void CompleteSomeDailyTasks(PlayerDailyTasksData today)
    {
        foreach (var (index, task) in today.tasks.Take(4).Index())
        {
            var isCollected = index < 2;
            task.progress = task.goal;
            task.status = isCollected ? DailyTaskStatus.COLLECTED : DailyTaskStatus.COMPLETED;
            if (isCollected)
                today.points += task.points;
        }
    }

    /// <summary>Completes all tasks of a set. The reward of the last task can still be collected.</summary>
    static void CompleteBigTasks(AuctionBigTasksData taskSet)
    {
        var lastTask = taskSet.bigTasks[^1];
        foreach (var task in taskSet.bigTasks)
        {
            task.progress = task.goal;
            task.collected = task != lastTask;
        }
    }

    /// <summary>Returns the number of the first Big 5 item that the player hasn't won. The items are counted from 1.</summary>
    static int GetNextItemNumber(Player player, GameplayPinData pin, Settings settings)
    {
        var slots = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(pin.trackingId)!.slotsData;
        var nextIndex = Array.FindIndex(slots, slot => !HasWonItem(player, collectionId: pin.trackingId, slot));
        var hasWonAll = nextIndex < 0;
        return hasWonAll ? slots.Length + 1 : nextIndex + 1;
    }

    /// <summary>Returns whether the player owns the item of this slot, or has already put it into the collection.</summary>
    static bool HasWonItem(Player player, string collectionId, CollectionSlotData slot)
    {
        var collection = player.Get<CollectionsRecord>().FindCollection(collectionId);
        var isInCollection = collection is not null && (collection.timesCompleted > 0 || collection.SlotItemHasPlaced(slot.slotNumber));
        return isInCollection || player.DiscoveredItemCatalog.kinds.ContainsKey(slot.itemConfigId);
    }

    /// <summary>Gives the player a mission that is half done, or a completed one from the newest chapter that the player has unlocked.</summary>
    static void SetMission(Player player, bool isCompleted, Settings settings, DateTime now)
    {
        var unlockedChapters = settings.Get<SettingsMissionsScriptable>().Data.chapters.FindAll(chapter => chapter.minimumLevel <= player.Status.level);
        if (isCompleted)
        {
            var newestChapter = unlockedChapters[^1];
            var mission = StartMission(player, newestChapter, newestChapter.missions[^2], settings, now);
            mission.progress = mission.goal;
            mission.status = MissionStatus.COLLECT_REWARD;
        }
        else
        {
            var previousChapter = unlockedChapters[^2];
            var mission = StartMission(player, previousChapter, previousChapter.missions[^1], settings, now);
            mission.progress = mission.goal / 2;
            mission.status = MissionStatus.ONGOING;
        }
    }

    /// <summary>Makes this mission the player's current one, as if the player had just completed the mission before it.</summary>
    static PlayerMissionData StartMission(Player player, MissionsChapterData chapter, MissionData mission, Settings settings, DateTime now)
    {
        var current = player.Get<PlayerMissionData>();
        var previousMissionOrder = mission.order - 1;
        current.chapterOrder = chapter.order;
        current.missionOrder = previousMissionOrder;
        current.status = MissionStatus.NONE;

        // a mission with the status NONE is replaced by the next one
        new MissionEndpoints(settings).UpdateAfterEachRequest(player, now);
        return current;
    }
}
