namespace Vantor.RuntimeData;

/// <summary>A player's managers.</summary>
[PlayerRecord("PlayerBuffs")]
public class PlayerBuffs
{
    public BaseManagerSaveData pawnshopManager = new();

    /// <summary>One for each assembly building.</summary>
    public BaseManagerSaveData[] assembleManager = [];

    public void UpdateValues(PlayerBuffs newer) => (pawnshopManager, assembleManager) = (newer.pawnshopManager, newer.assembleManager);

    /// <summary>The manager of an assembly building; one that was never hired when there is none.</summary>
    public BaseManagerSaveData GetAssembleSave(string buildingId) =>
        Array.Find(assembleManager, one => one.id == buildingId) ?? new() { id = buildingId, expirationDate = DateTime.MinValue };

    public BaseManagerSaveData? GetManagerData(string managerId) => pawnshopManager.id == managerId ? pawnshopManager : Array.Find(assembleManager, one => one.id == managerId);
}
