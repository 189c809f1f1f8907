using static Vantor.EndpointType;

namespace Tests.Server.Season;

public sealed class SeasonCrashTests : ServerCrashTest
{
    [Fact]
    public async Task Season_and_daily_rewards_are_paid_once_if_the_server_restarts()
    {
        var player = await SignInNewPlayer();
        player.playerStatus.level = 9;
        await SavePlayer(player);
        player.playerSeasonPass = (await GetResponse<GameResponseBase>(GetPlayerGameState)).playerSeasonPass!;
        player.playerSeasonPass.points = 400;
        player.playerSeasonPass.oldSeason = new() { id = "snowed_2029", missingRewards = [2] };
        await SavePlayer(player);
        var bricks = player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);

        AssertBricks(15, await SendWithServerCrash<SeasonPassResponse>("POST", PostCollectMilestoneSeasonPass,
            new CollectSeasonRewardRequest { seasonId = player.playerSeasonPass.id, level = 2 }));
        AssertBricks(30,
            await SendWithServerCrash<SeasonPassResponse>("POST", PostSeasonPassCollectOldSeason,
                new CollectOldSeasonRewardsRequest { seasonId = "snowed_2029" }));
        await PassTimeAndSignIn(TimeSpan.FromDays(1));
        await GetResponse<ResponseDailyRewardGetInfo>(GetDailyRewardsInfo);
        AssertBricks(38, await SendWithServerCrash<ResponseDailyRewardGetInfo>("POST", PostDailyRewardsCollect, new CollectDailyRewardRequest { day = 1 }));

        void AssertBricks(int addedBricks, GameResponseBase response) =>
            Assert.Equal(bricks + addedBricks, response.playerWallet!.GetAmountMaterial(CurrencyType.BRICK));
    }
}
