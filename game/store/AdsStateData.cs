namespace Vantor.RuntimeData;

/// <summary>Which rewarded ads can be watched now, and under which rules.</summary>
public class AdsStateData
{
    public bool hasRewardedAdAvailable;
    public List<RewardedAdState> rewardedAdStates = [];

    RewardedAdState? Find(string adLocation) => rewardedAdStates.Find(state => state.adControlId == adLocation);

    /// <summary>A place without rules of its own is active.</summary>
    public bool IsRewardedAdActive(string adLocation) => Find(adLocation)?.config?.active ?? true;

    public bool IsUsingLegacyBackendControl(string adLocation) => Find(adLocation)?.config?.useLegacyBackendAdControl ?? false;
}

public class RuntimeAdsStateScriptable : RuntimeScriptable<AdsStateData>;
