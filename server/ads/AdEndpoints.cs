namespace Vantor.Server;

/// <summary>Handles requests under "player/ad-reward/": gives the player the reward for a watched ad. Doesn't handle ads that replace the price of another
/// operation.</summary>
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
