namespace Vantor;

/// <summary>
/// A list of components that run in the city, such as the one that manages parking spots. Features add theirs at the start. Each loaded city gets new ones.
/// </summary>
public sealed class CitySystemRegistry
{
    readonly OrderedDictionary<Type, Action<SceneObject>> systems = [];

    public static void AddSystem<T>(World world) where T : Component, new() =>
        world.GetSingleton<CitySystemRegistry>().systems[typeof(T)] = static owner => owner.Add<T>();

    public void CreateAllSystems(SceneObject owner)
    {
        foreach (var add in systems.Values)
            add(owner);
    }
}
