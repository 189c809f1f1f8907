using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class GoalCrashTests : ServerCrashTest
{
    [Fact]
    public async Task Mission_and_task_rewards_are_paid_once_if_the_server_restarts()
    {
        const int missionReward = 80;
        const int dailyTaskReward = 220;

        // the server creates the player's tasks with the first request at this level
        var player = await SignInNewPlayer();
        player.playerStatus.level = 12;
        await SavePlayer(player);
        player = await GetResponse<PlayerData>(GetPlayerGameState);

        // completes the first mission and all tasks of the day
        player.playerMission =
            new() { chapterOrder = 1, missionOrder = 1, goal = 1, progress = 1, type = MissionType.CLEAN_X_ITEMS, status = MissionStatus.COLLECT_REWARD };
        var dailyTasks = player.playerDailyTasks.tasks;
        foreach (var task in dailyTasks)
        {
            task.progress = task.goal;
            task.status = DailyTaskStatus.COMPLETED;
        }

        // completes one season task, which is the fifth and opens the chest, and one big task
        var season = player.playerTasks.season;
        var seasonTask = season.tasks[4];
        seasonTask.progress = seasonTask.goal;
        season.amountCompleted = 4;
        var bigTask = player.playerAuctionsBigTasks.info[0].bigTasks[0];
        bigTask.progress = bigTask.goal;

        // the test counts the rewards from these amounts on
        player.playerWallet.Coins = 1000;
        player.playerWallet.Gems = 100;
        await SavePlayer(player);
        var before = await GetResponse<PlayerData>(GetPlayerGameState);
        Assert.Equal(1000, before.playerWallet.Coins);
        Assert.Equal(100, before.playerWallet.Gems);

        // collects the rewards of the mission, the daily tasks, their first box and the season task; only the mission and the daily tasks bring coins
        await SendWithServerCrash<GameResponseBase>(PostCollectMissionReward, new CollectMissionRewardRequest { chapterOrder = 1, missionOrder = 1 });
        await SendWithServerCrash<GameResponseBase>(PostCollectDailyTask, new CollectOrReplaceTaskRequest { taskId = dailyTasks[0].id });
        await SendWithServerCrash<GameResponseBase>(PostCollectAllDailyTask, new { });
        await SendWithServerCrash<GameResponseBase>(PostCollectDailyTaskBox, new OpenDailyTaskBoxRequest { tier = 1 });
        await SendWithServerCrash<GameResponseBase>(PostCompleteTask, new CollectOrReplaceTaskRequest { taskId = seasonTask.id });
        var coinsBeforeChest = (await GetResponse<PlayerData>(GetPlayerGameState)).playerWallet.Coins;
        Assert.Equal(1000 + missionReward + dailyTasks.Count * dailyTaskReward, coinsBeforeChest);

        // opens the chest, which contains some coins, and collects the reward of the big task
        await SendWithServerCrash<GameResponseBase>(PostCollectBoxTask, new OpenTaskChestRequest { scope = "season" });
        await SendWithServerCrash<GameResponseBase>(PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = bigTask.id });
        var after = await GetResponse<PlayerData>(GetPlayerGameState);
        Assert.True(after.playerWallet.Coins > coinsBeforeChest);

        // the player must have the gems of all rewards: one from the mystery box, two from the season task and five from the big task
        Assert.Equal(100 + 1 + 2 + 5, after.playerWallet.Gems);

        // the next mission has begun, the first box of the daily tasks is open, and the collected season task is gone
        Assert.Equal(1, after.playerMission.chapterOrder);
        Assert.Equal(2, after.playerMission.missionOrder);
        Assert.Equal(dailyTasks.Sum(static task => task.points), after.playerDailyTasks.points);
        Assert.Equal(1, Assert.Single(after.playerDailyTasks.tierCollected));
        Assert.Equal(0, after.playerTasks.season.amountCompleted);
        Assert.Equal(4, after.playerTasks.season.tasks.Count);
    }
}
