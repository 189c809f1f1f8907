namespace Vantor.SceneLoading;

/// <summary>The loading progress of the city and its buildings, for the loading screen.</summary>
public sealed class CityBuildingLoadingInfo(RuntimeCityReferencesScriptable cityReferencesScriptable) : SceneLoadingInfoBase
{
    const string LOAD_CITY_BUILDING_DESCRIPTION_KEY = "wait_for_the_load_city";

    readonly string description = StringTables.Get(TextTables.Common, LOAD_CITY_BUILDING_DESCRIPTION_KEY);

    public override bool IsLoaded() => cityReferencesScriptable.Data.isCityLoaded;

    public override string GetDescription() => description;

    public override float GetProgressBarValue() => cityReferencesScriptable.Data.cityLoadingProgress;
}
