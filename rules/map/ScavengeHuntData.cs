namespace Vantor.SettingsData;

/// <summary>What there is to discover at a pin, and what for.</summary>
public class ScavengeHuntData
{
    /// <summary>The pool whose items the player has to discover.</summary>
    public string id = "";
    public List<RewardValueData> rewards = [];
}
