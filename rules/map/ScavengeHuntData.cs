namespace Vantor.SettingsData;

/// <summary>The items that a player must discover at a pin, and the reward for it.</summary>
public class ScavengeHuntData
{
    /// <summary>The id of the pool with these items.</summary>
    public string id = "";
    public List<RewardValueData> rewards = [];
}
