using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class LeagueCrashTests : ServerCrashTest
{
    /// <summary>Items that a new player owns, and can show in the league.</summary>
    static readonly string[] shownKinds = ["acoustic_guitar", "claw_hammer", "teddy_bear", "rubber_duck"];

    Task<PlayerData> GetPlayer() => GetResponse<PlayerData>(GetPlayerGameState);

    Task<PlayerLeagueResponse> GetLeague() => GetResponse<PlayerLeagueResponse>(GetPlayerLeagueInfo);

    static string[] GetSortedIds(IEnumerable<RuntimeItemData> items) => [.. items.Select(static item => item.playerItemId).Order()];

    [Fact]
    public async Task League_requests_and_rewards_take_effect_once_if_the_server_restarts()
    {
        var player = await SignInNewPlayer();
        player.playerStatus.level = 12;
        player.playerInfo.username = "Ada";
        player.playerWallet.Coins = 5000;
        await SavePlayer(player);

        // joins the league on a Monday, when its week begins
        var monday = new DateTime(2031, 1, 6, 12, 0, 0, DateTimeKind.Utc);
        await PassTimeAndSignIn(monday - Clock.GetUtcNow().UtcDateTime);
        var leagueId = (await GetLeague()).league!.id;
        var joinResponse = await SendWithServerCrash<PlayerLeagueResponse>(PostRegisterPlayerSync, new { leagueId });
        Assert.Equal(30, joinResponse.playerLeague!.scores.Count);

        // shows some items, which leave the storage until the league ends
        var shownItemIds = GetSortedIds(player.playerInventory.itemsData.Where(static item => shownKinds.Contains(item.itemConfigId)));
        var scoreResponse = await SendWithServerCrash<PlayerLeagueScoreResponse>(PostLeaguePostScore,
            shownItemIds.Select(static (id, index) => new { slotNumber = index + 1, playerItemId = id }));
        Assert.Equal(shownItemIds, GetSortedIds(scoreResponse.playerLeagueScore!.GetItems()));
        var itemsDuringLeague = (await GetPlayer()).playerInventory.itemsData;
        Assert.DoesNotContain(itemsDuringLeague, item => shownItemIds.Contains(item.playerItemId));

        // collects the reward of the league, and the mystery box of a net worth level
        await PassTimeAndSignIn(TimeSpan.FromDays(7));
        var gemsBefore = (await GetPlayer()).playerWallet.Gems;
        var leagueRewards = (await GetLeague()).playerLeague!.rewards;
        await SendWithServerCrash<PlayerLeagueResponseBase>(PostLeagueCollectReward, new { });
        var milestoneResponse = await SendWithServerCrash<CollectMilestonesResponse>(PostCollectMilestone, new { milestoneLevel = 1 });
        var boxRewards = Assert.Single(milestoneResponse.mysteryboxData).rewards;

        // the gems of both rewards are paid once
        var after = await GetPlayer();
        var rewardedGems = leagueRewards.Concat(boxRewards)
            .Where(static reward => reward.GetRewardSubType() == CurrencyType.HC).Sum(static reward => reward.value);
        Assert.Equal(gemsBefore + rewardedGems, after.playerWallet.Gems);
        Assert.Equal([1], after.playerMilestones.collectedLevels);

        // the shown items are back in the storage
        Assert.Equal(shownItemIds, GetSortedIds(after.playerInventory.itemsData.Where(static item => item.leagueUsed)));
    }
}
