using Vantor.SceneLoading;

namespace Vantor;

/// <summary>Parts of the game that stand by themselves, without sign-in and the way there: for figures, and for tests that look at one part.</summary>
public static class Alone
{
    /// <summary>A city as a scene of its own.</summary>
    /// <param name="prepare">Changes the player before his city is built.</param>
    public static void AddCity(World world, string scene, Action<PlayerData> prepare) => world.Scenes.Register(scene, _ =>
    {
        // windows open only where somebody keeps the record of them
        new SceneObject("pages").Add<PagesController>();
        SampleCity.UseWithoutPlayer();
        prepare(Containers.Get<RuntimePlayerDataScriptable>().Data);
        CityScene.Build();
        LastingSystems.BuildAll(new SceneObject("lasting systems"));
    });

    /// <summary>Opens a room at one of its pages.</summary>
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

    /// <summary>The inside of a building.</summary>
    public static void EnterRoom(World world, BuildingType type, string variant = "") => EnterRoom(world, Rooms.SceneOf(type, variant), Interiors.NameOf(type, variant));
}
