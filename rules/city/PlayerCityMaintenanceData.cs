namespace Vantor.RuntimeData;

/// <summary>Everything in a city that needs repair, and when the next damage will occur.</summary>
[PlayerRecord("PlayerCityMaintenanceData")]
public class PlayerCityMaintenanceData
{
    public MaintenanceData rentHouse = new();
    public MaintenanceData statueSquare = new();
    public MaintenanceRoadData roadTrash = new();

    public void UpdateMaintenances(PlayerCityMaintenanceData maintenanceData)
    {
        rentHouse = maintenanceData.rentHouse;
        statueSquare = maintenanceData.statueSquare;
        roadTrash = maintenanceData.roadTrash;
    }

    /// <summary>Returns the damage that a building has, or null if it has none.</summary>
    public ActiveMaintenance? GetBuildingActiveMaintenance(string playerBuildingId)
    {
        return Array.Find(rentHouse.activeMaintenance ?? [], IsAtBuilding) ?? Array.Find(statueSquare.activeMaintenance ?? [], IsAtBuilding);

        bool IsAtBuilding(ActiveMaintenance damage) => damage.id == playerBuildingId;
    }
}

/// <summary>The damaged buildings of one kind, and when the next one will be damaged.</summary>
public class MaintenanceData
{
    public DateTime? nextOccurrence;
    public ActiveMaintenance[]? activeMaintenance;
}

/// <summary>The trash that lies on the roads, and when more will appear.</summary>
public class MaintenanceRoadData
{
    public DateTime? nextOccurrence;
    public ActiveRoadMaintenance[]? activeMaintenance;
}

public class ActiveMaintenance
{
    /// <summary>The id of the damaged building, or of the place on the road where the trash lies.</summary>
    public string id = "";

    /// <summary>The id of the repair's price and reward in the maintenance settings.</summary>
    public string costReward = "";
}

public class ActiveRoadMaintenance : ActiveMaintenance
{
    public RoadTrashMaintenanceType trashType = RoadTrashMaintenanceType.NONE;
}
