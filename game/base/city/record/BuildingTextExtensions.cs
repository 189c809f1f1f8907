namespace Vantor.SettingsData;

/// <summary>Adds members to the settings of buildings that return names and descriptions in the player's language.</summary>
public static class BuildingTextExtensions
{
    extension(BuildingData building)
    {
        public string GetSuffixBuildingPath() => DataContainers.Get<DatabaseBuildingsScriptable>().GetSuffixBuildingPath(building);

        public string GetBuildingLocalizedName() => Find(building, HelperCity.SetNameBuilding);

        public string GetBuildingLocalizedDescription() => Find(building, HelperCity.SetDescriptionBuilding);

        public string GetBuildingLocalizedDescriptionConstruction() => Find(building, HelperCity.SetDescriptionConstructionBuilding);
    }

    static string Find(BuildingData building, Func<string, string, string> getText) =>
        building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE
            ? getText(Texts.DecorationBuildings, building.GetDecorationNameKey())
            : getText(Texts.Buildings, building.GetSuffixBuildingPath());
}
