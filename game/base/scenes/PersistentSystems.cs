namespace Vantor;

/// <summary>The systems and screens in the scene that always stays loaded. Features add their systems when the game starts.</summary>
public sealed class PersistentSystems
{
    /// <summary>The drawing order of the screens in this scene: above the pages and popups of all scenes, below the screens of the game's start.</summary>
    public const int SpotlightSortOrder = 102, HighlightedObjectSortOrder = 103, GuidanceSortOrder = 104,
        RewardsSortOrder = 105, DialogSortOrder = 107, CharacterDialogSortOrder = 109, FlyingRewardsSortOrder = 111;

    readonly List<Action<SceneObject>> systemBuilders = [];
    SceneObject? parent, systems;

    /// <summary>Adds a component that is created on the common object of all systems when the game starts.</summary>
    public static void RegisterSystem<T>(World world) where T : Component, new() => RegisterSystem(world, static owner => owner.Add<T>());

    /// <param name="createSystem">Creates the system as a component or a child of the given object.</param>
    public static void RegisterSystem(World world, Action<SceneObject> createSystem)
    {
        // ignores a system that a feature adds again when the game restarts
        var builders = world.GetSingleton<PersistentSystems>().systemBuilders;
        if (!builders.Contains(createSystem))
            builders.Add(createSystem);
    }

    /// <summary>Creates all systems that were registered with RegisterSystem. Their objects become descendants of the owner.</summary>
    public static void CreateAllSystems(SceneObject owner)
    {
        var persistentSystems = owner.World.GetSingleton<PersistentSystems>();
        persistentSystems.parent = owner;
        persistentSystems.CreateSystems();
    }

    /// <summary>Destroys all systems and creates them again. Called when the game restarts while the scene of these systems stays loaded.</summary>
    public static void RecreateAllSystems(World world)
    {
        var persistentSystems = world.GetSingleton<PersistentSystems>();
        persistentSystems.systems?.Destroy();

        var isSceneLoaded = persistentSystems.parent.NullIfDestroyed() is not null;
        if (isSceneLoaded)
            persistentSystems.CreateSystems();
    }

    void CreateSystems()
    {
        systems = new SceneObject("systems", parent);
        systemBuilders.ForEach(build => build(systems));
    }
}
