namespace Vantor.RuntimeData;

/// <summary>The state of the city's scene: its buildings, lots and parking spots, the selection, and what the player is doing.</summary>
public class CityReferencesData
{
    /// <summary>The objects that tutorials allow the player to tap, each with the parts that react to taps.</summary>
    readonly Dictionary<SceneObject, SceneObject[]> onlyClickableCityObjectsPath = [];

    event Action? OnChangeCityBuildingStatusEvent;

    /// <summary>All buildings of the city, except the collections' statues in <see cref="StatueBuildingsView"/>.</summary>
    public List<BuildingView> BuildingsView { get; } = [];

    /// <summary>The statues that belong to the collections.</summary>
    public List<BuildingView> StatueBuildingsView { get; } = [];
    public LotView[] LotsView { get; private set; } = [];
    public List<ParkingSpotView> ParkingSpotView { get; } = [];

    List<ParkingSpotView> AllParkingSpots => ParkingSpotView;

    /// <summary>The selected building; null if there is none or if it has been destroyed.</summary>
    public BuildingView? SelectedBuilding { get => field.NullIfDestroyed(); private set; }
    public LotView? SelectedLot { get => field.NullIfDestroyed(); private set; }
    public ParkingSpotView? SelectedParkingSpot { get => field.NullIfDestroyed(); private set; }
    public BaseCityObjectComponent? SelectedInteractableObj { get => field.NullIfDestroyed(); private set; }
    public CityBuildingStatus CityBuildingStatus { get; private set; }

    /// <summary>Whether the city is ready: all its buildings have been created, and their models are loaded.</summary>
    public bool isCityLoaded { get; private set; }

    /// <summary>The fraction of the buildings whose model has been loaded, from 0 to 1.</summary>
    public float cityLoadingProgress { get; private set; }

    /// <summary>Whether the player enters the next building immediately, without first seeing the building's menu in the city.</summary>
    public bool enterBuildingDirectly { get; private set; }

    /// <summary>The only objects that a tutorial allows the player to tap. If the list is empty, all objects can be tapped.</summary>
    public List<SceneObject> onlyClickableCityObjects { get; } = [];

    /// <summary>Whether the build menu is open for choosing a skin for the whole city, instead of placing a building on a lot.</summary>
    public bool isChoosingCitySkin { get; set; }

    /// <summary>Whether the page that the player sees inside the selected building is still being loaded.</summary>
    public bool selectedBuildingIsLoading { get; private set; }

    /// <summary>Whether the player is entering a building. True from the tap until the building's page is loaded.</summary>
    public bool enteringBuilding { get; private set; }

    /// <summary>The action that runs when the player leaves the current building's page; null for none.</summary>
    public ActionBeforeClose? currentActionBeforeClose { get; private set; }

    /// <summary>The build menu; null until it is opened for the first time.</summary>
    public Component? cityBuildingSelectionView { get => field.NullIfDestroyed(); private set; }

    public void SetCityBuildingSelectionView(Component view) => cityBuildingSelectionView = view;

    // --- state

    public void AddOnChangeCityBuildingStatusEvent(Action callBack) => OnChangeCityBuildingStatusEvent += callBack;

    public void RemoveOnChangeCityBuildingStatusEvent(Action callBack) => OnChangeCityBuildingStatusEvent -= callBack;

    /// <param name="ignoreEvent">Whether to change the state without calling the callbacks that were added for such changes.</param>
    public void SetCityBuildingStatus(CityBuildingStatus cityBuildingStatus, bool ignoreEvent = false)
    {
        CityBuildingStatus = cityBuildingStatus;
        if (!ignoreEvent)
            OnChangeCityBuildingStatusEvent?.Invoke();
    }

    public bool HasSelectedSomething() => SelectedComponent is not null;

    /// <summary>The selected building, lot, object or parking spot; null if nothing is selected.</summary>
    public Component? SelectedComponent =>
        (Component?)SelectedBuilding ?? (Component?)SelectedLot ?? (Component?)SelectedInteractableObj ?? SelectedParkingSpot;

    public bool CheckCityIsLoaded() => isCityLoaded;

    public void SetCityIsLoaded(bool isCityLoaded) => this.isCityLoaded = isCityLoaded;

    public void SetCityLoadingProgress(float progress) => cityLoadingProgress = progress;

    public void SetEnterBuildingDirectly(bool directly) => enterBuildingDirectly = directly;

    public void ResetEnterBuildingDirectly() => enterBuildingDirectly = false;

    public void SetSelectedBuildingIsLoading(bool isLoading) => selectedBuildingIsLoading = isLoading;

