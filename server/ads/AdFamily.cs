namespace Vantor.Server;

/// <summary>"player/ad-…": which ads the player may watch, and what some of them bring by themselves.</summary>
public sealed class AdFamily : Family
{
    public AdFamily(Settings settings)
    {
        Get(EndpointType.GetPlayerAdControl, static (player, _) => new AdControlResponse { playerAdControlList = player.Get<WatchedAds>().places });
        foreach (var place in settings.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig.Where(static place => place.useLegacyBackendAdControl))
            Get($"{EndpointPaths.Of(EndpointType.GetPlayerAdReward)}/{place.id}", (player, now) =>
            {
                player.PayWithAd(place.id, settings, now);
                player.Give(place.rewards, settings, now);
                return new AdRewardResponse { rewardsData = [.. place.rewards] };
            });
    }
}
