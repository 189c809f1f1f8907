namespace Vantor.SettingsData;

/// <summary>The limits and rewards of one place that offers rewarded ads.</summary>
public class RewardedAdConfig
{
    /// <summary>The id of the place that offers the ads: one of the ids in <see cref="AdLocationIds" /> or, if an ad is the price of a product in the
    /// store, the id of that product.</summary>
    public string id = "";
    public bool active;
    public int maxPerDay;
    public int maxPerCooldown;
    public int cooldownMins;

    /// <summary>The rewards for one watched ad.</summary>
    public List<RewardValueData> rewards = [];

    /// <summary>True if the client must request the reward from the server after the ad.</summary>
    public bool useLegacyBackendAdControl;

    /// <summary>True if watching the ad is the price of a product in the store.</summary>
    public bool useStoreItemRewards;
}
