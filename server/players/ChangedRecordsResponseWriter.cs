namespace Vantor.Server;

/// <summary>Adds changed records to the response of an operation, but only those of certain types, such as the wallet. The client replaces its own records
/// with them.</summary>
static class ChangedRecordsResponseWriter
{
    public static void AddChangedRecords(object responseContent, Player player, ICollection<Type> changedRecordTypes, DateTime now)
    {
        if (responseContent is not GameResponseBase response)
            return;

        response.serverTime = now;
        AddIfChanged(ref response.playerInventory);
        AddIfChanged(ref response.playerWallet);
        AddIfChanged(ref response.playerStatus);
        AddIfChanged(ref response.playerHaulShop);
        AddIfChanged(ref response.playerMission);
        AddIfChanged(ref response.playerSkins);
        AddIfChanged(ref response.playerAuctionsBigTasks);

        // usually sends only the tasks, so that the client can compare them with its own and show the progress
        if (player.TaskRecordsSentAsWhole.Contains(typeof(PlayerDailyTasksData)))
            AddIfChanged(ref response.playerDailyTasks);
        else if (changedRecordTypes.Contains(typeof(PlayerDailyTasksData)))
            response.changedPlayerDailyTasks = player.Get<PlayerDailyTasksData>().tasks;

        if (player.TaskRecordsSentAsWhole.Contains(typeof(PlayerTaskData)))
            AddIfChanged(ref response.playerTasks);
        else if (changedRecordTypes.Contains(typeof(PlayerTaskData)))
            response.changedPlayerTasks = player.Get<PlayerTaskData>().GetAllTasks();

        AddIfChanged(ref response.playerSeasonPass);
        AddIfChanged(ref response.playerBuffs);
        AddIfChanged(ref response.playerSurveys);
        AddIfChanged(ref response.extras);

        // all other records that clients receive have no field of their own
        response.records = player.GetRecordsByStoredName(StoredRecordTypes.TypesSentWithResponses.Where(changedRecordTypes.Contains));

        void AddIfChanged<T>(ref T? record) where T : class, new()
        {
            if (changedRecordTypes.Contains(typeof(T)))
                record = player.Get<T>();
        }
    }
}
