namespace Vantor.RuntimeData;

/// <summary>Another player's city, as a visitor sees it.</summary>
public class VisitCityData
{
    public string username = "";
    public int avatarIndex;
    public string playerId = "";
    public long networth;

    /// <summary>The trash on the roads.</summary>
    public ActiveRoadMaintenance[] maintenancePoints = [];
    public PlayerCityData playerCity = new();
    public PlayerSkinsData playerSkins = new();
    public List<CollectionSaveData> collections = [];
}
