namespace Vantor.RuntimeData;

/// <summary>The building that the player has tapped last: its menus are about it.</summary>
public class SelectedSaveBuildingData
{
    public BuildingSaveData? buildingSaveData { get; private set; }

    public void SetSelectedSaveBuilding(BuildingSaveData? record) => buildingSaveData = record;

    public void UpdateSelectedSaveBuilding(BuildingSaveData? record) => buildingSaveData = record;

    public void ResetSelectedSaveBuilding() => buildingSaveData = null;
}

public class RuntimeSelectedSaveBuildingScriptable : RuntimeScriptable<SelectedSaveBuildingData>;
