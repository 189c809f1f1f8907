using Vantor.SceneLoading;

namespace Vantor;

/// <summary>Opens single parts of the game, without signing in or going there first. Used by benchmarks and by tests of one part.</summary>
public static class StandaloneScenes
{
    /// <summary>Registers a scene that contains only a city.</summary>
    /// <param name="preparePlayer">Changes the player's data before the city is built.</param>
    public static void RegisterCityScene(World world, string sceneName, Action<PlayerData> preparePlayer) => world.Scenes.Register(sceneName, _ =>
    {
        // adds a page controller, because popups need one to open
        new SceneObject("pages").Add<PagesController>();
        SampleCity.EnsurePlayerExists();
        preparePlayer(GameData.Player);
        CityScene.BuildScene();
        PersistentSystems.CreateAllSystems(new SceneObject("lasting systems"));
    });

    /// <summary>Loads a room's scene and opens one of its pages.</summary>
    public static void OpenInterior(World world, string sceneName, string pageName)
    {
        InProcessServer.GetOrCreate(world);
        Enter().Forget();

        async Task Enter()
        {
            var load = world.Scenes.Load(sceneName);
            while (!load.IsDone)
                await Wait.NextFrame();

            // loading a scene removes all other objects, so the systems are created afterwards, one frame before the page opens
            PersistentSystems.CreateAllSystems(new SceneObject("lasting systems"));
            await Wait.NextFrame();
            EventManager.Instance.DispatchEvent(new TriggerChangePage(pageName));
        }
    }

    /// <summary>Loads the interior of a building and opens its page.</summary>
    public static void OpenInterior(World world, BuildingType type, string variant = "") =>
        OpenInterior(world, RoomRegistry.GetSceneName(type, variant), BuildingPageRegistry.GetPageName(type, variant));
}
