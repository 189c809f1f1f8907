namespace Vantor;

/// <summary>Registers the model of the city as a separate scene for viewing.</summary>
public sealed class TownFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register(Town.SceneName, static _ =>
    {
        var home = Town.Build().Object;
        home.Add<InputPhysicsController>(static taps => taps.layerMask = HelperRaycast.GetLayerMask([LayerType.BUILDING]));
        home.Add<DynamicResolution>();
    });
}
