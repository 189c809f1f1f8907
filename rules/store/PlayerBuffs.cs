namespace Vantor.RuntimeData;

/// <summary>A player's managers.</summary>
[PlayerRecord("PlayerBuffs")]
public class PlayerBuffs
{
    public BaseManagerSaveData pawnshopManager = new();

    /// <summary>One for each assembly building.</summary>
    public BaseManagerSaveData[] assembleManager = [];
}
