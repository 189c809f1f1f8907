namespace Vantor;

/// <summary>Knows the trash on the roads, and which of it the player looks at.</summary>
public abstract class RoadTrashMaintenanceSystem : Component
{
    /// <summary>The spots that show trash now.</summary>
    public List<RoadMaintenanceCityObjController> currentRoadMaintenances = [];

    public RoadMaintenanceCityObjController? SelectedRoadMaintenance { get => field.OrNone(); private set; }

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    public void SetSelectedRoadMaintenance(RoadMaintenanceCityObjController spot)
    {
        SelectedRoadMaintenance = spot;
        City.SetSelectedInteractableObj(spot);
    }

    public void ResetSelectedRoadMaintenance()
    {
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
            (at < 0 ? selected : currentRoadMaintenances[(at + (getBefore ? count - 1 : 1)) % count]).SetSelectedMaintenance();
        }
    }

    /// <summary>Cleans the selected spot, and lets it go.</summary>
    public abstract void SetRepairRoadMaintenance(Action onEndRepair);
}
