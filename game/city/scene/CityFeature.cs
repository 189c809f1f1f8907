namespace Vantor;

/// <summary>Adds the systems, the pages and the scene of the player's own city to the game.</summary>
public sealed class CityFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<CitySelectSystem>(world);
        CitySystemRegistry.RegisterSystem<CityEditSystem>(world);
        CitySystemRegistry.RegisterSystem<CityCollectSystem>(world);
        CitySystemRegistry.RegisterSystem<CityUpgradeSystem>(world);
        CitySystemRegistry.RegisterSystem<CityBuildingStarterPage>(world);

        // comes after CitySelectSystem, which must restore the camera's zoom before CityScenePages closes a page
        CitySystemRegistry.RegisterSystem<CityScenePages>(world);
        PersistentSystems.RegisterSystem<PageDelayController>(world);

        ScenePages.AddPage(world, new(FallbackBuildingMenu.PageName, FallbackBuildingMenu.Build) { IsCreatedInAdvance = true });
        ScenePages.AddPage(world, new(ComingSoonPopup.PageName, ComingSoonPopup.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(GenericErrorPopup.PageName, GenericErrorPopup.Build) { IsPopup = true });
        world.Scenes.Register(GameSceneNames.City, static _ => CityScene.BuildScene());
    }
}
