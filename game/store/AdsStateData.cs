namespace Vantor.RuntimeData;

/// <summary>Which rewarded ads can be watched now, and under which rules.</summary>
public class AdsStateData
{
    public bool hasRewardedAdAvailable;
    public List<RewardedAdState> rewardedAdStates = [];

    RewardedAdState? Find(string adLocation) => rewardedAdStates.Find(state => state.adControlId == adLocation);

    /// <summary>Whether a place offers ads now: there is one to watch, and the place's own rules allow it.</summary>
    public bool IsRewardedAdActive(string adLocation) => hasRewardedAdAvailable && Find(adLocation)?.config?.active is not false;

    public bool IsUsingLegacyBackendControl(string adLocation) => Find(adLocation)?.config?.useLegacyBackendAdControl ?? false;
}

public class RuntimeAdsStateScriptable : RuntimeScriptable<AdsStateData>;
