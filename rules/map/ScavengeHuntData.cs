namespace Vantor.SettingsData;

/// <summary>A scavenge hunt. The player gets the rewards for discovering certain items at the auctions of one place on the map.</summary>
public class ScavengeHuntData
{
    /// <summary>The id of the item pool that contains the items of this scavenge hunt.</summary>
    public string id = "";
    public List<RewardValueData> rewards = [];
}
