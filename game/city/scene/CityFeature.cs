namespace Vantor;

/// <summary>Registers the player's own city.</summary>
public sealed class CityFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.AddSystem<CitySelectSystem>(world);
        CitySystemRegistry.AddSystem<CityEditSystem>(world);
        CitySystemRegistry.AddSystem<CityCollectSystem>(world);
        CitySystemRegistry.AddSystem<CityUpgradeSystem>(world);
        CitySystemRegistry.AddSystem<CityBuildingStarterPage>(world);
        // added after CitySelectSystem, which restores the zoom when a close-up ends; a page that closes ends the close-up without restoring it
        CitySystemRegistry.AddSystem<CityScenePages>(world);
        PersistentSystems.AddSystem<PageDelayController>(world);
        ScenePages.AddPage(world, new(GenericBuildingMenu.PageName, GenericBuildingMenu.Build) { IsCreatedWithScene = true });
        ScenePages.AddPage(world, new(ComingSoonPopup.PageName, ComingSoonPopup.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(GenericErrorPopup.PageName, GenericErrorPopup.Build) { IsPopup = true });
        world.Scenes.Register(GameSceneNames.City, static _ => CityScene.BuildScene());
    }
}
