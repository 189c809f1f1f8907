namespace Vantor.Server;

/// <summary>Handles requests under "player/ad-reward/": gives the rewards of ads that are watched for their own sake, not as the price of something.</summary>
public sealed class AdEndpoints : FeatureEndpoints
{
    public AdEndpoints(Settings settings)
    {
        foreach (var place in settings.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig.Where(static place => place.useLegacyBackendAdControl))
            Get($"{EndpointPaths.GetPath(EndpointType.GetPlayerAdReward)}/{place.id}", (player, now) =>
            {
                player.PayWithAd(place.id, settings, now);
                player.Give(place.rewards, settings, now);
                return new AdRewardResponse { rewardsData = [.. place.rewards] };
            });
    }
}
