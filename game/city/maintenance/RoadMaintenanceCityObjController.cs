namespace Vantor;

/// <summary>Place on a road where trash can lie.</summary>
public class RoadMaintenanceCityObjController : Component
{
    const string MAINTENANCE_FORMAT_ID = "{0}_maintenance_city_obj";

    public BaseCityObjController? cityObjController;

    /// <summary>Camera that shows a piece of trash on the road from close by.</summary>
    public VirtualCamera? roadMaintenanceCamera;

    RoadTrashMaintenanceSystem? roadSystem;

    /// <summary>The trash at this place; null if it is clean.</summary>
    public ActiveRoadMaintenance? roadMaintenance;

    public MaintenanceCityObjView? maintenanceCityObjView => cityObjController?.interactableCityObjView as MaintenanceCityObjView;

    protected override void OnCreated() => cityObjController?.OnLoadedObjEvent += () => maintenanceCityObjView?.SetMaintenanceView(this);

    public static string GetAssetAddress(RoadTrashMaintenanceType type) => string.Format(MAINTENANCE_FORMAT_ID, type.ToString().ToLowerInvariant());

    public void SetRoadTrash(ActiveRoadMaintenance roadMaintenance, RoadTrashMaintenanceSystem roadSystem)
    {
        this.roadMaintenance = roadMaintenance;
        this.roadSystem = roadSystem;
        cityObjController?.SetInstantiableObjectId(GetAssetAddress(roadMaintenance.trashType));
        cityObjController?.StartLoadObj();
    }

    public void UpdateRoadTrash(ActiveRoadMaintenance roadMaintenance) => this.roadMaintenance = roadMaintenance;

    /// <summary>Removes the trash from this place.</summary>
    public void ResetCurrentObj()
    {
        roadMaintenance = null;
        cityObjController?.DoEndObj();
    }

    public void SetSelectedMaintenance() => roadSystem?.SetSelectedRoadMaintenance(this);

    public void SetUnselectedRoadMaintenance() => maintenanceCityObjView?.SetUnselected();

    public bool IsCurrentObject(ActiveRoadMaintenance trash) => roadMaintenance?.id == trash.id;
}
