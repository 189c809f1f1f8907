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

        var factor = 1f;
        if (request.watchedAd)
        {
            player.PayWithAd(AdLocationIds.MissionReward, settings, now);
            factor = settings.Economy.missionRewardMultiplier?.adMultiplier ?? 1;
        }

        var rewards = Rules.GetRewards(Rules.GetMissionByOrder(mission.chapterOrder, mission.missionOrder)?.rewardId ?? "") ?? [];
        player.GiveRewards(rewards.Select(reward => reward.Multiply(factor)), settings, now);
        StartNextMission(player);
        return new();
    }

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now) => UpdateProgress(player, playerEvent, now);

    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        var mission = player.GetReadOnly<PlayerMissionData>();
        // the player has no mission yet, or has completed all of them; in the second case, a new game version may have added more
        if (mission.status is MissionStatus.NONE or MissionStatus.ENDED || mission.chapterOrder == 0)
            StartNextMission(player);
        if (mission.status == MissionStatus.WAITING_LEVEL && Rules.GetChapterByOrder(mission.chapterOrder)?.minimumLevel <= player.Status.level)
            player.Get<PlayerMissionData>().status = MissionStatus.ONGOING;
        UpdateProgress(player, null, now);
    }

    void UpdateProgress(Player player, PlayerEvent? playerEvent, DateTime now)
    {
        var mission = player.GetReadOnly<PlayerMissionData>();
        if (mission.status != MissionStatus.ONGOING
            || GoalTracker.CalculateNewProgress(mission.progress, mission.goal,
                new(mission.type, mission.@params, player, settings, now), playerEvent) is var progress
                && progress == mission.progress)
            return;

        mission = player.Get<PlayerMissionData>();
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
                if ((chapter.order, mission.order).CompareTo((current.chapterOrder, current.missionOrder)) > 0 && GoalTracker.IsGoalKindTracked(mission.type))
                {
                    SetCurrentMission(player.Get<PlayerMissionData>(), chapter, mission);
                    return;
                }

        if (current.status != MissionStatus.ENDED)
            player.Get<PlayerMissionData>().status = MissionStatus.ENDED;
    }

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
