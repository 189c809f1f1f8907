namespace Vantor.RuntimeData;

/// <summary>The building whose upgrade is being shown or carried out.</summary>
public class UpgradingBuildingData
{
    public BuildingSaveData? buildingSaveData { get; private set; }

    /// <summary>The name of the page that opens after the upgrade popup is closed. If it is empty, the current page stays open.</summary>
    public string previousPageUpgrade { get; private set; } = "";

    /// <summary>Closes the page from which the player started the upgrade; null if it was started in the city.</summary>
    public Action? callbackCloseFeature { get; private set; }

    /// <summary>Whether a finished upgrade takes effect as soon as the player leaves the building's page.</summary>
    public bool forceUpgrade { get; private set; }

    /// <summary>Whether the upgrade is completed without an animation, because the player isn't looking at the city.</summary>
    public bool upgradeWithoutFeedback { get; private set; }

    /// <summary>Chooses the building that the upgrade popup shows.</summary>
    /// <param name="callbackClose">Closes the page from which the player starts the upgrade; null if the player starts it in the city.</param>
    /// <param name="previousPageUpgrade">The page that opens after the upgrade popup is closed. Null keeps the current page open.</param>
    public void SetSelectedSaveBuilding(BuildingSaveData? record,
        Action? callbackClose = null, string? previousPageUpgrade = null, bool upgradeWithoutFeedback = false)
    {
        buildingSaveData = record;
        callbackCloseFeature = callbackClose;
        this.previousPageUpgrade = previousPageUpgrade ?? "";
        this.upgradeWithoutFeedback = upgradeWithoutFeedback;
    }

    public void UpdateOnCityBuilding(Action? callbackClose) => callbackCloseFeature = callbackClose;

    public void UpdateSelectedSaveBuilding(BuildingSaveData? record) => buildingSaveData = record;

    public void ResetSelected()
    {
        SetSelectedSaveBuilding(null);
        forceUpgrade = false;
    }

    public void SetForceUpgrade() => forceUpgrade = true;

    public void ResetForceUpgrade() => forceUpgrade = false;

    public void CloseFeature() => callbackCloseFeature?.Invoke();
}

public class RuntimeUpgradingBuildingScriptable : RuntimeScriptable<UpgradingBuildingData>;
