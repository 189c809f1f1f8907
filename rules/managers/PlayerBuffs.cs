namespace Vantor.RuntimeData;

/// <summary>The managers that a player has hired, now or earlier.</summary>
[PlayerRecord("PlayerBuffs")]
public class PlayerBuffs
{
    public BaseManagerSaveData pawnshopManager = new();

    /// <summary>The managers of the vehicle halls, one for each.</summary>
    public BaseManagerSaveData[] assembleManager = [];

    public void UpdateValues(PlayerBuffs newData)
    {
        pawnshopManager = newData.pawnshopManager;
        assembleManager = newData.assembleManager;
    }

    /// <summary>Returns the manager of a vehicle hall.
    /// If there is no data about one yet, returns a new record for a manager who isn't hired.</summary>
    public BaseManagerSaveData GetAssembleSave(string buildingId) =>
        Array.Find(assembleManager, manager => manager.id == buildingId) ?? new() { id = buildingId, expirationDate = DateTime.MinValue };

    public BaseManagerSaveData? GetManagerData(string managerId) =>
        pawnshopManager.id == managerId ? pawnshopManager : Array.Find(assembleManager, manager => manager.id == managerId);
}
