namespace Vantor;

/// <summary>The systems that carry out what happens in the city. Features add theirs when the game begins; each loading of the scene makes them anew.</summary>
public sealed class CitySystems
{
    readonly OrderedDictionary<Type, Action<SceneObject>> systems = [];

    public static void Add<T>(World world) where T : Component, new() => world.Slot<CitySystems>().systems[typeof(T)] = static owner => owner.Add<T>();

    public void AddTo(SceneObject owner)
    {
        foreach (var add in systems.Values)
            add(owner);
    }
}
