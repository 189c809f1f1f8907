namespace Vantor.RuntimeData;

/// <summary>Holds the registry of the city's scene, and knows how each kind of building begins.</summary>
public class RuntimeCityReferencesScriptable : RuntimeScriptable<CityReferencesData>
{
    /// <summary>Builds the object of a building that is about to be told which one it is.</summary>
    public BuildingView CreateView(BuildingType buildingType, SceneObject parent) => BuildingViews.Build(buildingType, parent);
}
