namespace Vantor;

sealed class CityTapFilter : ITapFilter
{
    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    public void AddAllowedTarget(SceneObject target) => City.AddOnlyClickableCityObjects(target, includeChildrens: true);

    public void RemoveAllowedTarget(SceneObject target) => City.RemoveOnlyClickableCityObjects(target);
}
