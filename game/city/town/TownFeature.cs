namespace Vantor;

/// <summary>The model town as a scene of its own, to look at.</summary>
public sealed class TownFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register(Town.SceneName, static _ =>
    {
        var home = Town.Build().Object;
        home.Add<InputPhysicsController>(static taps => taps.layerMask = HelperRaycast.GetLayerMask([LayerType.BUILDING]));
        home.Add<DynamicResolution>();
    });
}
