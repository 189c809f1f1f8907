namespace Vantor;

/// <summary>Lets a tutorial allow taps on single objects of the city only.</summary>
sealed class CityTapFilter : ITapFilter
{
    public void AddAllowedTarget(SceneObject target) => GameData.City.AddOnlyClickableCityObjects(target, includeChildrens: true);

    public void RemoveAllowedTarget(SceneObject target) => GameData.City.RemoveOnlyClickableCityObjects(target);
}
