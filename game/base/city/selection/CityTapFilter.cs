namespace Vantor;

sealed class CityTapFilter : ITapFilter
{
    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    public void Add(SceneObject target) => City.AddOnlyClickableCityObjects(target, includeChildrens: true);

    public void Remove(SceneObject target) => City.RemoveOnlyClickableCityObjects(target);
}
