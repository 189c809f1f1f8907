namespace Vantor.UI;

public static class UpgradeBadgeFactory
{
    /// <summary>Adds a badge to a button. The badge is only visible while the selected building can be upgraded.</summary>
    public static SceneObject AddUpgradeBadge(this SceneObject button)
    {
        var badge = button.AddNumberBadge("!").Object.Parent!;
        button.Add<UpgradeBuildingNotification>(notification => notification.upgradeNotification = badge);
        return button;
    }
}
