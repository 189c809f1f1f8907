namespace Vantor.Databases;

/// <summary>All buildings with their levels.</summary>
public class DatabaseBuildingsScriptable() : ContainersDatabase<SettingsBuildingPathScriptable, BuildingPathData>("BuildingsConfig", static id => new(id))
{
    readonly Dictionary<string, SettingsBuildingScriptable> levels = [];

    /// <summary>Gives each level its container and the way back to its path.</summary>
    protected override void Link()
    {
        foreach (var path in Containers)
            path.Data.settingsBuildingScriptables = Array.ConvertAll(path.Data.buildingsData, level =>
            {
                if (!levels.TryGetValue(level.id, out var container))
                    levels[level.id] = container = new(level.id);
                level.settingsBuildingPath = path;
                container.Initialize(level);
                return container;
            });
    }

    public SettingsBuildingPathScriptable? GetBuildingPathById(string id) => Find(id);

    /// <summary>Links a player's building to the settings of its level.</summary>
    public void AdjustBuildingReference(BuildingSaveData building) =>
        building.settingsBuildingScriptable = GetEntryById(building.buildingConfigId, building.level);

    /// <summary>The path by which a type is found; of several the last one.</summary>
    public SettingsBuildingPathScriptable? GetBuildingPathByBuildingType(BuildingType buildingType) =>
        Containers.LastOrDefault(path => path.Data.featureBuilding && path.Data.buildingType == buildingType);

    /// <summary>The path of a level.</summary>
    public SettingsBuildingPathScriptable? GetBuildingPathByBuildingConfigId(string id) => GetEntryById(id)?.Data.settingsBuildingPath;

    /// <summary>None when there is no path of that type.</summary>
    public SettingsBuildingPathScriptable[]? GetAllBuildingsPathByBuildingType(BuildingType buildingType) =>
        Containers.Where(path => path.Data.buildingType == buildingType).ToArray() is { Length: > 0 } paths ? paths : null;

    /// <summary>The level with this id.</summary>
    public SettingsBuildingScriptable? GetEntryById(string id) => Containers.Count > 0 ? levels.GetValueOrDefault(id) : null;

    /// <summary>One level of the path with this id.</summary>
    public SettingsBuildingScriptable? GetEntryById(string id, int level) => Find(id)?.Data.GetSettingsBuildingByLevel(level);

    public SettingsBuildingScriptable? GetEntryByType(BuildingType buildingType, int level) =>
        GetBuildingPathByBuildingType(buildingType)?.Data.GetSettingsBuildingByLevel(level);

    /// <summary>Many buildings have no type: it leads to none of them.</summary>
    public SettingsBuildingScriptable? GetFirstFeatureLevel(BuildingType buildingType) =>
        buildingType == BuildingType.NONE ? null : GetBuildingPathByBuildingType(buildingType)?.Data.GetFirstLevel();

    /// <summary>How many paths of a type are stored with the game; what only the server knows doesn't count.</summary>
    public int GetAmountByType(BuildingType buildingType) => Containers.Count(path => path.EditorData.buildingType == buildingType);

    /// <summary>What names a building's texts and pages: its type and, where a type has several paths, the path's variant. Without a type it is the path's own name.</summary>
    public string GetSuffixBuildingPath(BuildingData buildingData)
    {
        if (buildingData.buildingType == BuildingType.NONE)
            return string.Join('_', buildingData.GetBuildingPathId().Split('_')[..^1]).ToLowerInvariant();
        var type = buildingData.buildingType.ToString().ToLowerInvariant();
        return GetAmountByType(buildingData.buildingType) < 2 ? type : string.Join('_', [type, .. buildingData.GetBuildingPathId().Split('_')[1..^1]]).ToLowerInvariant();
    }

    /// <summary>The id of the path of a type, or of one of its variants; without a type that of the path with this name.</summary>
    public static string GetBuildingPath(BuildingType buildingType, string keySpecificTypeBuildingPath = "") =>
        $"{JoinName(buildingType, keySpecificTypeBuildingPath)}_path".ToLowerInvariant();

    /// <summary>What tells a kind of building from all others: its type, its variant, or both.</summary>
    public static string JoinName(BuildingType type, string variant) =>
        type == BuildingType.NONE ? variant : variant.Length > 0 ? $"{type}_{variant}" : type.ToString();
}
