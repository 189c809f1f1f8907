namespace Vantor;

/// <summary>The components that run in the city's scene. Features add theirs when the game starts. They are created each time the scene is loaded.</summary>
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
