namespace Vantor;

/// <summary>Shows the trash on the roads of a visited city and lets the player clean it up.</summary>
public sealed class CityVisitMaintenanceSystem : RoadTrashMaintenanceSystem
{
    public override bool IsForCurrentCity => GameData.Player.isVisitingCity;

    protected override void OnStarted()
    {
        if (!IsForCurrentCity)
            return;

        maintenancePositions = World.Scenes.FindAll<RoadMaintenanceCityObjController>();
        CheckRoadTrashMaintenances(GameData.Player.cityVisit.maintenancePoints);
    }

    protected override async Task<bool> CleanTrash(ActiveRoadMaintenance trash)
    {
        var result = await GameData.Player.playerCityMaintenance.RequestPostRepairVisitRoadMaintenance(trash.id);
        if (!result.TryGetResponse(out var response))
            return false;

        GameData.Player.cityVisit.maintenancePoints = response.maintenancePoints;
        CheckRoadTrashMaintenances(response.maintenancePoints);
        return true;
    }
}
