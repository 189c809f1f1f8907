namespace Vantor;

/// <summary>The screens on which buildings rise.</summary>
public sealed class UpgradesFeature : IFeature
{
    public void AddTo(World world)
    {
        CityScreens.AddPopup(world, "upgrade", UpgradeBuildingView.Build);
        CityScreens.AddPopup(world, "upgrade completed", UpgradeCompletedBuildingView.Build);
    }
}
