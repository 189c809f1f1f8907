namespace Vantor.RuntimeData;

/// <summary>The statue that one square shows.</summary>
public class SquareStatueSaveData
{
    /// <summary>The square's building.</summary>
    public string placementBuildingId = "";

    /// <summary>Empty when the square shows none.</summary>
    public string statueConfigId = "";
    public int level = 1;

    /// <summary>The statue, looked up by its id.</summary>
    [JsonIgnore] public SettingsStatueBuildingScriptable? settingsStatueBuildingScriptable;

    public StatuesLevel GetStatueLevel() => StatueBuildingData.GetStatueLevel(settingsStatueBuildingScriptable?.Data, level);

    /// <summary>The net worth that waits on the square; 0 while the statue still works on it.</summary>
    public int GetCurrentNWToCollect(SettingsSquareStatueData settingsSquareStatueData, BuildingSaveData buildingSaveData, DateTime now) =>
        buildingSaveData.CheckEndDateTime(now) ? settingsSquareStatueData.GetNWPerLevel(GetStatueLevel()) : 0;
}
