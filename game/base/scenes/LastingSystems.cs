namespace Vantor;

/// <summary>What lives in the scene that stays loaded under all others: systems and screens that answer wherever the player is. Features add theirs when the game begins; each start makes them anew.</summary>
public sealed class LastingSystems
{
    /// <summary>Above the pages and popups of all scenes, below the screens of the start.</summary>
    public const int SpotlightOrder = 102, LiftedOrder = 103, GuidanceOrder = 104, RewardsOrder = 105, DialogOrder = 106, TalkOrder = 107, GainsOrder = 110;

    readonly List<Action<SceneObject>> builders = [];
    SceneObject? home, systems;

    public static void Add<T>(World world) where T : Component, new() => Add(world, static owner => owner.Add<T>());

    public static void Add(World world, Action<SceneObject> build)
    {
        // features say it again when the game starts afresh
        if (world.Slot<LastingSystems>().builders is var builders && !builders.Contains(build))
            builders.Add(build);
    }

    /// <summary>Builds all of them below an owner.</summary>
    public static void BuildAll(SceneObject owner)
    {
        var all = owner.World.Slot<LastingSystems>();
        all.home = owner;
        all.Build();
    }

    /// <summary>Takes new ones when the game begins again without leaving their scene: nothing of before is shown any more.</summary>
    public static void BuildAnew(World world)
    {
        var all = world.Slot<LastingSystems>();
        all.systems?.Destroy();
        if (all.home.OrNone() is not null)
            all.Build();
    }

    void Build()
    {
        systems = new SceneObject("systems", home);
        builders.ForEach(build => build(systems));
    }
}
