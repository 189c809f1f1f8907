namespace Vantor;

/// <summary>Lays the trash of a record on its spots of the roads, and knows which of it the player looks at.</summary>
public abstract class RoadTrashMaintenanceSystem : Component
{
    /// <summary>Every spot of the scene; number n is entry n − 1.</summary>
    public List<RoadMaintenanceCityObjController> maintenancePositions = [];

    /// <summary>The spots that show trash now.</summary>
    public List<RoadMaintenanceCityObjController> currentRoadMaintenances = [];

    /// <summary>Seconds in which the player looks at the clean spot.</summary>
    public float timeDelayFeedback = 1.4f;

    public RoadMaintenanceCityObjController? SelectedRoadMaintenance { get => field.OrNone(); private set; }

    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    protected static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    protected static RuntimeCityDoingFeedbackData Doing => Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

    protected static SettingsMaintenanceData Settings => Containers.Get<SettingsCityMaintenanceScriptable>().Data;

    /// <summary>The city that it looks after is the one that is shown.</summary>
    public abstract bool IsInView { get; }

    // --- trash

    public void CheckRoadTrashMaintenances(ActiveRoadMaintenance[]? active)
    {
        RemoveEndedMaintenance(active ?? []);
        foreach (var trash in active ?? [])
            if (currentRoadMaintenances.Find(spot => spot.IsCurrentObject(trash)) is { } known)
                known.UpdateRoadTrash(trash);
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

    /// <summary>What lies on no spot of this town is passed over.</summary>
    void CreateRoadMaintenance(ActiveRoadMaintenance trash)
    {
        if (!int.TryParse(trash.id, out var number) || number < 1 || number > Settings.roadTrash.spawnPoints || number > maintenancePositions.Count)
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
        City.SetSelectedInteractableObj(spot.cityObjController?.GetBaseCityObject());
    }

    public void ResetSelectedRoadMaintenance()
    {
        SelectedRoadMaintenance?.SetUnselectedRoadMaintenance();
        SelectedRoadMaintenance = null;
        City.ResetSelectedInteractableObj();
    }

    /// <summary>Goes round all spots.</summary>
    public void SetSelectedNextRoadMaintenance(bool getBefore)
    {
        var count = currentRoadMaintenances.Count;
        if (count == 0)
            ResetSelectedRoadMaintenance();
        else if (SelectedRoadMaintenance is not { } selected)
            currentRoadMaintenances[0].SetSelectedMaintenance();
        else
        {
            var at = currentRoadMaintenances.IndexOf(selected);
            (at < 0 ? currentRoadMaintenances[0] : currentRoadMaintenances[(at + (getBefore ? count - 1 : 1)) % count]).SetSelectedMaintenance();
        }
    }

    // --- cleaning

    /// <summary>Asks the server to clean a spot, and takes over what is left. False when it refused.</summary>
    protected abstract Task<bool> Clean(ActiveRoadMaintenance trash);

    /// <summary>Cleans the selected spot, and lets it go when the player has seen that.</summary>
    public void SetRepairRoadMaintenance(Action onEndRepair) => Repair(onEndRepair).Forget();

    async Task Repair(Action onEndRepair)
    {
        if (SelectedRoadMaintenance is not { roadMaintenance: { } trash } spot || City.CityBuildingStatus == CityBuildingStatus.WAITING_REQUEST)
            return;
        City.SetCityBuildingStatus(CityBuildingStatus.WAITING_REQUEST);
        try
        {
            if (await Clean(trash))
                await Wait.Seconds(timeDelayFeedback);
        }
        finally
        {
            if (World.IsRunning && !IsDestroyed)
            {
                if (SelectedRoadMaintenance == spot)
                {
                    ResetSelectedRoadMaintenance();
                    Doing.SetDoingFeedback(false);
                }
                onEndRepair();
            }
        }
    }
}
