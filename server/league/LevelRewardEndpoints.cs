namespace Vantor.Server;

/// <summary>Handles "player/collect-level-reward" requests: gives the rewards of all levels that the player has reached since the last request.</summary>
public sealed class LevelRewardEndpoints : FeatureEndpoints
{
    public LevelRewardEndpoints(Settings settings) => MapPost<CollectLevelRewardRequest>(EndpointType.PostCollectLevelUpReward, (player, request, now) =>
    {
        if (request.viewAd)
            player.PayWithAd(AdLocationIds.LevelUpReward, settings, now);
        var uncollected = player.Get<UncollectedLevelRewardsRecord>();
        RewardValueData[] rewards = [.. uncollected.levels.SelectMany(settings.Get<SettingsPlayerLevelScriptable>().Data.GetRewards)];
        if (request.viewAd)
            rewards = [.. rewards, .. rewards];
        uncollected.levels.Clear();
        player.GiveRewards(rewards, settings, now);
        return new LevelUpResponse { collectedRewards = rewards };
    });
}
