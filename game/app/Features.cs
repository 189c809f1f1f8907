namespace Vantor.App;

/// <summary>All parts of the game, found by themselves.</summary>
public static class Features
{
    public static void AddAllTo(World world)
    {
        foreach (var feature in Kinds.Make<IFeature>())
            feature.AddTo(world);
    }
}
