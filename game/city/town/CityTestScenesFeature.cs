namespace Vantor;

/// <summary>Registers the model of the city as a separate scene for viewing.</summary>
public sealed class CityTestScenesFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register(CityModelBuilder.SceneName, static _ =>
    {
        var root = CityModelBuilder.BuildExampleCityWithCamera().Object;
        root.Add<InputPhysicsController>(static taps => taps.layerMask = HelperRaycast.GetLayerMask([LayerType.BUILDING]));
        root.Add<DynamicResolution>();
    });
}
