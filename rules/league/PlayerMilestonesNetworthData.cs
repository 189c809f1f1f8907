namespace Vantor.RuntimeData;

/// <summary>The net-worth levels whose reward a player has collected.</summary>
public class PlayerMilestonesNetworthData
{
    public List<int> collectedLevels = [];
}
