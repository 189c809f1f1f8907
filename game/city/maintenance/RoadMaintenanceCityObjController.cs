namespace Vantor;

/// <summary>A spot of the roads on which trash can lie.</summary>
public class RoadMaintenanceCityObjController : BaseCityObjectComponent
{
    /// <summary>Looks at the spot from near by.</summary>
    public VirtualCamera? roadMaintenanceCamera;

    /// <summary>What lies there; none on a clean spot.</summary>
    public ActiveRoadMaintenance? roadMaintenance;

    public RoadTrashMaintenanceSystem roadSystem = null!;

    public override CityInteractableObjectType GetCityInteractableObjectType() => roadMaintenance is null ? CityInteractableObjectType.NONE : CityInteractableObjectType.MAINTENANCE_ROAD;

    /// <summary>A guided player has other things to do.</summary>
    public override void OnTapInteractableObj()
    {
        if (HelperCore.HasTutorial())
            return;
        SetSelectedMaintenance();
        CityPages.Open(CityPages.RoadTrash);
    }

    public void SetSelectedMaintenance() => roadSystem.SetSelectedRoadMaintenance(this);
}
