namespace Vantor.RuntimeData;

/// <summary>The registry of the city's scene: what is selected in it, and what the player is doing there.</summary>
public class CityReferencesData
{
    event Action? OnChangeCityBuildingStatusEvent;

    public BuildingView? SelectedBuilding { get; private set; }
    public CityBuildingStatus CityBuildingStatus { get; private set; }

    /// <summary>The city stands as the record has it.</summary>
    public bool isCityLoaded { get; private set; }

    /// <summary>Share of the buildings that have their model.</summary>
    public float cityLoadingProgress { get; private set; }

    /// <summary>The way to a building leads into it at once.</summary>
    public bool enterBuildingDirectly { get; private set; }

    /// <summary>The inside of the selected building is on its way.</summary>
    public bool selectedBuildingIsLoading { get; private set; }

    public void AddOnChangeCityBuildingStatusEvent(Action callBack) => OnChangeCityBuildingStatusEvent += callBack;

    public void RemoveOnChangeCityBuildingStatusEvent(Action callBack) => OnChangeCityBuildingStatusEvent -= callBack;

    public void SetCityBuildingStatus(CityBuildingStatus cityBuildingStatus, bool ignoreEvent = false)
    {
        CityBuildingStatus = cityBuildingStatus;
        if (!ignoreEvent)
            OnChangeCityBuildingStatusEvent?.Invoke();
    }

    public void SetCityIsLoaded(bool isCityLoaded) => this.isCityLoaded = isCityLoaded;

    public void SetCityLoadingProgress(float progress) => cityLoadingProgress = progress;

    public void SetEnterBuildingDirectly(bool directly) => enterBuildingDirectly = directly;

    public void SetSelectedBuildingIsLoading(bool isLoading) => selectedBuildingIsLoading = isLoading;

    public void ResetSelectedBuildingIsLoading() => selectedBuildingIsLoading = false;

    public void SetSelectedBuilding(BuildingView? selectedBuilding, bool changeCityStatus)
    {
        SelectedBuilding = selectedBuilding;
        if (changeCityStatus)
            SetCityBuildingStatus(CityBuildingStatus.SELECTED_BUILDING);
    }

    /// <summary>Without a building whatever is selected is let go, else only that one.</summary>
    public void ResetSelectedBuilding(BuildingView? buildingToDeselect, bool editCityStatus)
    {
        if (buildingToDeselect is null || buildingToDeselect == SelectedBuilding)
            SelectedBuilding = null;
        if (editCityStatus)
            SetCityBuildingStatus(CityBuildingStatus.FREE);
    }
}
