namespace Vantor.Server;

/// <summary>Handles requests under "player/ad-reward/": gives the player the reward for a watched ad. Doesn't handle ads that replace the price of another
/// operation.</summary>
public sealed class AdEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public AdEndpoints(Settings settings)
    {
        this.settings = settings;
        var basePath = EndpointPaths.GetPath(EndpointType.GetPlayerAdReward);
        foreach (var adConfig in settings.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig)
        {
            // the other ads pay for an operation, whose own request reports them
            var isRewardRequestedAfterAd = adConfig.useLegacyBackendAdControl;
            if (isRewardRequestedAfterAd)
                MapGet($"{basePath}/{adConfig.id}", (player, now) => GiveAdReward(player, adConfig, now));
        }
    }

    AdRewardResponse GiveAdReward(Player player, RewardedAdConfig adConfig, DateTime now)
    {
        player.PayWithAd(adConfig.id, settings, now);
        player.GiveRewards(adConfig.rewards, settings, now);
        return new() { rewardsData = [.. adConfig.rewards] };
    }
}
