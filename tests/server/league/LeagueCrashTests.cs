using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class LeagueCrashTests : ServerCrashTest
{
    /// <summary>Items that a new player owns, and can show in the league.</summary>
    static readonly string[] shownKinds = ["acoustic_guitar", "claw_hammer", "teddy_bear", "rubber_duck"];

    [Fact]
    public async Task League_requests_and_rewards_take_effect_once_if_the_server_restarts()
    {
        var player = await SignInNewPlayer();
        player.playerStatus.level = 12;
        player.playerInfo.username = "Ada";
        player.playerWallet.Coins = 5000;
        await SavePlayer(player);

        // advances the clock to a Monday, on which a league week begins
        await PassTimeAndSignIn(new DateTime(2031, 1, 6, 12, 0, 0, DateTimeKind.Utc) - Clock.GetUtcNow().UtcDateTime);
        var leagueId = (await GetResponse<PlayerLeagueResponse>(GetPlayerLeagueInfo)).league!.id;
        var joinedLeague = (await SendWithServerCrash<PlayerLeagueResponse>(PostRegisterPlayerSync, new { leagueId })).playerLeague!;
        Assert.Equal(30, joinedLeague.scores.Count);

        // shows some items, which leave the storage until the league ends
        var shownItems = player.playerInventory.itemsData.Where(static item => shownKinds.Contains(item.itemConfigId));
        var shownItemIds = shownItems.Select(static item => item.playerItemId).Order().ToArray();
        var score = (await SendWithServerCrash<PlayerLeagueScoreResponse>(PostLeaguePostScore,
            shownItemIds.Select(static (id, index) => new { slotNumber = index + 1, playerItemId = id }))).playerLeagueScore!;
        Assert.Equal(shownItemIds, score.GetItems().Select(static item => item.playerItemId).Order());
        var itemsDuringLeague = (await GetResponse<PlayerData>(GetPlayerGameState)).playerInventory.itemsData;
        Assert.DoesNotContain(itemsDuringLeague, item => shownItemIds.Contains(item.playerItemId));

        // collects the reward of the league, and the mystery box of a net worth level
        await PassTimeAndSignIn(TimeSpan.FromDays(7));
        var gemsBefore = (await GetResponse<PlayerData>(GetPlayerGameState)).playerWallet.Gems;
        var leagueRewards = (await GetResponse<PlayerLeagueResponse>(GetPlayerLeagueInfo)).playerLeague!.rewards;
        await SendWithServerCrash<PlayerLeagueResponseBase>(PostLeagueCollectReward, new { });
        var milestoneResponse = await SendWithServerCrash<CollectMilestonesResponse>(PostCollectMilestone, new { milestoneLevel = 1 });
        var boxRewards = Assert.Single(milestoneResponse.mysteryboxData).rewards;

        // the gems of both rewards are paid once, and the shown items are back in the storage
        var after = await GetResponse<PlayerData>(GetPlayerGameState);
        var rewardedGems = leagueRewards.Concat(boxRewards)
            .Where(static reward => reward.GetRewardSubType() == CurrencyType.HC).Sum(static reward => reward.value);
        Assert.Equal(gemsBefore + rewardedGems, after.playerWallet.Gems);
        Assert.Equal(shownItemIds, after.playerInventory.itemsData.Where(static item => item.leagueUsed).Select(static item => item.playerItemId).Order());
        Assert.Equal([1], after.playerMilestones.collectedLevels);
    }
}
