namespace Vantor.Server;

/// <summary>Adds the records that an operation has changed to its answer. The client replaces its own records with them.</summary>
static class ChangedRecords
{
    public static void AddTo(object answer, Player player, ICollection<Type> changed, DateTime now)
    {
        if (answer is not GameResponseBase response)
            return;
        response.serverTime = now;
        Carry(ref response.playerInventory);
        Carry(ref response.playerWallet);
        Carry(ref response.playerStatus);
        Carry(ref response.playerHaulShop);
        Carry(ref response.playerMission);
        Carry(ref response.playerSkins);
        Carry(ref response.playerAuctionsBigTasks);
        // if only the progress has changed, sends just the tasks, so that the client can compare them with its own and announce the progress
        if (player.ReplacedGoalRecords.Contains(typeof(PlayerDailyTasksData)))
            Carry(ref response.playerDailyTasks);
        else if (changed.Contains(typeof(PlayerDailyTasksData)))
            response.changedPlayerDailyTasks = player.Get<PlayerDailyTasksData>().tasks;
        if (player.ReplacedGoalRecords.Contains(typeof(PlayerTaskData)))
            Carry(ref response.playerTasks);
        else if (changed.Contains(typeof(PlayerTaskData)))
            response.changedPlayerTasks = player.Get<PlayerTaskData>().GetAllTasks();
        Carry(ref response.playerSeasonPass);
        Carry(ref response.playerBuffs);
        Carry(ref response.playerSurveys);
        Carry(ref response.extras);
        response.records = player.GetByStoredName(RecordTypes.SentByName.Where(changed.Contains));

        void Carry<T>(ref T? block) where T : class, new()
        {
            if (changed.Contains(typeof(T)))
                block = player.Get<T>();
        }
    }
}