    public void ResetSelectedBuildingIsLoading() => selectedBuildingIsLoading = false;

    public void SetEnteringBuilding(bool entering) => enteringBuilding = entering;

    public void SetActionBeforeCloseBuildingMenu(ActionBeforeClose action) => currentActionBeforeClose = action;

    public void ResetActionBeforeCloseBuildingMenu() => currentActionBeforeClose = null;

    // --- buildings. The searches can be limited to buildings in one state; the state NONE finds buildings in any state

    public void ResetBuildingViews() => BuildingsView.Clear();

    public void AddNewBuildingView(BuildingView view) => BuildingsView.Add(view);

    public void RemoveBuildingView(BuildingView view) => BuildingsView.Remove(view);

    public void ResetStatueBuildingViews() => StatueBuildingsView.Clear();

    public void AddNewStatueBuildingView(BuildingView view) => StatueBuildingsView.Add(view);

    public void RemoveStatueBuildingView(BuildingView view) => StatueBuildingsView.Remove(view);

    static bool HasStatus(BuildingView view, BuildingStatus status) => status == BuildingStatus.NONE || view.GetBuildingStatus() == status;

    /// <summary>Returns the result of a search. If nothing was found, logs a warning.</summary>
    static T? WarnIfMissing<T>(T? found, string message) where T : class
    {
        if (found is null)
            Log.Warning(message);
        return found;
    }

    BuildingView? FindBuildingById(string? buildingId, BuildingStatus status) =>
        BuildingsView.Find(view => view.GetPlayerBuildingId() == buildingId && HasStatus(view, status));

    BuildingView? FindStatueById(string? buildingId, BuildingStatus status) =>
        StatueBuildingsView.Find(view => view.GetPlayerBuildingId() == buildingId && HasStatus(view, status));

    public BuildingView? GetBuildingViewByPlayerBuildingId(string? buildingId, BuildingStatus buildingStatus = BuildingStatus.NONE) =>
        WarnIfMissing(FindBuildingById(buildingId, buildingStatus), $"Not found building Id: {buildingId}");

    public BuildingView? GetStatueBuildingViewByPlayerBuildingId(string? buildingId, BuildingStatus buildingStatus = BuildingStatus.NONE) =>
        WarnIfMissing(FindStatueById(buildingId, buildingStatus), $"Not found statue building Id: {buildingId}");

    /// <summary>Returns the building with this id or, if there is none, the statue with this id.</summary>
    public BuildingView? GetBaseBuildingViewByPlayerBuildingId(string? playerBuildingId, BuildingStatus buildingStatus = BuildingStatus.NONE) =>
        FindBuildingById(playerBuildingId, buildingStatus) ?? GetStatueBuildingViewByPlayerBuildingId(playerBuildingId, buildingStatus);

    public BuildingView? GetBaseBuildingViewByTypeAndId(BuildingType buildingType, string buildingId, BuildingStatus buildingStatus = BuildingStatus.NONE)
    {
        if (buildingType == BuildingType.STATUE)
            return GetStatueBuildingViewByPlayerBuildingId(buildingId, buildingStatus);
        return GetBuildingViewByPlayerBuildingId(buildingId, buildingStatus);
    }

    /// <param name="settingConfigId">The id of one level of the building, such as "pawnshop_1".</param>
    public BuildingView? GetBuildingByConfigId(string settingConfigId, BuildingStatus buildingStatus = BuildingStatus.NONE) =>
        BuildingsView.Find(view => view.GetSettingBuildingId() == settingConfigId && HasStatus(view, buildingStatus));

    public BuildingView? GetStatueBuildingByConfigId(string settingConfigId, BuildingStatus buildingStatus = BuildingStatus.NONE) =>
        StatueBuildingsView.Find(view => view.GetSettingBuildingId() == settingConfigId && HasStatus(view, buildingStatus));

    public BuildingView? GetBaseBuildingViewByConfigId(string settingConfigId, BuildingStatus buildingStatus = BuildingStatus.NONE) =>
        GetBuildingByConfigId(settingConfigId, buildingStatus) ?? GetStatueBuildingByConfigId(settingConfigId, buildingStatus);

    /// <param name="buildingPathId">The id that all levels of the building share, such as "pawnshop_path".</param>
    public BuildingView? GetBuildingViewByBuildingPathId(string buildingPathId, BuildingStatus buildingStatus = BuildingStatus.NONE) => WarnIfMissing(
        BuildingsView.Find(view => view.GetSettingBuildingPathId() == buildingPathId && HasStatus(view, buildingStatus)),
        $"Not found building path Id: {buildingPathId}");

