namespace Vantor.RuntimeData;

/// <summary>The building that the player has tapped last: its menus are about it.</summary>
public class SelectedSaveBuildingData
{
    public BuildingSaveData? buildingSaveData { get; private set; }

    public void SetSelectedSaveBuilding(BuildingSaveData? record) => buildingSaveData = record;

    /// <summary>Takes a newer record of the same building.</summary>
    public void UpdateSelectedSaveBuilding(BuildingSaveData record)
    {
        if (buildingSaveData?.playerBuildingId == record.playerBuildingId)
            buildingSaveData = record;
    }

    public void ResetSelectedSaveBuilding() => buildingSaveData = null;
}

public class RuntimeSelectedSaveBuildingScriptable : RuntimeScriptable<SelectedSaveBuildingData>;
