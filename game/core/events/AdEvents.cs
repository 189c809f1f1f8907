namespace Vantor.Events;

/// <summary>Shows an ad, or hides it.</summary>
/// <param name="adLocation">The place that offers it.</param>
/// <param name="useBackendAdControl">The server grants the reward.</param>
/// <param name="useStoreItemRewards">The ad pays for a product of the store.</param>
public record TriggerShowAd(
    AdType adType, string adLocation, bool doShow = true, bool useBackendAdControl = false, bool useStoreItemRewards = false) : GameEvent;

public record OnShowAdStart(string adLocation, AdType adType) : GameEvent;

/// <param name="rewardsResponse">The server's answer for the reward.</param>
public record OnShowAdEnd(
    string adLocation, AdType adType, bool isWatchedUntilEnd, AdRewardResponse? rewardsResponse = null) : GameEvent;
