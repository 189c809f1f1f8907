namespace Vantor;

/// <summary>The player's own city.</summary>
public sealed class CityFeature : IFeature
{
    public void AddTo(World world)
    {
        // the first: it begins the scene with a fresh registry
        CitySystems.Add<CitySelectSystem>(world);
        CitySystems.Add<CityVisitSelectSystem>(world);
        CitySystems.Add<CityEditSystem>(world);
        CitySystems.Add<CityCollectSystem>(world);
        CitySystems.Add<CityUpgradeSystem>(world);
        CitySystems.Add<PageDelayController>(world);
        CitySystems.Add<ComingSoonSystem>(world);
        CityScreens.Add(world, "plain building", PlainBuildingMenu.Build);
        CityScreens.AddPopup(world, "coming soon", ComingSoonPopup.Build);
        world.Scenes.Register(GameScenes.City, static _ =>
        {
            SampleCity.UseWithoutPlayer();
            CityScene.Build();
        });
    }
}
