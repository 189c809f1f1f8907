namespace Vantor.RuntimeData;

/// <summary>Holds what the screens of an upgrade need to know.</summary>
public class RuntimeUpgradingBuildingScriptable : RuntimeScriptable<UpgradingBuildingData>;

public class UpgradingBuildingData
{
    /// <summary>The building that is upgraded.</summary>
    public BuildingSaveData? buildingSaveData { get; private set; }

    /// <summary>Closes the screen that led to the upgrade.</summary>
    public Action? callbackCloseFeature { get; private set; }

    /// <summary>Opened when the upgrade's screen closes; empty for the usual one.</summary>
    public string previousPageUpgrade { get; private set; } = "";

    /// <summary>The city doesn't celebrate the upgrade.</summary>
    public bool upgradeWithoutFeedback { get; private set; }

    public void SetSelectedSaveBuilding(BuildingSaveData? buildingSaveData, Action? callbackClose = null, string previousPageUpgrade = "", bool upgradeWithoutFeedback = false) =>
        (this.buildingSaveData, callbackCloseFeature, this.previousPageUpgrade, this.upgradeWithoutFeedback) =
            (buildingSaveData, callbackClose, previousPageUpgrade, upgradeWithoutFeedback);
}
