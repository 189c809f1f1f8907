using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class GoalCrashTests : ServerCrashTest
{
    Task<PlayerData> GetPlayer() => GetResponse<PlayerData>(GetPlayerGameState);

    Task CollectReward(OperationPath operation, object request) => SendWithServerCrash<GameResponseBase>(operation, request);

    /// <summary>Signs in a player who has daily tasks, season tasks and big tasks.</summary>
    async Task<PlayerData> SignInPlayerWithTasks()
    {
        // the server creates the tasks with the first request at this level
        var player = await SignInNewPlayer();
        player.playerStatus.level = 12;
        await SavePlayer(player);
        return await GetPlayer();
    }

    /// <summary>Completes the player's first mission, all tasks of the day, a season task and a big task.</summary>
    static void CompleteGoals(PlayerData player, TaskSaveData seasonTask, BigTaskData bigTask)
    {
        player.playerMission =
            new() { chapterOrder = 1, missionOrder = 1, goal = 1, progress = 1, type = MissionType.CLEAN_X_ITEMS, status = MissionStatus.COLLECT_REWARD };
        foreach (var dailyTask in player.playerDailyTasks.tasks)
        {
            dailyTask.progress = dailyTask.goal;
            dailyTask.status = DailyTaskStatus.COMPLETED;
        }

        // after four earlier tasks, this one opens the season's chest
        seasonTask.progress = seasonTask.goal;
        player.playerTasks.season.amountCompleted = 4;
        bigTask.progress = bigTask.goal;
    }

    [Fact]
    public async Task Mission_and_task_rewards_are_paid_once_if_the_server_restarts()
    {
        const int initialCoins = 1000;
        const int initialGems = 100;
        const int missionReward = 80;
        const int dailyTaskReward = 220;

        var player = await SignInPlayerWithTasks();
        var dailyTasks = player.playerDailyTasks.tasks;
        var seasonTask = player.playerTasks.season.tasks[4];
        var bigTask = player.playerAuctionsBigTasks.info[0].bigTasks[0];
        CompleteGoals(player, seasonTask, bigTask);
        player.playerWallet.Coins = initialCoins;
        player.playerWallet.Gems = initialGems;
        await SavePlayer(player);

        // the server must not pay anything before the player collects the rewards
        var before = await GetPlayer();
        Assert.Equal(initialCoins, before.playerWallet.Coins);
        Assert.Equal(initialGems, before.playerWallet.Gems);

        // of these rewards, only those of the mission and the daily tasks contain coins
        await CollectReward(PostCollectMissionReward, new CollectMissionRewardRequest { chapterOrder = 1, missionOrder = 1 });
        await CollectReward(PostCollectDailyTask, new CollectOrReplaceTaskRequest { taskId = dailyTasks[0].id });
        await CollectReward(PostCollectAllDailyTask, new { });
        await CollectReward(PostCollectDailyTaskBox, new OpenDailyTaskBoxRequest { tier = 1 });
        await CollectReward(PostCompleteTask, new CollectOrReplaceTaskRequest { taskId = seasonTask.id });
        var coinsBeforeChest = (await GetPlayer()).playerWallet.Coins;
        Assert.Equal(initialCoins + missionReward + dailyTasks.Count * dailyTaskReward, coinsBeforeChest);

        // opens the chest, which contains some coins, and collects the reward of the big task
        await CollectReward(PostCollectBoxTask, new OpenTaskChestRequest { scope = "season" });
        await CollectReward(PostCompleteBigTasks, new CompleteBigTaskRequest { bigTaskId = bigTask.id });
        var after = await GetPlayer();
        Assert.True(after.playerWallet.Coins > coinsBeforeChest);

        // the player must have the gems of all rewards: one from the mystery box, two from the season task and five from the big task
        Assert.Equal(initialGems + 1 + 2 + 5, after.playerWallet.Gems);

        // the next mission has begun, the first box of the daily tasks is open, and the collected season task is gone
        Assert.Equal(1, after.playerMission.chapterOrder);
        Assert.Equal(2, after.playerMission.missionOrder);
        Assert.Equal(dailyTasks.Sum(static task => task.points), after.playerDailyTasks.points);
        Assert.Equal(1, Assert.Single(after.playerDailyTasks.tierCollected));
        Assert.Equal(0, after.playerTasks.season.amountCompleted);
        Assert.Equal(4, after.playerTasks.season.tasks.Count);
    }
}
