namespace Vantor.Events;

/// <summary>Shows an ad, or hides it if <paramref name="doShow"/> is false.</summary>
/// <param name="adLocation">The place in the game that offers the ad.</param>
/// <param name="useBackendAdControl">True if the server grants the reward.</param>
/// <param name="useStoreItemRewards">True if the ad is the price of a product in the store.</param>
/// <param name="isFree">True if no ad is shown and the game continues as if the player had watched one.</param>
public record TriggerShowAd(
    AdType adType, string adLocation, bool doShow = true, bool useBackendAdControl = false, bool useStoreItemRewards = false, bool isFree = false) : GameEvent;

public record OnShowAdStart(string adLocation, AdType adType) : GameEvent;

/// <param name="rewardsResponse">The server's response with the reward for the ad.</param>
public record OnShowAdEnd(
    string adLocation, AdType adType, bool isWatchedUntilEnd, AdRewardResponse? rewardsResponse = null) : GameEvent;
