namespace Vantor.RuntimeData;

/// <summary>Holds the state of the city's scene and creates the views of buildings.</summary>
public class RuntimeCityReferencesScriptable : RuntimeScriptable<CityReferencesData>
{
    /// <summary>Creates the object that shows a building in the city. The caller sets the building's data afterwards.</summary>
    public BuildingView CreateBuildingView(BuildingType buildingType, SceneObject parent) => BuildingViewFactory.CreateView(buildingType, parent);
}
