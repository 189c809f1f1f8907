namespace Vantor.RuntimeData;

/// <summary>The building of one collection's statue.</summary>
public class StatueBuildingSaveData
{
    public bool immobile;
    public GridCell startGridCellPosition;
    public string playerBuildingId = "";
    public string statueConfigId = "";
    public int level = 1;
    public BuildingStatus cityBuildingStatus;
    public string? lotConfigId;
    public DateTime? createdDateTime;

    /// <summary>The statue, looked up by its id.</summary>
    [JsonIgnore] public SettingsStatueBuildingScriptable? settingsStatueBuildingScriptable;
}
