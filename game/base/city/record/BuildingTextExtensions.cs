namespace Vantor.SettingsData;

/// <summary>Names and descriptions of buildings.</summary>
public static class BuildingTextExtensions
{
    extension(BuildingData building)
    {
        public string GetSuffixBuildingPath() => DataContainers.Get<DatabaseBuildingsScriptable>().GetSuffixBuildingPath(building);

        public string GetBuildingLocalizedName() => Find(building, HelperCity.SetNameBuilding);

        public string GetBuildingLocalizedDescription() => Find(building, HelperCity.SetDescriptionBuilding);

        public string GetBuildingLocalizedDescriptionConstruction() => Find(building, HelperCity.SetDescriptionConstructionBuilding);
    }

    static string Find(BuildingData building, Func<string, string, string> text) => building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE
        ? text(Texts.DecorationBuildings, building.GetDecorationNameKey())
        : text(Texts.Buildings, building.GetSuffixBuildingPath());
}
