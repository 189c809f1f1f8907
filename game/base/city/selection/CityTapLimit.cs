namespace Vantor;

sealed class CityTapLimit : ITapLimit
{
    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    public void Add(SceneObject target) => City.AddOnlyClickableCityObjects(target, includeChildrens: true);

    public void Remove(SceneObject target) => City.RemoveOnlyClickableCityObjects(target);
}
