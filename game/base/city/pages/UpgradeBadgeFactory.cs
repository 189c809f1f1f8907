namespace Vantor.UI;

public static class UpgradeBadgeFactory
{
    /// <summary>Adds a badge to a button. It is only visible while the player meets the requirements for the selected building's next level.</summary>
    public static SceneObject AddUpgradeBadge(this SceneObject button)
    {
        var badge = button.AddExclamationBadge();
        button.Add<UpgradeBuildingNotification>(notification => notification.upgradeNotification = badge);
        return button;
    }
}
