namespace Vantor.SettingsData;

/// <summary>A scavenge hunt, which belongs to a pin of the map. The player gets the rewards after discovering all items of an item pool.</summary>
public class ScavengeHuntData
{
    /// <summary>The id of the item pool that contains the items of this scavenge hunt.</summary>
    public string id = "";
    public List<RewardValueData> rewards = [];
}
