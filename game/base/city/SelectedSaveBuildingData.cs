namespace Vantor.RuntimeData;

/// <summary>The building that the player tapped last. Menus and popups about a single building show this building.</summary>
public class SelectedSaveBuildingData
{
    public BuildingSaveData? buildingSaveData { get; private set; }

    public void SetSelectedSaveBuilding(BuildingSaveData? record) => buildingSaveData = record;

    /// <summary>Replaces the save data of the selected building. Does nothing if the new data belongs to another building.</summary>
    public void UpdateSelectedSaveBuilding(BuildingSaveData record)
    {
        if (buildingSaveData?.playerBuildingId == record.playerBuildingId)
            buildingSaveData = record;
    }

    public void ResetSelectedSaveBuilding() => buildingSaveData = null;

    public void Clear() => ResetSelectedSaveBuilding();
}

public class RuntimeSelectedSaveBuildingScriptable : RuntimeScriptable<SelectedSaveBuildingData>;
