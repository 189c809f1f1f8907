namespace Bench;

/// <summary>Measures the speed and memory of the map with all its pins unlocked.</summary>
static class MapFigures
{
    const int Frames = 90;

    public static IEnumerable<Figure> All =>
    [
        new("map", "creating all pins of the map", "ms", 500, static () => MeasureOnMap(static (_, pinCreationTime) => pinCreationTime)),
        new("map", "frame time with all pins, at low quality", "ms", 33.3,
            static () => MeasureOnMap(static (runFrame, _) => BenchmarkGame.MeasureFrameTime(Frames, runFrame))),
        // 133 ms is the time of four processor cores for a thirtieth of a second. Unlike the frame time, it hardly depends on other programs.
        new("map", "processor time of such a frame, on all cores", "ms", 133,
            static () => MeasureOnMap(static (runFrame, _) => FigureRunner.MeasureProcessorTime(Frames, runFrame))),
        new("map", "bytes allocated in an idle frame of the map", "B", 0,
            static () => MeasureOnMap(static (runFrame, _) => FigureRunner.MeasureFrameAllocation(Frames, runFrame))),
    ];

    /// <param name="measure">Receives an action that runs a whole frame, and the milliseconds that it took to create the pins.</param>
    static double MeasureOnMap(Func<Action, double, double> measure)
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        SampleCity.EnsurePlayerExists();
        UnlockAllPins(GameData.Player);
        LoadCity(world);

        var map = world.Scenes.Find<MapController>()!;
        var pinCreationTime = FigureRunner.MeasureMilliseconds(() => map.InitializePins());
        HelperCore.GoToMap(skipsAnimation: true);
        WaitForAnimations(world);

        // the map's first drawn frames take longer, because they run code for the first time
        for (var frame = 0; frame < 60; frame++)
            RunFrame();
        return measure(RunFrame, pinCreationTime);

        void RunFrame() => FigureRunner.RunFrame(world, device);
    }

    static void LoadCity(World world)
    {
        world.Scenes.Register("city", static _ => CityScene.BuildScene());
        world.Scenes.Load("city");
        while (!GameData.City.isCityLoaded)
        {
            world.Step();
            world.EndFrame();
        }
    }

    /// <summary>Waits until the pins have been unlocked and the camera hasn't moved for 600 frames.</summary>
    static void WaitForAnimations(World world)
    {
        for (var idleFrames = 0; idleFrames < 600; idleFrames++)
        {
            world.Step();
            world.EndFrame();
            if (GameData.CityAnimation.IsRunning)
                idleFrames = 0;
        }
    }

    /// <summary>Unlocks and completes all pins for the player.</summary>
    static void UnlockAllPins(PlayerData player)
    {
        player.playerStatus.level = 60;
        foreach (var pin in GameData.MapPinSettings.gameplayPinsData)
            player.mapPinsData.AddMapPinStateData(new() { pinId = pin.id, hasCompletedGoals = true, isBought = true });
    }
}
