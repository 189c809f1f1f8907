namespace Vantor.App;

/// <summary>Finds all features of the game and adds them.</summary>
public static class FeatureLoader
{
    public static void AddAllFeatures(World world)
    {
        foreach (var feature in ImplementationFinder.CreateAll<IFeature>())
            feature.AddTo(world);
    }
}
