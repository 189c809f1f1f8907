namespace Vantor.RuntimeData;

/// <summary>The net-worth levels whose reward a player has already collected.</summary>
[PlayerRecord("PlayerMilestonesNetworthData")]
public class PlayerMilestonesNetworthData
{
    public List<int> collectedLevels = [];

    public bool HasCollected(int levelNetworth) => collectedLevels.Contains(levelNetworth);
}
