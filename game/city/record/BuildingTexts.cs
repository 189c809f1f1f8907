using Vantor.Databases;

namespace Vantor.SettingsData;

/// <summary>Names and descriptions of buildings.</summary>
public static class BuildingTexts
{
    extension(BuildingData building)
    {
        public string GetSuffixBuildingPath() => Containers.Get<DatabaseBuildingsScriptable>().GetSuffixBuildingPath(building);

        public string GetBuildingLocalizedName() => Find(building, "name");

        public string GetBuildingLocalizedDescription() => Find(building, "description");

        /// <summary>What is said while it is being built.</summary>
        public string GetBuildingLocalizedDescriptionConstruction() => Find(building, "construction");
    }

    static string Find(BuildingData building, string what) => building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE
        ? StringTables.Get(Texts.DecorationBuildings, $"{building.GetDecorationNameKey()}_building_{what}")
        : StringTables.Get(Texts.Buildings, $"{building.GetSuffixBuildingPath()}_building_{what}");
}
