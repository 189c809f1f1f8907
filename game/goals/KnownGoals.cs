namespace Vantor;

/// <summary>Marks all tasks and missions as seen when a player who already has a city starts the game on a new device.</summary>
sealed class KnownGoals : IFirstTimes
{
    public void MarkSeen()
    {
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        player.playerMission.MarkIsNew(false);
        player.playerDailyTasks.MarkTheNewDailyTasks();
        player.playerTasks.MarkAllSeen();
        foreach (var task in player.playerAuctionsBigTasks.info.SelectMany(static set => set.bigTasks))
            task.MarkIsNew(false);
    }
}
