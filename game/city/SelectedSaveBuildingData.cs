namespace Vantor.RuntimeData;

/// <summary>Holds the building that the player tapped last.</summary>
public class RuntimeSelectedSaveBuildingScriptable : RuntimeScriptable<SelectedSaveBuildingData>;

public class SelectedSaveBuildingData
{
    public BuildingSaveData? buildingSaveData { get; private set; }

    public void SetSelectedSaveBuilding(BuildingSaveData building) => buildingSaveData = building;

    public void ResetSelectedSaveBuilding() => buildingSaveData = null;
}
