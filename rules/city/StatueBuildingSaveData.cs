namespace Vantor.RuntimeData;

/// <summary>A statue that the player has received for a collection.</summary>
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

    /// <summary>The settings of the statue, found by its id.</summary>
    [JsonIgnore]
    public SettingsStatueBuildingScriptable? settingsStatueBuildingScriptable;
}
