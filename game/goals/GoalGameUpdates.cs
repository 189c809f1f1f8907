using static Vantor.GameUpdateType;

namespace Vantor;

/// <summary>Copies changed missions and tasks from a server response to the player's records.</summary>
sealed class GoalGameUpdates : IGameUpdates
{
    /// <summary>Shown above rewards that the player earned on the day before.</summary>
    public static readonly LocalizedText EarnedYesterdayText = new(Texts.Gains, "earned_yesterday");

    public Dictionary<GameUpdateType, IGameUpdateData> All => new()
    {
        [Mission] = new GameUpdate<PlayerMissionData>(static answer => answer.playerMission, UpdateMission,
            static (player, mission, _) => player.playerMission.CheckChanges(mission)),
        [Tasks] = new GameUpdate<GameResponseBase>(
            static answer => answer.playerTasks is null && answer.changedPlayerTasks is null ? null : answer, UpdateTasks,
            static (player, answer, _) => player.playerTasks.CheckChanges(answer.playerTasks ?? player.playerTasks)),
        [GameUpdateType.DailyTasks] = new GameUpdate<GameResponseBase>(
            static answer => answer.playerDailyTasks is null && answer.changedPlayerDailyTasks is null ? null : answer, UpdateDailyTasks,
            static (player, answer, _) => player.playerDailyTasks.CheckChanges(answer.playerDailyTasks ?? player.playerDailyTasks)),
        [GameUpdateType.BigTasks] = new GameUpdate<PlayerAuctionsBigTasksData>(static answer => answer.playerAuctionsBigTasks,
            static (player, tasks) => player.playerAuctionsBigTasks.UpdateValues(tasks),
            static (player, tasks, _) => player.playerAuctionsBigTasks.CheckChanges(tasks)),
    };

    static void UpdateMission(PlayerData player, PlayerMissionData mission)
    {
        var before = player.playerMission;
        player.playerMission = mission;
        if (!mission.IsPlayerMission(before.chapterOrder, before.missionOrder)
            || (mission.progress, mission.goal, mission.status) != (before.progress, before.goal, before.status))
            Send(new OnPlayerMissionChange(mission));
    }

    static void UpdateTasks(PlayerData player, GameResponseBase answer)
    {
        var season = player.playerTasks.season;
        if (answer.playerTasks?.season.validUntil > season.validUntil && season.tasks.Exists(static task => task.IsCompleted()))
            Send(new TriggerRewardReason(EarnedYesterdayText));
        player.playerTasks = answer.playerTasks ?? player.playerTasks;
        player.playerTasks.UpdateTask(answer.changedPlayerTasks ?? []);
        Send(new OnUpdateTasks());
    }

    static void UpdateDailyTasks(PlayerData player, GameResponseBase answer)
    {
        if (answer.playerDailyTasks?.validUntil > player.playerDailyTasks.validUntil && player.playerDailyTasks.HasDailyTasksToCollect())
            Send(new TriggerRewardReason(EarnedYesterdayText));
        player.playerDailyTasks = answer.playerDailyTasks ?? player.playerDailyTasks;
        player.playerDailyTasks.UpdateValues(answer.changedPlayerDailyTasks ?? []);
        Send(new OnUpdateDailyTasks());
    }
}
