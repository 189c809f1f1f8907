namespace Vantor;

/// <summary>
/// A list of components that control the city, such as its traffic. Features add theirs when the game starts. They are created whenever the city is loaded.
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
