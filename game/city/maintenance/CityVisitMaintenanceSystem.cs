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
        ShowTrash(GameData.Player.cityVisit.maintenancePoints);
    }

    protected override async Task<bool> CleanTrash(ActiveRoadMaintenance trash)
    {
        var result = await GameData.Player.playerCityMaintenance.RequestPostRepairVisitRoadMaintenance(trash.id);
        if (!result.TryGetResponse(out var response))
            return false;

        // the trash that is left in the visited city
        GameData.Player.cityVisit.maintenancePoints = response.maintenancePoints;
        ShowTrash(response.maintenancePoints);
        return true;
    }
}
