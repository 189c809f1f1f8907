namespace Vantor.Server;

/// <summary>Gives sample players a mission and several tasks. Some of them are already completed.</summary>
// the player's collections are filled first, because some tasks depend on the items that are missing there
[RunsAfter(typeof(DecorationSampleSeeder))]
public sealed class GoalSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var isFull = progress == SamplePlayerProgress.Full;
        SetMission(player, settings, isFull, now);
        new DailyTaskEndpoints(settings).UpdateAfterEachRequest(player, now);
        new SeasonTaskEndpoints(settings).UpdateAfterEachRequest(player, now);
        var bigTasks = new BigTaskEndpoints(settings);
        bigTasks.StartUnlockedTasks(player, pin => GetNextItemNumber(player, pin, settings));

        var today = player.Get<PlayerDailyTasksData>();
        foreach (var task in today.tasks.Take(4))
        {
            task.progress = task.goal;
            task.status = DailyTaskStatus.COMPLETED;
        }

        foreach (var task in today.tasks.Take(2))
        {
            task.status = DailyTaskStatus.COLLECTED;
            today.points += task.points;
        }

        var season = player.Get<PlayerTaskData>().season;
        season.tasks.RemoveAt(0);
        season.amountCompleted = isFull ? 5 : 1;
        season.tasks[0].progress = season.tasks[0].goal;

        foreach (var set in player.Get<PlayerAuctionsBigTasksData>().info.Where(static set => set.bigTasks.Length > 0).Take(1))
            foreach (var task in set.bigTasks)
            {
                task.progress = task.goal;
                task.collected = task != set.bigTasks[^1];
            }
    }

    /// <summary>Returns the number of the first Big 5 item that the player hasn't won. The items are counted from 1.</summary>
    static int GetNextItemNumber(Player player, GameplayPinData pin, Settings settings)
    {
        var slots = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(pin.trackingId)!.slotsData;
        var collection = player.Get<CollectionsRecord>().FindCollection(pin.trackingId);
        var index = Array.FindIndex(slots, slot => collection is not { timesCompleted: > 0 }
            && collection?.placedItemsSlot.Contains(slot.slotNumber) != true && !player.DiscoveredItemCatalog.kinds.ContainsKey(slot.itemConfigId));
        return (index < 0 ? slots.Length : index) + 1;
    }

    /// <summary>Gives the player a mission that is half done, or a completed one from the newest chapter that the player has unlocked.</summary>
    static void SetMission(Player player, Settings settings, bool isDone, DateTime now)
    {
        var chapters = settings.Get<SettingsMissionsScriptable>().Data.chapters.FindAll(chapter => chapter.minimumLevel <= player.Status.level);
        var chapter = chapters[isDone ? ^1 : ^2];
        var mission = player.Get<PlayerMissionData>();
        mission.chapterOrder = chapter.order;
        mission.missionOrder = chapter.missions.Count - (isDone ? 2 : 1);
        mission.status = MissionStatus.NONE;
        new MissionEndpoints(settings).UpdateAfterEachRequest(player, now);
        (mission.progress, mission.status) = isDone ? (mission.goal, MissionStatus.COLLECT_REWARD) : (mission.goal / 2, MissionStatus.ONGOING);
    }
}
