namespace Vantor.RuntimeData;

/// <summary>The statue on one statue square.</summary>
public class SquareStatueSaveData
{
    /// <summary>The id of the square. It is the id of one of the player's buildings.</summary>
    public string placementBuildingId = "";

    /// <summary>The id of the statue in the settings. It is empty if there is no statue on the square.</summary>
    public string statueConfigId = "";
    public int level = 1;

    /// <summary>The settings of the statue, found by its id.</summary>
    [JsonIgnore]
    public SettingsStatueBuildingScriptable? settingsStatueBuildingScriptable;

    public StatuesLevel GetStatueLevel() => StatueBuildingData.GetStatueLevel(settingsStatueBuildingScriptable?.Data, level);

    /// <summary>Returns the net worth that the player can collect from the statue square.
    /// The statue produces it at regular intervals. The result is 0 until the current interval has ended.</summary>
    public int GetCurrentNWToCollect(SettingsSquareStatueData settingsSquareStatueData, BuildingSaveData buildingSaveData, DateTime now) =>
        buildingSaveData.CheckEndDateTime(now) ? settingsSquareStatueData.GetNWPerLevel(GetStatueLevel()) : 0;
}
