namespace Vantor.UI;

public static class UpgradeMarks
{
    /// <summary>Marks a button while the building that the player is in can rise.</summary>
    public static SceneObject MarksUpgrades(this SceneObject button)
    {
        var badge = button.Badge("!").Object.Parent!;
        button.Add<UpgradeBuildingNotification>(one => one.upgradeNotification = badge);
        return button;
    }
}
