using static Vantor.EndpointType;

namespace Tests.Server.Season;

public sealed class SeasonCrashTests : ServerCrashTest
{
    [Fact]
    public async Task Season_and_daily_rewards_are_paid_once_if_the_server_restarts()
    {
        const int levelReward = 15, dailyGift = 8;

        // at this level, the player has a season pass
        var player = await SignInNewPlayer();
        player.playerStatus.level = 9;
        await SavePlayer(player);

        // the player has earned rewards of this season, and has one left from an old season
        var pass = (await GetResponse<GameResponseBase>(GetPlayerGameState)).playerSeasonPass!;
        pass.points = 400;
        pass.oldSeason = new() { id = "snowed_2029", missingRewards = [2] };
        player.playerSeasonPass = pass;
        await SavePlayer(player);

        // the reward of level 2 consists of bricks, and is the same in each season
        var bricksBefore = player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);
        var response = await SendWithServerCrash<SeasonPassResponse>(PostCollectMilestoneSeasonPass,
            new CollectSeasonRewardRequest { seasonId = pass.id, level = 2 });
        Assert.Equal(bricksBefore + levelReward, CountBricks(response));
        response = await SendWithServerCrash<SeasonPassResponse>(PostSeasonPassCollectOldSeason,
            new CollectOldSeasonRewardsRequest { seasonId = "snowed_2029" });
        Assert.Equal(bricksBefore + 2 * levelReward, CountBricks(response));

        // the daily gift consists of bricks too
        await PassTimeAndSignIn(TimeSpan.FromDays(1));
        await GetResponse<ResponseDailyRewardGetInfo>(GetDailyRewardsInfo);
        var giftResponse = await SendWithServerCrash<ResponseDailyRewardGetInfo>(PostDailyRewardsCollect, new CollectDailyRewardRequest { day = 1 });
        Assert.Equal(bricksBefore + 2 * levelReward + dailyGift, CountBricks(giftResponse));

        static int CountBricks(GameResponseBase response) => response.playerWallet!.GetAmountMaterial(CurrencyType.BRICK);
    }
}
