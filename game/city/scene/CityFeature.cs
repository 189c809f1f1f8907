using Engine;
using Vantor.App;

namespace Vantor;

/// <summary>The player's own city.</summary>
public sealed class CityFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityCollectSystem>(world);
        CitySystems.Add<CityUpgradeSystem>(world);
        world.Scenes.Register(GameScenes.City, static _ =>
        {
            SampleCity.UseWithoutPlayer();
            CityScene.Build();
        });
    }
}
