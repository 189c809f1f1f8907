using static Vantor.GameUpdateType;

namespace Vantor;

/// <summary>Copies new and changed missions and tasks from the server's responses to the player's records.</summary>
sealed class GoalStateUpdateProvider : IGameStateUpdateProvider
{
    /// <summary>Text that is shown above rewards from the previous day, which the player had earned but not collected.</summary>
    public static readonly LocalizedText RewardsEarnedYesterdayText = new(TextTables.Rewards, "earned_yesterday");

    public Dictionary<GameUpdateType, IGameUpdateData> StateUpdatersByType => new()
    {
        [Mission] = new GameStateUpdater<PlayerMissionData>(
            getData: static response => response.playerMission,
            update: UpdateMission,
            sendChangeEvents: static (player, mission, _) => player.playerMission.CheckChanges(mission)),
        [Tasks] = new GameStateUpdater<GameResponseBase>(
            getData: static response => ContainsTasks(response) ? response : null,
            update: UpdateTasks,
            sendChangeEvents: static (player, response, _) => player.playerTasks.CheckChanges(response.playerTasks ?? player.playerTasks)),
        [GameUpdateType.DailyTasks] = new GameStateUpdater<GameResponseBase>(
            getData: static response => ContainsDailyTasks(response) ? response : null,
            update: UpdateDailyTasks,
            sendChangeEvents: static (player, response, _) => player.playerDailyTasks.CheckChanges(response.playerDailyTasks ?? player.playerDailyTasks)),
        [GameUpdateType.BigTasks] = new GameStateUpdater<PlayerAuctionsBigTasksData>(
            getData: static response => response.playerAuctionsBigTasks,
            update: static (player, tasks) => player.playerAuctionsBigTasks.UpdateValues(tasks),
            sendChangeEvents: static (player, tasks, _) => player.playerAuctionsBigTasks.CheckChanges(tasks)),
    };

    /// <summary>Returns whether the response contains either all tasks or those that have changed.</summary>
    static bool ContainsTasks(GameResponseBase response) => response.playerTasks is not null || response.changedPlayerTasks is not null;

    /// <summary>Returns whether the response contains either all daily tasks or those that have changed.</summary>
    static bool ContainsDailyTasks(GameResponseBase response) => response.playerDailyTasks is not null || response.changedPlayerDailyTasks is not null;

    static void UpdateMission(PlayerData player, PlayerMissionData mission)
    {
        var previous = player.playerMission;
        player.playerMission = mission;

        var isOtherMission = !mission.IsPlayerMission(previous.chapterOrder, previous.missionOrder);
        var hasChanged = mission.progress != previous.progress || mission.goal != previous.goal || mission.status != previous.status;
        if (isOtherMission || hasChanged)
            Send(new OnPlayerMissionChange(mission));
    }

    static void UpdateTasks(PlayerData player, GameResponseBase response)
    {
        var oldTasks = player.playerTasks.season;
        var haveOldTasksExpired = response.playerTasks?.season.validUntil > oldTasks.validUntil;
        if (haveOldTasksExpired && oldTasks.tasks.Exists(static task => task.IsCompleted()))
            ExplainRewardsOfExpiredTasks();

        player.playerTasks = response.playerTasks ?? player.playerTasks;
        player.playerTasks.UpdateTask(response.changedPlayerTasks ?? []);
        Send(new OnUpdateTasks());
    }

    /// <summary>Sets the text above the rewards that the server has just given for completed tasks, because the player didn't collect them in time.</summary>
    static void ExplainRewardsOfExpiredTasks() => Send(new TriggerRewardReason(RewardsEarnedYesterdayText));

    static void UpdateDailyTasks(PlayerData player, GameResponseBase response)
    {
        var oldTasks = player.playerDailyTasks;
        var haveOldTasksExpired = response.playerDailyTasks?.validUntil > oldTasks.validUntil;
        if (haveOldTasksExpired && oldTasks.HasDailyTasksToCollect())
            ExplainRewardsOfExpiredTasks();

        player.playerDailyTasks = response.playerDailyTasks ?? player.playerDailyTasks;
        player.playerDailyTasks.UpdateValues(response.changedPlayerDailyTasks ?? []);
        Send(new OnUpdateDailyTasks());
    }
}
