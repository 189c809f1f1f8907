using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class GoalCrashTests : ServerCrashTest
{
    [Fact]
    public async Task Mission_and_task_rewards_are_paid_once_if_the_server_restarts()
    {
        var player = await SignInNewPlayer();
        player.playerStatus.level = 12;
        await SavePlayer(player);
        player = await GetResponse<PlayerData>(GetPlayerGameState);
        (player.playerWallet.sc, player.playerWallet.hc) = (1000, 100);
        player.playerMission =
            new() { chapterOrder = 1, missionOrder = 1, goal = 1, progress = 1, type = MissionType.CLEAN_X_ITEMS, status = MissionStatus.COLLECT_REWARD };
        var (today, season) = (player.playerDailyTasks, player.playerTasks.season);
        foreach (var task in today.tasks)
            (task.progress, task.status) = (task.goal, DailyTaskStatus.COMPLETED);
        season.tasks[4].progress = season.tasks[4].goal;
        season.amountCompleted = 4;
        var bigTask = player.playerAuctionsBigTasks.info[0].bigTasks[0];
        bigTask.progress = bigTask.goal;
        player.records = null;
        await SavePlayer(player);

        var before = await GetResponse<PlayerData>(GetPlayerGameState);
        Assert.Equal((1000, 100), (before.playerWallet.sc, before.playerWallet.hc));
        await SendWithServerCrash<GameResponseBase>("POST", PostCollectMissionReward, new CollectMissionRewardRequest { chapterOrder = 1, missionOrder = 1 });
        await SendWithServerCrash<GameResponseBase>("POST", PostCollectDailyTask, new CollectOrReplaceTaskRequest { taskId = today.tasks[0].id });
        await SendWithServerCrash<GameResponseBase>("POST", PostCollectAllDailyTask, new { });
        await SendWithServerCrash<GameResponseBase>("POST", PostCollectDailyTaskBox, new OpenDailyTaskBoxRequest { tier = 1 });
        await SendWithServerCrash<GameResponseBase>("POST", PostCompleteTask, new CollectOrReplaceTaskRequest { taskId = season.tasks[4].id });
        var coins = (await GetResponse<PlayerData>(GetPlayerGameState)).playerWallet.sc;
        await SendWithServerCrash<GameResponseBase>("POST", PostCollectBoxTask, new OpenTaskChestRequest { scope = "season" });
        await SendWithServerCrash<GameResponseBase>("POST", PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = bigTask.id });

        var after = await GetResponse<PlayerData>(GetPlayerGameState);
        Assert.Equal(1000 + 80 + today.tasks.Count * 220, coins);
        Assert.True(after.playerWallet.sc > coins);
        // the player must have the gems of all rewards: one from the mystery box, two from the season task and five from the big task
        Assert.Equal(100 + 1 + 2 + 5, after.playerWallet.hc);
        Assert.Equal((1, 2), (after.playerMission.chapterOrder, after.playerMission.missionOrder));
        Assert.Equal((today.tasks.Sum(static task => task.points), 1), (after.playerDailyTasks.points, Assert.Single(after.playerDailyTasks.tierCollected)));
        Assert.Equal((0, 4), (after.playerTasks.season.amountCompleted, after.playerTasks.season.tasks.Count));
    }
}
