namespace Vantor.Events;

/// <summary>Shows an ad, or hides it.</summary>
/// <param name="adLocation">The place that offers it.</param>
/// <param name="useBackendAdControl">The server grants the reward.</param>
/// <param name="useStoreItemRewards">The ad pays for a product of the store.</param>
/// <param name="isFree">Nothing is shown, and all goes on as if it had been watched.</param>
public record TriggerShowAd(
    AdType adType, string adLocation, bool doShow = true, bool useBackendAdControl = false, bool useStoreItemRewards = false, bool isFree = false) : GameEvent;

public record OnShowAdStart(string adLocation, AdType adType) : GameEvent;

/// <param name="rewardsResponse">The server's answer for the reward.</param>
public record OnShowAdEnd(
    string adLocation, AdType adType, bool isWatchedUntilEnd, AdRewardResponse? rewardsResponse = null) : GameEvent;
