namespace Vantor.Server;

/// <summary>Handles requests under "ranking/": the list of players with the highest net worth, and the rewards for net worth levels.</summary>
public sealed class NetworthRankingEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public NetworthRankingEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet(EndpointType.GetRankingGlobal, GetRanking);
        MapPost<CollectNetworthRewardRequest>(EndpointType.PostCollectMilestone, CollectNetworthReward);
    }

    /// <summary>Returns the players with the highest net worth, and the player's own data.</summary>
    RankingNetworthResponse GetRanking(Player player, DateTime now)
    {
        // the ranking shows what is in the players' public profiles
        player.UpdatePublicProfile();
        var ownProfile = player.SharedRecords.GetOrCreate<PlayerProfileRecord>(player.Id);
        var rowCount = settings.Get<SettingsRankingScriptable>().Data.maxPlayerInRanking;
        var richestPlayers = player.FindRichestPlayers(rowCount, settings, now);
        return new()
        {
            player = CreateRankingData(player.Id, ownProfile),
            topPlayers = richestPlayers.ConvertAll(static entry => CreateRankingData(playerId: entry.Key, profile: entry.Value)),
        };
    }

    static PlayerRankingData CreateRankingData(string playerId, PlayerProfileRecord profile) => new()
    {
        id = playerId,
        username = profile.username,
        avatarIndex = profile.avatarIndex,
        level = profile.level,
        networth = profile.networth.GetTotalNetWorth(),
        networthBreakdown = profile.networth,
    };

    /// <summary>Gives the reward of a net worth level. Repeated requests change nothing.</summary>
    CollectMilestonesResponse CollectNetworthReward(Player player, CollectNetworthRewardRequest request, DateTime now)
    {
        var milestone = settings.Get<SettingsMilestoneNetworthScriptable>().Data.GetMilestoneByLevel(request.milestoneLevel)
            ?? throw ApiException.NotFound("There is no such level");
        ApiException.ThrowUnless(milestone.level <= player.Status.highestLevelNetworth, "The player isn't that rich");

        var collected = player.Get<PlayerMilestonesNetworthData>();
        if (!collected.collectedLevels.Contains(milestone.level))
        {
            collected.collectedLevels.Add(milestone.level);
            player.GiveRewards(milestone.rewards ?? [], settings, now);
        }

        return new() { playerMilestones = collected };
    }
}
