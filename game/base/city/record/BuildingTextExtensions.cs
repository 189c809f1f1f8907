namespace Vantor.SettingsData;

/// <summary>Adds members to the settings of buildings. They return names and descriptions in the player's language.</summary>
public static class BuildingTextExtensions
{
    extension(BuildingData building)
    {
        public string GetSuffixBuildingPath() => GameData.Get<DatabaseBuildingsScriptable>().GetSuffixBuildingPath(building);

        public string GetBuildingLocalizedName() => GetText(building, HelperCity.SetNameBuilding);

        public string GetBuildingLocalizedDescription() => GetText(building, HelperCity.SetDescriptionBuilding);

        public string GetBuildingLocalizedDescriptionConstruction() => GetText(building, HelperCity.SetDescriptionConstructionBuilding);
    }

    /// <summary>Returns a text about the building. Decorations and rented houses have their texts in another table than all other buildings.</summary>
    /// <param name="getText">Returns the text for a table and the building's key in it.</param>
    static string GetText(BuildingData building, Func<string, string, string> getText) =>
        building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE
            ? getText(TextTables.DecorationBuildings, building.GetDecorationNameKey())
            : getText(TextTables.Buildings, building.GetSuffixBuildingPath());
}
