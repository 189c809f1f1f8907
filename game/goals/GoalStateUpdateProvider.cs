using static Vantor.GameUpdateType;

namespace Vantor;

/// <summary>Copies new and changed missions and tasks from the server's responses to the player's records.</summary>
sealed class GoalStateUpdateProvider : IGameStateUpdateProvider
{
    /// <summary>Text that is shown above rewards from the previous day, which the player had earned but not collected.</summary>
    public static readonly LocalizedText RewardsEarnedYesterdayText = new(TextTables.Rewards, "earned_yesterday");

    public Dictionary<GameUpdateType, IGameUpdateData> StateUpdatersByType => new()
    {
        [Mission] = new GameStateUpdater<PlayerMissionData>(static response => response.playerMission, UpdateMission,
            static (player, mission, _) => player.playerMission.CheckChanges(mission)),
        [Tasks] = new GameStateUpdater<GameResponseBase>(
            static response => response.playerTasks is null && response.changedPlayerTasks is null ? null : response, UpdateTasks,
            static (player, response, _) => player.playerTasks.CheckChanges(response.playerTasks ?? player.playerTasks)),
        [GameUpdateType.DailyTasks] = new GameStateUpdater<GameResponseBase>(
            static response => response.playerDailyTasks is null && response.changedPlayerDailyTasks is null ? null : response, UpdateDailyTasks,
            static (player, response, _) => player.playerDailyTasks.CheckChanges(response.playerDailyTasks ?? player.playerDailyTasks)),
        [GameUpdateType.BigTasks] = new GameStateUpdater<PlayerAuctionsBigTasksData>(static response => response.playerAuctionsBigTasks,
            static (player, tasks) => player.playerAuctionsBigTasks.UpdateValues(tasks),
            static (player, tasks, _) => player.playerAuctionsBigTasks.CheckChanges(tasks)),
    };

    static void UpdateMission(PlayerData player, PlayerMissionData mission)
    {
        var previous = player.playerMission;
        player.playerMission = mission;
        if (!mission.IsPlayerMission(previous.chapterOrder, previous.missionOrder)
            || (mission.progress, mission.goal, mission.status) != (previous.progress, previous.goal, previous.status))
            Send(new OnPlayerMissionChange(mission));
    }

    static void UpdateTasks(PlayerData player, GameResponseBase response)
    {
        var season = player.playerTasks.season;
        if (response.playerTasks?.season.validUntil > season.validUntil && season.tasks.Exists(static task => task.IsCompleted()))
            Send(new TriggerRewardReason(RewardsEarnedYesterdayText));
        player.playerTasks = response.playerTasks ?? player.playerTasks;
        player.playerTasks.UpdateTask(response.changedPlayerTasks ?? []);
        Send(new OnUpdateTasks());
    }

    static void UpdateDailyTasks(PlayerData player, GameResponseBase response)
    {
        if (response.playerDailyTasks?.validUntil > player.playerDailyTasks.validUntil && player.playerDailyTasks.HasDailyTasksToCollect())
            Send(new TriggerRewardReason(RewardsEarnedYesterdayText));
        player.playerDailyTasks = response.playerDailyTasks ?? player.playerDailyTasks;
        player.playerDailyTasks.UpdateValues(response.changedPlayerDailyTasks ?? []);
        Send(new OnUpdateDailyTasks());
    }
}
