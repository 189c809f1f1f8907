namespace Vantor;

/// <summary>Registers the pages for upgrades.</summary>
public sealed class BuildingUpgradesFeature : IFeature
{
    /// <summary>Player level at which buildings get minor levels, the small upgrades within a building level.</summary>
    const int MinorLevelsUnlockLevel = 3;

    public void AddTo(World world)
    {
        ScenePages.AddPage(world, new(CityPages.UpgradePopup, UpgradeBuildingView.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(CityPages.UpgradeCompleted, UpgradeCompletedBuildingView.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(CityPages.CityUpgrades, CityUpgradesMenu.Build) { KeepsTopBar = true, CoversCity = true });
        CityMainPage.AddButton(world, CityPageArea.RightEdge, positionInArea: 110, AddUpgradesButton,
            static _ => GameData.PlayerStatus.level >= MinorLevelsUnlockLevel);
    }

    static void AddUpgradesButton(SceneObject column)
    {
        var button = column.AddScreenEdgeButton("tools", CityPanelFactory.GetCityText("upgrades"), static () => CityPages.OpenPage(CityPages.CityUpgrades));
        NotificationWithNumberTriggerComponent.AddToButton<UpgradeMenuNotificationTrigger>(button);
    }
}
