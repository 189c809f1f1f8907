namespace Vantor;

/// <summary>Registers the pages for upgrades.</summary>
public sealed class UpgradesFeature : IFeature
{
    /// <summary>Player level at which buildings get minor levels.</summary>
    const int MinorLevelsUnlockLevel = 3;

    public void AddTo(World world)
    {
        ScenePages.Add(world, new(CityPages.Upgrade, UpgradeBuildingView.Build) { IsPopup = true });
        ScenePages.Add(world, new(CityPages.UpgradeCompleted, UpgradeCompletedBuildingView.Build) { IsPopup = true });
        ScenePages.Add(world, new(CityPages.Upgrades, CityUpgradesMenu.Build) { KeepsTopBar = true, CoversCity = true });
        CityMainPage.AddButton(world, CityPageArea.Right, 110, static column =>
            NotificationWithNumberTriggerComponent.AddTo<UpgradeMenuNotificationTrigger>(column.EdgeButton("tools", CityPanels.CityText("upgrades"),
                static () => CityPages.Open(CityPages.Upgrades))),
            static _ => DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level >= MinorLevelsUnlockLevel);
    }
}
