namespace Vantor.RuntimeData;

/// <summary>The state of the ads: what the player can watch now, and the limits of each place that offers rewarded ads.</summary>
public class AdsStateData
{
    /// <summary>True if an ad is ready and the player has not switched ads off.</summary>
    public bool hasRewardedAdAvailable;

    public bool isShowingBanner, isShowingRewarded;

    /// <summary>Seconds until the game may show the next interstitial ad, which appears between two pages.</summary>
    public float currentInterstitialTimer = 30;

    /// <summary>The state of each place in the game that offers rewarded ads. The order is the same as in the settings.</summary>
    public List<RewardedAdState> rewardedAdStates = [];

    public RewardedAdState? GetRewardedAdState(string adLocation)
    {
        foreach (var state in rewardedAdStates)
            if (state.adControlId == adLocation)
                return state;
        return null;
    }

    /// <summary>Returns whether a place offers rewarded ads. False for all places while no ad is available.</summary>
    public bool IsRewardedAdActive(string adLocation) => hasRewardedAdAvailable && GetRewardedAdState(adLocation)?.IsActive is not false;

    /// <summary>Returns whether the player can watch a rewarded ad at this place now.</summary>
    public bool CanWatchAd(string adLocation) => GetAvailability(adLocation).isAvailable;

    public AdAvailableMotive GetAvailability(string adLocation) => IsRewardedAdAvailable(adLocation);

    /// <summary>Returns whether the player can watch a rewarded ad at this place now, and the reason. A place without limits has no state.</summary>
    public AdAvailableMotive IsRewardedAdAvailable(string adLocation)
    {
        var state = GetRewardedAdState(adLocation);
        var doesPlaceAllowAd = state is null || state.IsAvailable(GameTimeController.GetServerCurrentTime());
        if (hasRewardedAdAvailable && doesPlaceAllowAd)
            return new(isAvailable: true, AvailableMotive.AVAILABLE, state);

        return new(isAvailable: false, GetUnavailableMotive(state), state);
    }

    /// <summary>Returns why the player can't watch an ad at a place.</summary>
    /// <param name="state">The state of the place, or null if the place has no limits.</param>
    AvailableMotive GetUnavailableMotive(RewardedAdState? state)
    {
        // without limits, the only possible reason is that no ad is ready
        if (state is null)
            return AvailableMotive.MEDIATION_NONE;
        if (!state.IsActive)
            return AvailableMotive.DISABLED;

        // the reset comes at the end of the day
        var isNextAdToday = state.nextAvailableOn < state.resetDateTime;
        if (isNextAdToday)
            return AvailableMotive.COOLDOWN_SHORT;

        // the place allows another ad, but none is ready
        var isDailyLimitReached = state.dailyAmountUsed >= state.config?.maxPerDay;
        if (!isDailyLimitReached && !hasRewardedAdAvailable)
            return AvailableMotive.MEDIATION_NONE;

        // the place offers its next ad after the daily reset
        return AvailableMotive.COOLDOWN_NEXT_DAY;
    }

    /// <summary>Returns whether the server gives the reward for an ad at this place.</summary>
    public bool IsUsingLegacyBackendControl(string adLocation) => GetRewardedAdState(adLocation)?.config?.useLegacyBackendAdControl ?? false;

    /// <summary>Returns whether the player gets a product of the store for watching the ad at this place.</summary>
    public bool IsUsingStoreItemRewards(string adLocation) => GetRewardedAdState(adLocation)?.config?.useStoreItemRewards ?? false;

    /// <summary>Applies the server's record of watched ads. Places that are missing in the record start without watched ads.</summary>
    public void Update(WatchedAdsRecord watched, List<RewardedAdConfig> placeConfigs)
    {
        var newStates = new List<RewardedAdState>(placeConfigs.Count);
        foreach (var placeConfig in placeConfigs)
        {
            var state = watched.places.Find(state => state.adControlId == placeConfig.id) ?? new() { adControlId = placeConfig.id };
            state.config = placeConfig;
            newStates.Add(state);
        }

        rewardedAdStates = newStates;
    }

    public void UpdateAdState(RewardedAdState newState) => GetRewardedAdState(newState.adControlId)?.UpdateValues(newState);

    /// <summary>Sets how long the game must wait until the next interstitial ad.</summary>
    public void ResetTimer(float cooldownInMinutes) => currentInterstitialTimer = cooldownInMinutes * 60;

    /// <summary>The reason why an ad can or can't be watched.</summary>
    public enum AvailableMotive
    {
        AVAILABLE = 0,
        DISABLED = 1,

        /// <summary>The ad service has no ad ready.</summary>
        MEDIATION_NONE = 2,

        /// <summary>The place offers its next ad later on the same day.</summary>
        COOLDOWN_SHORT = 3,

        /// <summary>The place offers no more ads until the daily reset.</summary>
        COOLDOWN_NEXT_DAY = 4,
    }

    /// <param name="motive">The reason why the ad can or can't be watched.</param>
    /// <param name="adState">The state of the place, or null if the place has no limits.</param>
    public readonly record struct AdAvailableMotive(bool isAvailable, AvailableMotive motive, RewardedAdState? adState);
}

public class RuntimeAdsStateScriptable : RuntimeScriptable<AdsStateData>;

public sealed class WatchedAdsUpdater : PlayerDataUpdater<WatchedAdsRecord>
{
    protected override void Update(WatchedAdsRecord record) =>
        GameData.AdsState.Update(record, GameData.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig);
}

sealed class AdStateUpdateProvider : IGameStateUpdateProvider
{
    public Dictionary<GameUpdateType, IGameUpdateData> StateUpdatersByType => new()
    {
        [GameUpdateType.AdControl] = new GameStateUpdater<RewardedAdState>(static answer => answer.playerAdControl,
            static (_, state) => GameData.AdsState.UpdateAdState(state)),
    };
}