    public BuildingView? GetBuildingViewByType(BuildingType buildingType, BuildingStatus buildingStatus = BuildingStatus.NONE) => WarnIfMissing(
        BuildingsView.Find(view => view.GetBuildingType() == buildingType && HasStatus(view, buildingStatus)),
        $"Not found building type: {buildingType} or not found building status: {buildingStatus}");

    /// <param name="buildingId">The id that all levels of the building share, such as "pawnshop_path".</param>
    /// <param name="prioritizeHighestLevel">Whether to return the building with the highest level, if the player has several. If not, returns the first
    /// one.</param>
    public BuildingView? GetBuildingViewByBuildingConfigId(string buildingId,
        BuildingStatus buildingStatus = BuildingStatus.NONE, bool prioritizeHighestLevel = false)
    {
        var matches = BuildingsView.Where(view => view.GetBuildingConfigId() == buildingId && HasStatus(view, buildingStatus));
        var building = prioritizeHighestLevel ? matches.MaxBy(static view => view.GetBuildingLevel()) : matches.FirstOrDefault();
        return WarnIfMissing(building, $"Not found building Id: {buildingId}");
    }

    /// <summary>Returns the workshop that assembles this type of vehicle. If the player has several, returns the one with the highest level.</summary>
    public BuildingView? GetAssembleBuildingViewByFrame(FrameType frameType) => frameType switch
    {
        FrameType.VEHICLE => FindWorkshop("assemble_path"),
        FrameType.AIRCRAFT => FindWorkshop("assemble_aircraft_path"),
        FrameType.WATERCRAFT => FindWorkshop("assemble_watercraft_path"),
        _ => null,
    };

    BuildingView? FindWorkshop(string path) => GetBuildingViewByBuildingConfigId(path, prioritizeHighestLevel: true);

    public bool CheckHasBuildingViewById(string buildingId, BuildingStatus buildingStatus = BuildingStatus.NONE) =>
        FindBuildingById(buildingId, buildingStatus) is not null;

    public bool CheckHasBuildingViewByType(BuildingType buildingType, BuildingStatus buildingStatus = BuildingStatus.NONE) =>
        BuildingsView.Exists(view => view.GetBuildingType() == buildingType && HasStatus(view, buildingStatus));

    public List<BuildingView> GetAllMaintenanceBuildings() =>
        [.. BuildingsView.Concat(StatueBuildingsView).Where(static view => view.GetBuildingStatus() == BuildingStatus.MAINTENANCE)];

    // --- selection. It also changes the city's state (CityBuildingStatus)

    public void SelectBuilding(BuildingView? building) => SetSelectedBuilding(building, changeCityStatus: true);

    public void DeselectBuilding() => ResetSelectedBuilding(buildingToDeselect: null, editCityStatus: true);

    /// <param name="changeCityStatus">Whether the city's state also changes to SELECTED_BUILDING.</param>
    public void SetSelectedBuilding(BuildingView? selectedBuilding, bool changeCityStatus)
    {
        SelectedBuilding = selectedBuilding;
        if (changeCityStatus)
            SetCityBuildingStatus(CityBuildingStatus.SELECTED_BUILDING);
    }

    public void SetSelectedBuilding(BuildingType buildingType) => SelectBuilding(GetBuildingViewByType(buildingType));

    /// <summary>Deselects the given building if it is selected. Null deselects any building.</summary>
    /// <param name="editCityStatus">Whether the city's state also changes to FREE, even if another building stays selected.</param>
    public void ResetSelectedBuilding(BuildingView? buildingToDeselect, bool editCityStatus)
    {
        if (buildingToDeselect is null || buildingToDeselect == SelectedBuilding)
            SelectedBuilding = null;
        if (editCityStatus)
            SetCityBuildingStatus(CityBuildingStatus.FREE);
    }

    /// <summary>Clears the selection: no building, lot, object or parking spot is selected afterwards.</summary>
    public void ClearSelection()
    {
        SelectedBuilding = null;
        SelectedInteractableObj = null;
        ResetSelectedParkingSpot(changeCityStatus: false);
        ResetSelectedLot();
    }

    public void SetSelectedLot(LotView? selectedLot)
    {
        SelectedLot = selectedLot;
        SetCityBuildingStatus(CityBuildingStatus.SELECTED_LOT);
    }

    public void ResetSelectedLot()
    {
        SelectedLot?.SetSelected(false);
        SelectedLot = null;
        SetCityBuildingStatus(CityBuildingStatus.FREE);
    }

    public void SetSelectedInteractableObj(BaseCityObjectComponent? selected)
    {
        SelectedInteractableObj = selected;
        SetCityBuildingStatus(CityBuildingStatus.SELECTED_INTERACTABLE_OBJ);
    }

