namespace Vantor.Server;

/// <summary>Handles "player/collect-level-reward" requests: gives the rewards of all levels that the player has reached since the last request.</summary>
public sealed class LevelRewardEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public LevelRewardEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<CollectLevelRewardRequest>(EndpointType.PostCollectLevelUpReward, CollectRewards);
    }

    /// <summary>Gives the rewards of all new levels. They are doubled if the player has watched an ad.</summary>
    LevelUpResponse CollectRewards(Player player, CollectLevelRewardRequest request, DateTime now)
    {
        if (request.viewAd)
            player.PayWithAd(AdLocationIds.LevelUpReward, settings, now);

        var newLevels = player.Get<UncollectedLevelRewardsRecord>().levels;
        RewardValueData[] rewards = [.. newLevels.SelectMany(settings.Get<SettingsPlayerLevelScriptable>().Data.GetRewards)];
        if (request.viewAd)
            rewards = [.. rewards, .. rewards];

        newLevels.Clear();
        player.GiveRewards(rewards, settings, now);
        return new() { collectedRewards = rewards };
    }
}
