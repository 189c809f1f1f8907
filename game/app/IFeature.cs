namespace Vantor.App;

/// <summary>One part of the game makes itself known: its scenes, pages, templates, containers. Every class of this kind is
/// found by itself, so a feature comes and goes with its folder.</summary>
public interface IFeature
{
    void AddTo(World world);
}

public static class Features
{
    static readonly Type[] all =
    [
        .. typeof(Features).Assembly.GetTypes()
            .Where(static type => type is { IsClass: true, IsAbstract: false } && type.IsAssignableTo(typeof(IFeature)))
            .OrderBy(static type => type.FullName, StringComparer.Ordinal),
    ];

    public static void AddAllTo(World world)
    {
        foreach (var type in all)
            ((IFeature)Activator.CreateInstance(type)!).AddTo(world);
    }
}
