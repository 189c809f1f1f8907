namespace Vantor.Server;

/// <summary>Handles requests under "mission/". Missions are tasks that people in the city give to the player, one after another.</summary>
// On each request, the daily tasks are chosen before this class starts a mission, because the mission would influence the choice.
[RunsAfter(typeof(DailyTaskEndpoints))]
public sealed class MissionEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public MissionEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<CollectMissionRewardRequest>(EndpointType.PostCollectMissionReward, CollectReward);
    }

    SettingsMissionsData Rules => settings.Get<SettingsMissionsScriptable>().Data;

    /// <summary>Gives the reward of the completed mission and starts the next one. Repeated requests change nothing.</summary>
    GameResponseBase CollectReward(Player player, CollectMissionRewardRequest request, DateTime now)
    {
        var mission = player.Get<PlayerMissionData>();
        if (mission.status != MissionStatus.COLLECT_REWARD || !mission.IsPlayerMission(request.chapterOrder, request.missionOrder))
            return new();

        var rewardFactor = 1f;
        if (request.watchedAd)
        {
            player.PayWithAd(AdLocationIds.MissionReward, settings, now);
            rewardFactor = settings.Economy.missionRewardMultiplier?.adMultiplier ?? 1;
        }

        var rewardId = Rules.GetMissionByOrder(mission.chapterOrder, mission.missionOrder)?.rewardId ?? "";
        var rewards = Rules.GetRewards(rewardId) ?? [];
        player.GiveRewards(rewards.Select(reward => reward.Multiply(rewardFactor)), settings, now);
        StartNextMission(player);
        return new();
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now) => UpdateProgress(player, playerEvent, now);

    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        var mission = player.GetReadOnly<PlayerMissionData>();

        // after the last mission, looks for the next one again, because a new game version may have added more
        var isNewPlayer = mission.chapterOrder == 0;
        if (isNewPlayer || mission.status is MissionStatus.NONE or MissionStatus.ENDED)
            StartNextMission(player);

        var hasReachedLevel = Rules.GetChapterByOrder(mission.chapterOrder)?.minimumLevel <= player.Status.level;
        if (mission.status == MissionStatus.WAITING_LEVEL && hasReachedLevel)
            player.Get<PlayerMissionData>().status = MissionStatus.ONGOING;

        UpdateProgress(player, playerEvent: null, now);
    }

    /// <summary>Updates the progress of the current mission after an event. If the event is null, calculates the progress from the player's data.</summary>
    void UpdateProgress(Player player, PlayerEvent? playerEvent, DateTime now)
    {
        var mission = player.GetReadOnly<PlayerMissionData>();
        if (mission.status != MissionStatus.ONGOING)
            return;

        var goal = new Goal(mission.type, mission.@params, player, settings, now);
        var progress = GoalTracker.CalculateNewProgress(mission.progress, mission.goal, goal, playerEvent);
        if (progress == mission.progress)
            return;

        player.MarkAsChanged<PlayerMissionData>();
        mission.progress = progress;
        if (mission.IsCompleted())
            mission.status = MissionStatus.COLLECT_REWARD;
    }

    /// <summary>Starts the next mission. Skips missions for which no <see cref="GoalTracker"/> can calculate the progress.</summary>
    void StartNextMission(Player player)
    {
        var current = player.GetReadOnly<PlayerMissionData>();
        foreach (var chapter in Rules.chapters)
            foreach (var mission in chapter.missions)
                if (IsAfterCurrentMission(chapter, mission, current) && GoalTracker.IsGoalKindTracked(mission.type))
                {
                    SetCurrentMission(player.Get<PlayerMissionData>(), chapter, mission);
                    return;
                }

        if (current.status != MissionStatus.ENDED)
            player.Get<PlayerMissionData>().status = MissionStatus.ENDED;
    }

    static bool IsAfterCurrentMission(MissionsChapterData chapter, MissionData mission, PlayerMissionData current)
    {
        var isInCurrentChapter = chapter.order == current.chapterOrder;
        return isInCurrentChapter ? mission.order > current.missionOrder : chapter.order > current.chapterOrder;
    }

    /// <summary>Makes this mission the player's current one. It waits until the player has reached the level of its chapter.</summary>
    static void SetCurrentMission(PlayerMissionData record, MissionsChapterData chapter, MissionData mission)
    {
        record.chapterOrder = chapter.order;
        record.missionOrder = mission.order;
        record.type = mission.type;
        record.@params = mission.@params;
        record.progress = 0;
        record.goal = mission.goal;
        record.temporaryPin = mission.temporaryPin;
        record.contextLocalization = mission.contextLocalization;
        record.status = MissionStatus.WAITING_LEVEL;
    }
}
