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

    public AdAvailableMotive IsRewardedAdAvailable(string adLocation)
    {
        var state = GetRewardedAdState(adLocation);
        if (hasRewardedAdAvailable && state?.IsAvailable(GameTimeController.GetServerCurrentTime()) is not false)
            return new(true, AvailableMotive.AVAILABLE, state);

        return new(false, state switch
        {
            null => AvailableMotive.MEDIATION_NONE,
            { IsActive: false } => AvailableMotive.DISABLED,
            _ when state.nextAvailableOn < state.resetDateTime => AvailableMotive.COOLDOWN_SHORT,
            // the place offers no more ads until the daily reset. If an ad is ready, this must be the reason, because the cases above cover all others
            _ when hasRewardedAdAvailable || state.dailyAmountUsed >= state.config?.maxPerDay => AvailableMotive.COOLDOWN_NEXT_DAY,
            _ => AvailableMotive.MEDIATION_NONE,
        }, state);
    }

    /// <summary>Returns whether the server gives the reward for an ad at this place.</summary>
    public bool IsUsingLegacyBackendControl(string adLocation) => GetRewardedAdState(adLocation)?.config?.useLegacyBackendAdControl ?? false;

    /// <summary>Returns whether the player gets a product of the store for watching the ad at this place.</summary>
    public bool IsUsingStoreItemRewards(string adLocation) => GetRewardedAdState(adLocation)?.config?.useStoreItemRewards ?? false;

    /// <summary>Applies the server's record of watched ads. Places that are missing in the record start without watched ads.</summary>
    public void Update(WatchedAdsRecord watched, List<RewardedAdConfig> placeConfigs) => rewardedAdStates = placeConfigs.ConvertAll(placeConfig =>
    {
        var state = watched.places.Find(state => state.adControlId == placeConfig.id) ?? new() { adControlId = placeConfig.id };
        state.config = placeConfig;
        return state;
    });

    public void UpdateAdState(RewardedAdState newState) => GetRewardedAdState(newState.adControlId)?.UpdateValues(newState);

    public void ResetTimer(float cooldownInMinutes) => currentInterstitialTimer = cooldownInMinutes * 60;

    /// <summary>The reason why an ad can or can't be watched.</summary>
    public enum AvailableMotive
    {
        AVAILABLE = 0,
        DISABLED = 1,
        MEDIATION_NONE = 2,
        COOLDOWN_SHORT = 3,
        COOLDOWN_NEXT_DAY = 4,
    }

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
