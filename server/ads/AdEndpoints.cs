namespace Vantor.Server;

/// <summary>Handles requests under "player/ad-reward/": gives the rewards of ads that players watch to get a reward. Ads that replace a payment are handled
/// by the operation that is paid.</summary>
public sealed class AdEndpoints : FeatureEndpoints
{
    public AdEndpoints(Settings settings)
    {
        foreach (var adConfig in settings.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig.Where(static adConfig => adConfig.useLegacyBackendAdControl))
            MapGet($"{EndpointPaths.GetPath(EndpointType.GetPlayerAdReward)}/{adConfig.id}", (player, now) =>
            {
                player.PayWithAd(adConfig.id, settings, now);
                player.GiveRewards(adConfig.rewards, settings, now);
                return new AdRewardResponse { rewardsData = [.. adConfig.rewards] };
            });
    }
}
