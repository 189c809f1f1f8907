using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class LeagueCrashTests : ServerCrashTest
{
    static readonly string[] itemIds = ["acoustic_guitar", "claw_hammer", "teddy_bear", "rubber_duck"];

    [Fact]
    public async Task League_requests_and_rewards_take_effect_once_if_the_server_restarts()
    {
        var state = await SignInNewPlayer();
        (state.playerStatus.level, state.playerInfo.username, state.playerWallet.sc) = (12, "Ada", 5000);
        await SavePlayer(state);
        // advances the clock to a Monday, on which a league week begins
        await PassTimeAndSignIn(new DateTime(2031, 1, 6, 12, 0, 0, DateTimeKind.Utc) - Clock.GetUtcNow().UtcDateTime);

        var registered = await SendWithServerCrash<PlayerLeagueResponse>("POST", PostRegisterPlayerSync, new { leagueId = await GetLeagueId() });
        Assert.Equal(30, registered.playerLeague!.scores.Count);
        var playerItemIds = state.playerInventory.itemsData.Where(static item => itemIds.Contains(item.itemConfigId))
            .Select(static item => item.playerItemId).Order().ToArray();
        var shown = await SendWithServerCrash<PlayerLeagueScoreResponse>("POST", PostLeaguePostScore,
            playerItemIds.Select(static (id, index) => new { slotNumber = index + 1, playerItemId = id }));
        Assert.Equal(playerItemIds, shown.playerLeagueScore!.GetItems().Select(static item => item.playerItemId).Order());
        Assert.Empty((await GetResponse<PlayerData>(GetPlayerGameState)).playerInventory.itemsData
            .IntersectBy(playerItemIds, static item => item.playerItemId));

        await PassTimeAndSignIn(TimeSpan.FromDays(7));
        var gems = (await GetResponse<PlayerData>(GetPlayerGameState)).playerWallet.hc;
        var finalLeague = (await GetResponse<PlayerLeagueResponse>(GetPlayerLeagueInfo)).playerLeague!;
        await SendWithServerCrash<PlayerLeagueResponseBase>("POST", PostLeagueCollectReward, new { });
        var box = await SendWithServerCrash<CollectMilestonesResponse>("POST", PostCollectMilestone, new { milestoneLevel = 1 });
        Assert.Single(box.mysteryboxData);
        var after = await GetResponse<PlayerData>(GetPlayerGameState);
        Assert.Equal(gems + finalLeague.rewards.Concat(box.mysteryboxData[0].rewards)
            .Where(static reward => reward.GetRewardSubType() == CurrencyType.HC).Sum(static reward => reward.value), after.playerWallet.hc);
        Assert.Equal(playerItemIds, after.playerInventory.itemsData.Where(static item => item.leagueUsed).Select(static item => item.playerItemId).Order());
        Assert.Equal([1], after.playerMilestones.collectedLevels);
    }

    async Task<string> GetLeagueId() => (await GetResponse<PlayerLeagueResponse>(GetPlayerLeagueInfo)).league!.id;
}
