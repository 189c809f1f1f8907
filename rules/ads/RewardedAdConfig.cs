namespace Vantor.SettingsData;

/// <summary>The rules for one place that offers rewarded ads.</summary>
public class RewardedAdConfig
{
    /// <summary>The ad's location.</summary>
    public string id = "";
    public bool active;
    public int maxPerDay;
    public int maxPerCooldown;
    public int cooldownMins;

    /// <summary>What one watched ad gives.</summary>
    public List<RewardValueData> rewards = [];

    /// <summary>The client asks the server for the reward after the ad.</summary>
    public bool useLegacyBackendAdControl;

    /// <summary>The ad pays for a product of the store.</summary>
    public bool useStoreItemRewards;
}
