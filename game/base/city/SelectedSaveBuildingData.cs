namespace Vantor.RuntimeData;

/// <summary>The building that the player tapped last. Its menus show this building.</summary>
public class SelectedSaveBuildingData
{
    public BuildingSaveData? buildingSaveData { get; private set; }

    public void SetSelectedSaveBuilding(BuildingSaveData? record) => buildingSaveData = record;

    /// <summary>Replaces the save data if it belongs to the same building.</summary>
    public void UpdateSelectedSaveBuilding(BuildingSaveData record)
    {
        if (buildingSaveData?.playerBuildingId == record.playerBuildingId)
            buildingSaveData = record;
    }

    public void ResetSelectedSaveBuilding() => buildingSaveData = null;
}

public class RuntimeSelectedSaveBuildingScriptable : RuntimeScriptable<SelectedSaveBuildingData>;
