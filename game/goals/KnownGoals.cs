namespace Vantor;

/// <summary>Whoever has had his goals for a while has looked at them.</summary>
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
