namespace Vantor.SettingsData;

/// <summary>A scavenge hunt: the items that a player must discover at the auctions of a pin, and the reward for it.</summary>
public class ScavengeHuntData
{
    /// <summary>The id of the item pool that contains the items of this scavenge hunt.</summary>
    public string id = "";
    public List<RewardValueData> rewards = [];
}
