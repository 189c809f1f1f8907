namespace Vantor.RuntimeData;

/// <summary>Which rewarded ads can be watched now, and under which rules.</summary>
public class AdsStateData
{
    public bool hasRewardedAdAvailable;
    public List<RewardedAdState> rewardedAdStates = [];

    public RewardedAdState? GetRewardedAdState(string adLocation) => rewardedAdStates.Find(state => state.adControlId == adLocation);

    public void UpdateAdState(RewardedAdState state)
    {
        state.config ??= GetRewardedAdState(state.adControlId)?.config;
        rewardedAdStates.RemoveAll(known => known.adControlId == state.adControlId);
        rewardedAdStates.Add(state);
    }

    /// <summary>The ad pays for a product of the store.</summary>
    public bool IsUsingStoreItemRewards(string adLocation) => GetRewardedAdState(adLocation)?.config?.useStoreItemRewards ?? false;

    /// <summary>Whether a place offers ads now: there is one to watch, and the place's own rules allow it.</summary>
    public bool IsRewardedAdActive(string adLocation) => hasRewardedAdAvailable && GetRewardedAdState(adLocation)?.config?.active is not false;

    public bool IsUsingLegacyBackendControl(string adLocation) => GetRewardedAdState(adLocation)?.config?.useLegacyBackendAdControl ?? false;
}

public class RuntimeAdsStateScriptable : RuntimeScriptable<AdsStateData>;
