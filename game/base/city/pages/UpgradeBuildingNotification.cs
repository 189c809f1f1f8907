namespace Vantor;

/// <summary>Shows a badge as long as the player meets the requirements for the selected building's next level.</summary>
public class UpgradeBuildingNotification : Component
{
    public SceneObject upgradeNotification = null!;

    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => CheckForUpgradeNotification());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => CheckForUpgradeNotification();

    void CheckForUpgradeNotification() =>
        upgradeNotification.SetActive(HelperCity.GetHasMajorUpgradeNotification(GameData.SelectedBuilding, GameData.PlayerStatus));
}
