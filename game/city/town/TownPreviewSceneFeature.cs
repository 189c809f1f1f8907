namespace Vantor;

/// <summary>Registers the model of the city as a separate scene for viewing.</summary>
public sealed class TownPreviewSceneFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register(TownBuilder.SceneName, static _ =>
    {
        var root = TownBuilder.BuildExampleCityWithCamera().Object;
        root.Add<InputPhysicsController>(static taps => taps.layerMask = HelperRaycast.GetLayerMask([LayerType.BUILDING]));
        root.Add<DynamicResolution>();
    });
}
