namespace Vantor;

/// <summary>The screens on which buildings rise.</summary>
public sealed class UpgradesFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.Add(world, new(CityPages.Upgrade, UpgradeBuildingView.Build) { IsPopup = true, OtherScenes = [AuctionPages.Scene], OpensInRooms = true });
        ScenePages.Add(world, new(CityPages.UpgradeCompleted, UpgradeCompletedBuildingView.Build) { IsPopup = true });
    }
}
