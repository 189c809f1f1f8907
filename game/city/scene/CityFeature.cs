namespace Vantor;

/// <summary>Registers the player's own city.</summary>
public sealed class CityFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<CitySelectSystem>(world);
        CitySystemRegistry.RegisterSystem<CityEditSystem>(world);
        CitySystemRegistry.RegisterSystem<CityCollectSystem>(world);
        CitySystemRegistry.RegisterSystem<CityUpgradeSystem>(world);
        CitySystemRegistry.RegisterSystem<CityBuildingStarterPage>(world);
        // added after CitySelectSystem, which restores the zoom when a close-up ends; a page that closes ends the close-up without restoring it
        CitySystemRegistry.RegisterSystem<CityScenePages>(world);
        PersistentSystems.RegisterSystem<PageDelayController>(world);
        ScenePages.AddPage(world, new(GenericBuildingMenu.PageName, GenericBuildingMenu.Build) { IsCreatedWithScene = true });
        ScenePages.AddPage(world, new(ComingSoonPopup.PageName, ComingSoonPopup.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(GenericErrorPopup.PageName, GenericErrorPopup.Build) { IsPopup = true });
        world.Scenes.Register(GameSceneNames.City, static _ => CityScene.BuildScene());
    }
}
