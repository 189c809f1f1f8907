namespace Vantor.RuntimeData;

/// <summary>Holds the state of the city's scene and creates the views of buildings.</summary>
public class RuntimeCityReferencesScriptable : RuntimeScriptable<CityReferencesData>
{
    /// <summary>Creates the view of a building. The caller sets its data afterwards.</summary>
    public BuildingView CreateView(BuildingType buildingType, SceneObject parent) => BuildingViewFactory.Build(buildingType, parent);
}