    public void ResetSelectedInteractableObj()
    {
        SelectedInteractableObj = null;
        SetCityBuildingStatus(CityBuildingStatus.FREE);
    }

    public void SetSelectedParkingSpot(ParkingSpotView spot)
    {
        ResetSelectedParkingSpot(changeCityStatus: false);
        SelectedParkingSpot = spot;
        SetCityBuildingStatus(CityBuildingStatus.SELECTED_BUILDING);
    }

    public void ResetSelectedParkingSpot(bool changeCityStatus)
    {
        SelectedParkingSpot?.ShowSelected(false);
        SelectedParkingSpot = null;
        if (changeCityStatus)
            SetCityBuildingStatus(CityBuildingStatus.FREE);
    }

    /// <summary>Selects the next or the previous parking spot. After the last one, the first one follows.</summary>
    /// <param name="getBefore">Whether to select the previous parking spot, and not the next one.</param>
    public void SetSelectedNextParkingSpot(bool getBefore)
    {
        if (AllParkingSpots.Count == 0)
            ResetSelectedParkingSpot(changeCityStatus: true);
        else if (SelectedParkingSpot is { } selected)
            SetSelectedParkingSpot(GetNeighbour(selected, getBefore));
        else
            SetSelectedParkingSpot(AllParkingSpots[0]);
    }

    /// <summary>Returns the parking spot before or after this one. If this one isn't in the city's list, returns it itself.</summary>
    ParkingSpotView GetNeighbour(ParkingSpotView spot, bool getBefore)
    {
        var index = AllParkingSpots.FindIndex(other => other.id == spot.id);
        if (index < 0)
            return spot;

        // the first and the last parking spot are also neighbours
        var neighbourIndex = getBefore ? index - 1 : index + 1;
        if (neighbourIndex < 0)
            return AllParkingSpots[^1];
        if (neighbourIndex == AllParkingSpots.Count)
            return AllParkingSpots[0];
        return AllParkingSpots[neighbourIndex];
    }

    // --- lots and parking spots

    public void AddLotsView(LotView[] lotsView) => LotsView = lotsView;

    public LotView? GetLotView(string? lotId) => Array.Find(LotsView, lot => lot.GetId() == lotId);

    public LotView? GetLotView(GridCell startCell) => Array.Find(LotsView, lot => lot.GetStartCell() == startCell);

    public void AddParkingSpot(ParkingSpotView view) => ParkingSpotView.Add(view);

    public ParkingSpotView? GetParkingSpotView(string parkingSpotId) =>
        WarnIfMissing(ParkingSpotView.Find(spot => spot.id == parkingSpotId), $"Not found Parking Spot: {parkingSpotId}");

    public void UpdateParkingSpots(List<ParkingSpotSaveData> parkingSpotsSaveData) =>
        ParkingSpotView.ForEach(spot => spot.UpdateSaveData(parkingSpotsSaveData));

    // --- restrictions by tutorials

    /// <summary>Whether the player can drag buildings from the build menu to a lot. Tutorials can forbid it.</summary>
    public bool canDragBuildings { get; set; } = true;

    /// <summary>
    /// Allows taps on this object. As long as any object is allowed, taps on all others are ignored. Call this again if the object gets new colliders.
    /// </summary>
    /// <param name="includeChildrens">Whether the player can also tap the objects below this one.</param>
    public void AddOnlyClickableCityObjects(SceneObject obj, bool includeChildrens)
    {
        // forget the colliders that the object had before
        RemoveOnlyClickableCityObjects(obj);

        // the player can only tap objects with a collider
        SceneObject[] clickableParts = [];
        if (includeChildrens)
            clickableParts = [.. obj.GetAllInBranch<BoxCollider>(withInactive: true).Select(static collider => collider.Object)];
        else if (obj.Get<BoxCollider>() is not null)
            clickableParts = [obj];

        onlyClickableCityObjectsPath[obj] = clickableParts;
        onlyClickableCityObjects.AddRange(clickableParts);
    }

    /// <summary>Ends the permission that <see cref="AddOnlyClickableCityObjects"/> has given to this object.</summary>
    public void RemoveOnlyClickableCityObjects(SceneObject obj)
    {
        if (!onlyClickableCityObjectsPath.Remove(obj, out var clickableParts))
            return;

        foreach (var part in clickableParts)
            onlyClickableCityObjects.Remove(part);

        // if only destroyed parts were left in the list, the player could tap nothing at all
        onlyClickableCityObjects.RemoveAll(static part => part.IsDestroyed);
    }
}
