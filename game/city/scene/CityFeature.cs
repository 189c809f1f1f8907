namespace Vantor;

/// <summary>Registers the player's own city.</summary>
public sealed class CityFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CitySelectSystem>(world);
        CitySystems.Add<CityEditSystem>(world);
        CitySystems.Add<CityCollectSystem>(world);
        CitySystems.Add<CityUpgradeSystem>(world);
        CitySystems.Add<CityBuildingStarterPage>(world);
        PersistentSystems.Add<PageDelayController>(world);
        ScenePages.Add(world, new(SimpleBuildingMenu.PageName, SimpleBuildingMenu.Build) { IsCreatedWithScene = true });
        ScenePages.Add(world, new(ComingSoonPopup.PageName, ComingSoonPopup.Build) { IsPopup = true });
        ScenePages.Add(world, new(GenericErrorPopup.PageName, GenericErrorPopup.Build) { IsPopup = true });
        world.Scenes.Register(GameScenes.City, static _ => CityScene.Build());
    }
}
