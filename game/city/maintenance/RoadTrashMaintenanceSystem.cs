namespace Vantor;

/// <summary>Shows trash on the roads of the city, and stores which of the places with trash is selected.</summary>
public abstract class RoadTrashMaintenanceSystem : Component
{
    /// <summary>All places on the scene's roads where trash can lie. The trash with id n lies at index n - 1.</summary>
    public List<RoadMaintenanceCityObjController> maintenancePositions = [];

    /// <summary>Places that currently show trash.</summary>
    public List<RoadMaintenanceCityObjController> currentRoadMaintenances = [];

    /// <summary>Seconds for which the camera still shows a place after its trash has been removed.</summary>
    public float timeDelayFeedback = 1.4f;

    public RoadMaintenanceCityObjController? SelectedRoadMaintenance { get => field.NullIfDestroyed(); private set; }

    protected static SettingsMaintenanceData MaintenanceSettings => GameData.Get<SettingsCityMaintenanceScriptable>().Data;

    /// <summary>True if this system is responsible for the city that is shown.</summary>
    public abstract bool IsForCurrentCity { get; }

    // --- trash

    public void CheckRoadTrashMaintenances(ActiveRoadMaintenance[]? active)
    {
        RemoveEndedMaintenance(active ?? []);
        foreach (var trash in active ?? [])
            if (currentRoadMaintenances.Find(spot => spot.IsCurrentObject(trash)) is { } shownSpot)
                shownSpot.UpdateRoadTrash(trash);
            else
                CreateRoadMaintenance(trash);
    }

    void RemoveEndedMaintenance(ActiveRoadMaintenance[] active) => currentRoadMaintenances.RemoveAll(spot =>
    {
        if (Array.Exists(active, spot.IsCurrentObject))
            return false;
        spot.ResetCurrentObj();
        return true;
    });

    /// <summary>Adds trash to its place. Trash whose id matches no place in this city is ignored.</summary>
    void CreateRoadMaintenance(ActiveRoadMaintenance trash)
    {
        if (!int.TryParse(trash.id, out var number) || number < 1 || number > MaintenanceSettings.roadTrash.spawnPoints || number > maintenancePositions.Count)
            return;

        var spot = maintenancePositions[number - 1];
        spot.SetRoadTrash(trash, this);
        currentRoadMaintenances.Add(spot);
    }

    // --- selection

    public void SetSelectedRoadMaintenance(RoadMaintenanceCityObjController spot)
    {
        if (SelectedRoadMaintenance != spot)
            SelectedRoadMaintenance?.SetUnselectedRoadMaintenance();
        SelectedRoadMaintenance = spot;
        spot.maintenanceCityObjView?.SetSelectedMaintenance();
        GameData.City.SetSelectedInteractableObj(spot.cityObjController?.GetBaseCityObject());
    }

    public void ResetSelectedRoadMaintenance()
    {
        SelectedRoadMaintenance?.SetUnselectedRoadMaintenance();
        SelectedRoadMaintenance = null;
        GameData.City.ResetSelectedInteractableObj();
    }

    /// <summary>Selects the next or the previous place with trash. After the last place, the first one follows.</summary>
    public void SetSelectedNextRoadMaintenance(bool getBefore)
    {
        var count = currentRoadMaintenances.Count;
        if (count == 0)
            ResetSelectedRoadMaintenance();
        else if (SelectedRoadMaintenance is not { } selected)
            currentRoadMaintenances[0].SetSelectedMaintenance();
        else
        {
            var index = currentRoadMaintenances.IndexOf(selected);
            (index < 0 ? currentRoadMaintenances[0] : currentRoadMaintenances[(index + (getBefore ? count - 1 : 1)) % count]).SetSelectedMaintenance();
        }
    }

    // --- cleaning

    /// <summary>Asks the server to clean a place and updates the remaining trash. Returns false if the request failed.</summary>
    protected abstract Task<bool> CleanTrash(ActiveRoadMaintenance trash);

    /// <summary>Cleans the selected place and deselects it after a short delay, so that the player can see the result.</summary>
    public void SetRepairRoadMaintenance(Action onEndRepair) => CleanSelectedTrash(onEndRepair).Forget();

    async Task CleanSelectedTrash(Action onEndRepair)
    {
        if (SelectedRoadMaintenance is not { roadMaintenance: { } trash } spot || GameData.City.CityBuildingStatus == CityBuildingStatus.WAITING_REQUEST)
            return;

        GameData.City.SetCityBuildingStatus(CityBuildingStatus.WAITING_REQUEST);
        try
        {
            if (await CleanTrash(trash))
                await Wait.Seconds(timeDelayFeedback);
        }
        finally
        {
            if (World.IsRunning && !IsDestroyed)
            {
                if (SelectedRoadMaintenance == spot)
                {
                    ResetSelectedRoadMaintenance();
                    GameData.CityAnimation.AllowTaps();
                }

                onEndRepair();
            }
        }
    }
}
