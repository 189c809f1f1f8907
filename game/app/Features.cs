namespace Vantor.App;

/// <summary>All parts of the game, found by themselves in it and in its core.</summary>
public static class Features
{
    static readonly Type[] all =
    [
        .. typeof(IFeature).Assembly.GetTypes().Concat(typeof(Features).Assembly.GetTypes())
            .Where(static type => type is { IsClass: true, IsAbstract: false } && type.IsAssignableTo(typeof(IFeature)))
            .OrderBy(static type => type.FullName, StringComparer.Ordinal),
    ];

    public static void AddAllTo(World world)
    {
        foreach (var type in all)
            ((IFeature)Activator.CreateInstance(type)!).AddTo(world);
    }
}
