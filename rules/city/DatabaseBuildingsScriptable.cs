namespace Vantor.Databases;

/// <summary>The settings of all buildings with all their levels.</summary>
public class DatabaseBuildingsScriptable()
    : SettingsContainerDatabase<SettingsBuildingPathScriptable, BuildingPathData>("BuildingsConfig", static id => new(id))
{
    readonly Dictionary<string, SettingsBuildingScriptable> levels = [];

    /// <summary>Creates a settings container for each level of each building. Each level also gets a reference to the settings of the whole building.</summary>
    protected override void LinkRecords()
    {
        foreach (var path in RecordContainers)
            path.Data.settingsBuildingScriptables = Array.ConvertAll(path.Data.buildingsData, level => LinkLevel(level, path));
    }

    /// <summary>Links one building level to its building, and returns the level's settings container. A container that exists already is used again.</summary>
    SettingsBuildingScriptable LinkLevel(BuildingData level, SettingsBuildingPathScriptable path)
    {
        if (!levels.TryGetValue(level.id, out var container))
        {
            container = new(level.id);
            levels.Add(level.id, container);
        }

        level.settingsBuildingPath = path;
        container.Initialize(level);
        return container;
    }

    public SettingsBuildingPathScriptable? GetBuildingPathById(string id) => FindContainer(id);

    /// <summary>Links a player's building to the settings of its level.</summary>
    public void LinkBuildingToSettings(BuildingSaveData building) =>
        building.settingsBuildingScriptable = GetEntryById(building.buildingConfigId, building.level);

    /// <summary>Returns the building of this type for which featureBuilding is true, or null if there is none.
    /// If there are several, returns the last one.</summary>
    public SettingsBuildingPathScriptable? GetBuildingPathByBuildingType(BuildingType buildingType) =>
        RecordContainers.LastOrDefault(path => path.Data.featureBuilding && path.Data.buildingType == buildingType);

    /// <summary>Returns the settings of a building with all its levels, by the id of one of these levels. Null if the id is unknown.</summary>
    public SettingsBuildingPathScriptable? GetBuildingPathByBuildingConfigId(string id) => GetEntryById(id)?.Data.settingsBuildingPath;

    /// <summary>Returns the settings of all buildings of this type, each with all its levels, or null if there are none.</summary>
    public SettingsBuildingPathScriptable[]? GetAllBuildingsPathByBuildingType(BuildingType buildingType)
    {
        SettingsBuildingPathScriptable[] paths = [.. RecordContainers.Where(path => path.Data.buildingType == buildingType)];
        return paths.Length > 0 ? paths : null;
    }

    /// <summary>Returns the settings of the building level with this id, or null if the id is unknown.</summary>
    public SettingsBuildingScriptable? GetEntryById(string id)
    {
        // reading this property loads the stored buildings if necessary, which also fills the dictionary of levels
        var hasBuildings = RecordContainers.Count > 0;
        return hasBuildings ? levels.GetValueOrDefault(id) : null;
    }

    /// <summary>Returns the settings of one level of a building, or null if there is no such level.
    /// <paramref name="id" /> is the id of the whole building.</summary>
    public SettingsBuildingScriptable? GetEntryById(string id, int level) => FindContainer(id)?.Data.GetSettingsBuildingByLevel(level);

    public SettingsBuildingScriptable? GetEntryByType(BuildingType buildingType, int level) =>
        GetBuildingPathByBuildingType(buildingType)?.Data.GetSettingsBuildingByLevel(level);

    /// <summary>Returns the first level of the building of this type.
    /// If several buildings have the type, <see cref="GetBuildingPathByBuildingType" /> chooses one.
    /// The result is null for the type NONE, because many different buildings have that type.</summary>
    public SettingsBuildingScriptable? GetFirstFeatureLevel(BuildingType buildingType) =>
        buildingType == BuildingType.NONE ? null : GetBuildingPathByBuildingType(buildingType)?.Data.GetFirstLevel();

    /// <summary>Returns how many buildings of this type are in the settings that are stored with the game.
    /// Buildings that exist only on the server don't count.</summary>
    public int GetAmountByType(BuildingType buildingType) => RecordContainers.Count(path => path.EditorData.buildingType == buildingType);

    /// <summary>Returns the name that a building has in text keys and page names. For example, it is "pawnshop" for the only pawnshop, and
    /// "assemble_aircraft" for one of several halls of the type ASSEMBLE.</summary>
    public string GetSuffixBuildingPath(BuildingData buildingData)
    {
        // an id such as "assemble_aircraft_path" consists of the type, the variant and "path"
        var idParts = buildingData.GetBuildingPathId().Split('_');
        var type = buildingData.buildingType;

        // many different buildings have the type NONE, so their names don't contain it
        if (type == BuildingType.NONE)
            return string.Join('_', idParts[..^1]).ToLowerInvariant();

        var hasSeveralVariants = GetAmountByType(type) > 1;
        var variant = hasSeveralVariants ? string.Join('_', idParts[1..^1]) : "";
        return JoinTypeAndVariant(type, variant).ToLowerInvariant();
    }

    /// <summary>Returns the id of a building in the settings, such as "dismantle_path".
    /// It consists of the type, the variant if there is one, and "_path".</summary>
    /// <param name="keySpecificTypeBuildingPath">The variant, if several buildings have this type; otherwise empty.
    /// For the type NONE, this is the whole id without "_path".</param>
    public static string GetBuildingPath(BuildingType buildingType, string keySpecificTypeBuildingPath = "") =>
        $"{JoinTypeAndVariant(buildingType, keySpecificTypeBuildingPath)}_path".ToLowerInvariant();

    /// <summary>Joins a building's type and variant into one name. The type NONE and an empty variant are left out.</summary>
    public static string JoinTypeAndVariant(BuildingType type, string variant)
    {
        if (type == BuildingType.NONE)
            return variant;

        var hasVariant = variant.Length > 0;
        return hasVariant ? $"{type}_{variant}" : type.ToString();
    }
}
