using Vantor.SceneLoading;

namespace Vantor;

/// <summary>Opens single parts of the game without signing in or walking there, for benchmarks and for tests of one part.</summary>
public static class Alone
{
    /// <summary>Registers a scene that contains only a city.</summary>
    /// <param name="prepare">Changes the player's data before the city is built.</param>
    public static void AddCity(World world, string scene, Action<PlayerData> prepare) => world.Scenes.Register(scene, _ =>
    {
        // popups only open if a page controller exists
        new SceneObject("pages").Add<PagesController>();
        SampleCity.UseWithoutPlayer();
        prepare(Containers.Get<RuntimePlayerDataScriptable>().Data);
        CityScene.Build();
        LastingSystems.BuildAll(new SceneObject("lasting systems"));
    });

    /// <summary>Loads a room's scene and opens one of its pages.</summary>
    public static void EnterRoom(World world, string scene, string page)
    {
        LoneServer.Of(world);
        Enter().Forget();

        async Task Enter()
        {
            var load = world.Scenes.Load(scene);
            while (!load.IsDone)
                await Wait.NextFrame();
            LastingSystems.BuildAll(new SceneObject("lasting systems"));
            await Wait.NextFrame();
            EventManager.Instance.DispatchEvent(new TriggerChangePage(page));
        }
    }

    /// <summary>Loads the interior of a building and opens its page.</summary>
    public static void EnterRoom(World world, BuildingType type, string variant = "") => EnterRoom(world, Rooms.SceneOf(type, variant), Interiors.NameOf(type, variant));
}
