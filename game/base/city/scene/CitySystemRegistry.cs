namespace Vantor;

/// <summary>
/// Lists the components that run in the city, such as the one that manages parking spots. Features add their components to the list when the game starts. Each
/// time a city is loaded, all of them are created.
/// </summary>
public sealed class CitySystemRegistry
{
    readonly OrderedDictionary<Type, Action<SceneObject>> systems = [];

    public static void RegisterSystem<T>(World world) where T : Component, new() =>
        world.GetSingleton<CitySystemRegistry>().systems[typeof(T)] = static owner => owner.Add<T>();

    public void CreateAllSystems(SceneObject owner)
    {
        foreach (var add in systems.Values)
            add(owner);
    }
}
