namespace Vantor;

/// <summary>What lives in the scene that stays loaded under all others: systems and screens that answer wherever the player is. Features add theirs when the game begins; each start makes them anew.</summary>
public sealed class LastingSystems
{
    /// <summary>Above the pages and popups of all scenes, below the screens of the start.</summary>
    public const int RewardsOrder = 105, TalkOrder = 107, GainsOrder = 110;

    readonly List<Action<SceneObject>> builders = [];

    public static void Add<T>(World world) where T : Component, new() => Add(world, static owner => owner.Add<T>());

    public static void Add(World world, Action<SceneObject> build)
    {
        // features say it again when the game starts afresh
        if (world.Slot<LastingSystems>().builders is var builders && !builders.Contains(build))
            builders.Add(build);
    }

    /// <summary>Builds all of them below an owner.</summary>
    public static void BuildAll(SceneObject owner) => owner.World.Slot<LastingSystems>().builders.ForEach(build => build(owner));
}
