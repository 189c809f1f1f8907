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

    /// <summary>Shows the given trash on the roads, and removes all other trash. null stands for no trash.</summary>
    protected void ShowTrash(ActiveRoadMaintenance[]? trash) => CheckRoadTrashMaintenances(trash);

    /// <summary>Shows the given trash on the roads, and removes all other trash. null stands for no trash.</summary>
    public void CheckRoadTrashMaintenances(ActiveRoadMaintenance[]? active)
    {
        active ??= [];
        RemoveEndedMaintenance(active);
        foreach (var trash in active)
        {
            var shownSpot = currentRoadMaintenances.Find(spot => spot.IsCurrentObject(trash));
            if (shownSpot is null)
                CreateRoadMaintenance(trash);
            else
                shownSpot.UpdateRoadTrash(trash);
        }
    }

    /// <summary>Removes all trash from the roads that isn't in the given list.</summary>
    void RemoveEndedMaintenance(ActiveRoadMaintenance[] active) => currentRoadMaintenances.RemoveAll(spot =>
    {
        if (Array.Exists(active, spot.IsCurrentObject))
            return false;

        spot.ResetCurrentObj();
        return true;
    });

    /// <summary>Adds trash to its place. The trash's id is the number of this place, from 1 on. If there is no such place, does nothing.</summary>
    void CreateRoadMaintenance(ActiveRoadMaintenance trash)
    {
        var spotCount = Math.Min(MaintenanceSettings.roadTrash.spawnPoints, maintenancePositions.Count);
        var isNumber = int.TryParse(trash.id, out var spotNumber);
        if (!isNumber || spotNumber < 1 || spotNumber > spotCount)
            return;

        var spot = maintenancePositions[spotNumber - 1];
        spot.SetRoadTrash(trash, this);
        currentRoadMaintenances.Add(spot);
    }

    // --- selection

    /// <summary>Selects a place with trash, and deselects the previous one.</summary>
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
    /// <param name="getBefore">True for the previous place.</param>
    public void SetSelectedNextRoadMaintenance(bool getBefore)
    {
        if (currentRoadMaintenances.Count == 0)
            ResetSelectedRoadMaintenance();
        else
            currentRoadMaintenances[FindNextIndex(getBefore)].SetSelectedMaintenance();
    }

    /// <summary>Returns the index of the place that follows the selected one, or comes before it.</summary>
    int FindNextIndex(bool getBefore)
    {
        var selectedIndex = SelectedRoadMaintenance is null ? -1 : currentRoadMaintenances.IndexOf(SelectedRoadMaintenance);
        // begins with the first place if none is selected, or if the selected one has been cleaned
        if (selectedIndex < 0)
            return 0;

        // the last place follows when the player goes back from the first one
        var count = currentRoadMaintenances.Count;
        var step = getBefore ? -1 : 1;
        return (selectedIndex + step + count) % count;
    }

    // --- cleaning

    /// <summary>Asks the server to clean a place and updates the remaining trash. Returns false if the request failed.</summary>
    protected abstract Task<bool> CleanTrash(ActiveRoadMaintenance trash);

    /// <summary>Cleans the selected place and deselects it after a short delay, so that the player can see the result.</summary>
    public void SetRepairRoadMaintenance(Action onEndRepair) => CleanSelectedTrash(onEndRepair).Forget();

    /// <summary>Asks the server to clean the selected place. Does nothing while the city waits for another response.</summary>
    async Task CleanSelectedTrash(Action onEndRepair)
    {
        var spot = SelectedRoadMaintenance;
        var trash = spot?.roadMaintenance;
        if (trash is null || GameData.City.CityBuildingStatus == CityBuildingStatus.WAITING_REQUEST)
            return;

        GameData.City.SetCityBuildingStatus(CityBuildingStatus.WAITING_REQUEST);
        try
        {
            var isCleaned = await CleanTrash(trash);
            // lets the player see the clean place for a moment
            if (isCleaned)
                await Wait.Seconds(timeDelayFeedback);
        }
        finally
        {
            if (World.IsRunning && !IsDestroyed)
                EndCleaning(spot!, onEndRepair);
        }
    }

    /// <summary>Deselects a place after the server has responded, and lets the player use the city again.</summary>
    void EndCleaning(RoadMaintenanceCityObjController spot, Action onEndRepair)
    {
        // the player may have selected another place meanwhile, which then stays selected
        var isStillSelected = SelectedRoadMaintenance == spot;
        if (isStillSelected)
        {
            ResetSelectedRoadMaintenance();
            GameData.CityAnimation.AllowTaps();
        }

        onEndRepair();
    }
}
