namespace Vantor;

/// <summary>
/// A list of components that run in the city, such as the one that manages parking spots. Features add theirs at the start. Each loaded city gets new ones.
/// </summary>
public sealed class CitySystems
{
    readonly OrderedDictionary<Type, Action<SceneObject>> systems = [];

    public static void Add<T>(World world) where T : Component, new() => world.GetSingleton<CitySystems>().systems[typeof(T)] = static owner => owner.Add<T>();

    public void CreateAll(SceneObject owner)
    {
        foreach (var add in systems.Values)
            add(owner);
    }
}
