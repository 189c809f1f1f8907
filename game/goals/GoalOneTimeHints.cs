namespace Vantor;

/// <summary>Marks all tasks and missions as seen. This happens when a player who already has a city starts the game on a new device.</summary>
sealed class GoalOneTimeHints : IOneTimeHints
{
    public void MarkAllHintsAsSeen()
    {
        var player = GameData.Player;
        player.playerMission.MarkIsNew(false);
        player.playerDailyTasks.MarkTheNewDailyTasks();
        player.playerTasks.MarkAllTasksAsSeen();
        foreach (var task in player.playerAuctionsBigTasks.info.SelectMany(static set => set.bigTasks))
            task.MarkIsNew(false);
    }
}
