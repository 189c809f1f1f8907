namespace Vantor.RuntimeData;

/// <summary>The levels that a player has reached without collecting the rewards yet.</summary>
[PlayerRecord("OwedLevels")]
public class UncollectedLevelRewardsRecord
{
    public List<int> levels = [];
}
