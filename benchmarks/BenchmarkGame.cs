using System.Diagnostics;

namespace Bench;

/// <summary>Runs the whole game in a window at low quality, with its own server and a player who has already made progress.</summary>
sealed class BenchmarkGame(World world, ManualClock clock, WindowDevice device)
{
    const int FrameCount = 90;

    /// <summary>The time at which each measurement starts, in the middle of a league week.</summary>
    public static readonly DateTime StartTime = new(2030, 5, 8, 12, 0, 0, DateTimeKind.Utc);

    readonly GameLoop loop = new(world, device);

    public World World => world;

    public void Step()
    {
        clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
        Draw();
    }

    void Draw()
    {
        world.Step();
        loop.DrawFrame();
        device.EndFrame();
        world.EndFrame();
    }

    public void RunFrames(int frames = FrameCount)
    {
        for (; frames > 0; frames--)
            Step();
    }

    /// <summary>Opens a page and measures how long this takes.</summary>
    /// <returns>The milliseconds of computing time until the page is open. Animations don't count, because the clock is advanced without waiting.</returns>
    public double MeasureOpening(Action openPage, Func<bool> isOpen)
    {
        const int maxSteps = 3000;
        var start = Stopwatch.GetTimestamp();
        openPage();
        for (var step = 0; !isOpen(); step++)
        {
            if (step > maxSteps)
                throw new InvalidOperationException("the page never opened");

            clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            world.Step();
            world.EndFrame();
            WaitForTrackedTasks(world);
        }

        Step();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Waits until the server and other threads have finished the work that this step has started.</summary>
    public static void WaitForTrackedTasks(World world)
    {
        var pause = new SpinWait();
        while (world.PendingResultCount > 0)
        {
            pause.SpinOnce();
            world.RunContinuations();
        }
    }

    /// <summary>Measures frames while the player drags an object of this type back and forth.</summary>
    /// <param name="measure">Receives the number of frames and the action that runs one frame.</param>
    public double MeasureDragging<T>(Vector2 offset, Func<int, Action, double> measure) where T : Component =>
        MeasureDragging(world.Scenes.FindAll<T>().Find(static one => one.Object.IsActiveInHierarchy)!.Rect.WorldBounds.Centre, offset, measure);

    /// <summary>Measures frames while the player drags a finger back and forth.</summary>
    /// <param name="offset">The farthest distance of the finger from its start position.</param>
    /// <param name="measure">Receives the number of frames and the action that runs one frame.</param>
    public double MeasureDragging(Vector2 startPosition, Vector2 offset, Func<int, Action, double> measure)
    {
        world.Input.AddEvent(new InputEvent(InputKind.PointerDown, startPosition));
        var angle = 0f;
        return measure(FrameCount, MoveFingerAndRunFrame);

        void MoveFingerAndRunFrame()
        {
            angle += 0.05f;
            var distanceFraction = MathF.Abs(MathF.Sin(angle));
            world.Input.AddEvent(new InputEvent(InputKind.PointerMove, startPosition + offset * distanceFraction));
            Step();
        }
    }

    /// <summary>Returns the bytes that a typical frame allocates, after the page has come to rest.</summary>
    public double MeasureAllocation()
    {
        RunFrames();
        return FigureRunner.MeasureFrameAllocation(FrameCount, Draw);
    }

    /// <summary>Returns the median frame time in milliseconds.</summary>
    public static double MeasureFrameTime(int frames, Action frame) =>
        FigureRunner.MeasureMedian(frames, () => FigureRunner.MeasureMilliseconds(frame));

    /// <summary>Starts the game and its server, opens a page, and measures there.</summary>
    /// <param name="hoursAway">If this is greater than 0, the player has started the game once before, and returns after this many hours.</param>
    public static double MeasureOnPage(string page, Func<BenchmarkGame, double> measure,
        SamplePlayerProgress progress = SamplePlayerProgress.Full, double hoursAway = 0)
    {
        var folder = Directory.CreateTempSubdirectory("prepared-");
        var clock = new ManualClock(StartTime);
        var server = StartServer(folder.FullName, clock, progress);
        try
        {
            using var device = FigureRunner.OpenWindow();
            if (hoursAway > 0)
            {
                StartGame(clock, device, server.Address, folder.FullName, CityPages.Main).Dispose();
                clock.Advance(TimeSpan.FromHours(hoursAway));
            }

            using var world = StartGame(clock, device, server.Address, folder.FullName, page);
            var game = new BenchmarkGame(world, clock, device);
            game.RunFrames();
            return measure(game);
        }
        finally
        {
            StopServer(server);
            folder.Delete(recursive: true);
        }
    }

    public static GameServer StartServer(string folder, TimeProvider clock, SamplePlayerProgress progress)
    {
        var options = new ServerOptions
        {
            DataFolder = folder,
            ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"),
            Clock = clock,
            RandomSeed = 1,
            NewPlayerProgress = progress,
        };

        // another thread starts the server, while this one waits
        return Task.Run(() => GameServer.Start(options)).GetAwaiter().GetResult();
    }

    public static void StopServer(GameServer server) => Task.Run(async () => await server.DisposeAsync()).GetAwaiter().GetResult();

    /// <summary>Creates a new game that opens with the given page.</summary>
    public static World StartGame(ManualClock clock, IDevice device, Uri server, string folder, string page)
    {
        var world = new World(clock, seed: 1);
        world.Ui.ScreenSizeInPixels = new(device.Width, device.Height);
        DataFolder.FolderPath = folder;
        ConnectToServer(world, clock, server);

        FeatureLoader.AddAllFeatures(world);
        new PageNavigator(world, clock).GoToPage(page);
        return world;
    }

    /// <summary>Makes the game sign in to this server. The player's account is stored in the game's data folder.</summary>
    static void ConnectToServer(World world, ManualClock clock, Uri server)
    {
        APIEndpoints.SetAddresses(new ServerAddresses().WithDefaultAddress(server.ToString()));
        FirebaseController.Auth = new IdentityService(new ServerConnection(clock), DataFolder.GetFilePath("identity.json"));
        world.GetSingleton<PlatformServices>().Games = new LocalGamesService(DataFolder.GetFilePath("account"),
            static () => FirebaseController.Auth!.LastUsedAccountCredential);
    }
}
