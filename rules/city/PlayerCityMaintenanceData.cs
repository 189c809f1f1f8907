namespace Vantor.RuntimeData;

/// <summary>What in a city needs mending, and when the next damage is due.</summary>
[PlayerRecord("PlayerCityMaintenanceData")]
public class PlayerCityMaintenanceData
{
    public MaintenanceData rentHouse = new();
    public MaintenanceData statueSquare = new();
    public MaintenanceRoadData roadTrash = new();

    public void UpdateMaintenances(PlayerCityMaintenanceData maintenanceData) =>
        (rentHouse, statueSquare, roadTrash) = (maintenanceData.rentHouse, maintenanceData.statueSquare, maintenanceData.roadTrash);

    /// <summary>The damage of a building; road trash is not looked at.</summary>
    public ActiveMaintenance? GetBuildingActiveMaintenance(string playerBuildingId) =>
        (rentHouse.activeMaintenance ?? []).Concat(statueSquare.activeMaintenance ?? []).FirstOrDefault(one => one.id == playerBuildingId);
}

/// <summary>Damage to buildings of one kind.</summary>
public class MaintenanceData
{
    public DateTime? nextOccurrence;
    public ActiveMaintenance[]? activeMaintenance;
}

/// <summary>Trash on the roads.</summary>
public class MaintenanceRoadData
{
    public DateTime? nextOccurrence;
    public ActiveRoadMaintenance[]? activeMaintenance;
}

public class ActiveMaintenance
{
    /// <summary>The building, or the point of the road.</summary>
    public string id = "";

    /// <summary>Names the repair's price in the maintenance settings.</summary>
    public string costReward = "";
}

public class ActiveRoadMaintenance : ActiveMaintenance
{
    public RoadTrashMaintenanceType trashType = RoadTrashMaintenanceType.NONE;
}
