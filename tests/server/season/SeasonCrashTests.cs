using static Vantor.EndpointType;

namespace Tests.Server.Season;

public sealed class SeasonCrashTests : ServerCrashTest
{
    [Fact]
    public async Task Season_and_daily_rewards_are_paid_once_if_the_server_restarts()
    {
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

        // the reward of level 2 is 15 bricks in each season
        var bricksBefore = player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);
        AssertAddedBricks(15, await SendWithServerCrash<SeasonPassResponse>(PostCollectMilestoneSeasonPass,
            new CollectSeasonRewardRequest { seasonId = pass.id, level = 2 }));
        AssertAddedBricks(15 + 15, await SendWithServerCrash<SeasonPassResponse>(PostSeasonPassCollectOldSeason,
            new CollectOldSeasonRewardsRequest { seasonId = "snowed_2029" }));

        // the daily gift is 8 bricks
        await PassTimeAndSignIn(TimeSpan.FromDays(1));
        await GetResponse<ResponseDailyRewardGetInfo>(GetDailyRewardsInfo);
        AssertAddedBricks(15 + 15 + 8, await SendWithServerCrash<ResponseDailyRewardGetInfo>(PostDailyRewardsCollect,
            new CollectDailyRewardRequest { day = 1 }));

        void AssertAddedBricks(int expectedAmount, GameResponseBase response) =>
            Assert.Equal(bricksBefore + expectedAmount, response.playerWallet!.GetAmountMaterial(CurrencyType.BRICK));
    }
}
