using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Bench;

/// <summary>Measures the speed and memory of the user interface, over the city and on full-screen pages, and the time until the player sees it.</summary>
static class InterfaceFigures
{
    const int CardCount = 60, PageCount = 150;

    public static IEnumerable<Figure> All =>
    [
        new("interface", "time to draw the interface in an idle frame of the city", "ms", 0.5,
            static () => MeasureOverCity(static (runFrame, drawInterface) => FigureRunner.MeasureMedian(200, () =>
            {
                runFrame();
                return MeasureMilliseconds(drawInterface);
            }))),
        new("interface", "bytes allocated in an idle frame of the city", "B", 0,
            static () => MeasureOverCity(static (runFrame, _) => FigureRunner.MeasureMedian(100, () =>
        {
            // takes the median, because the countdown in the top bar allocates memory in some frames
            var before = GC.GetAllocatedBytesForCurrentThread();
            runFrame();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }))),
        new("interface", $"opening a page of {CardCount} cards for the first time", "ms", 50, MeasureFirstOpening),
        new("interface", "longest frame while a page of the kit opens for the second time", "ms", 1000f / GameTime.StepsPerSecond, MeasureSecondOpening),
        new("interface", "longest step while a hundred rewards are animated at once", "ms", 16, MeasureRewardAnimations),
        new("interface", $"time that {PageCount} registered pages add to loading the city", "ms", 20,
            static () => MeasureLoadingPages(PageCount) - MeasureLoadingPages(0)),
        new("interface", "time from process start to the first frame", "ms", 2000, MeasureFirstFrame),
        new("interface", "time from process start to a picture of the city, with the server", "ms", 8000, MeasureCityPicture),
    ];

    static double MeasureMilliseconds(Action run)
    {
        var start = Stopwatch.GetTimestamp();
        run();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <param name="measure">Receives an action that runs a whole frame, and one that runs only the interface's part.</param>
    static double MeasureOverCity(Func<Action, Action, double> measure)
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        world.Scenes.Load("hud");
        var loop = new GameLoop(world, device);
        for (var frame = 0; frame < 150; frame++)
            Frame();
        return measure(Frame, () => world.Ui.Renderer.Draw(device));

        void Frame()
        {
            world.Step();
            loop.DrawFrame();
            device.EndFrame();
            world.EndFrame();
        }
    }

    /// <summary>Returns the milliseconds that it takes to open a page for the first time.</summary>
    static double MeasureFirstOpening()
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        var canvas = Canvas.Create("pages").Object;

        // takes the median, because the first pages run code for the first time
        return FigureRunner.MeasureMedian(9, () =>
        {
            var page = BuildPage(canvas);
            RunFrame(world, device);
            var taken = MeasureMilliseconds(() =>
            {
                page.DoTween(true);
                RunFrame(world, device);
            });
            page.Object.Destroy();
            return taken;
        });
    }

    /// <summary>Opens each page of the kit scene by name, also pages that load data, are rebuilt, or belong to another scene.</summary>
    static double MeasureSecondOpening()
    {
        var device = new HeadlessDevice();
        var clock = new ManualClock();
        using var world = new World(clock, seed: 1);
        FeatureLoader.AddAllFeatures(world);
        world.Scenes.Load("kit");
        RunFrames();
        var pages = world.Scenes.Find<UIPagesController>()!;

        // hides everything else in the scene, because it is animated all the time
        for (var current = pages.Object; current.Parent is { } parent; current = parent)
            foreach (var other in parent.Children.Where(other => other != current).ToArray())
                other.SetActive(false);
        return pages.controlledPages.ConvertAll(static page => page.showOn[0]).Max(page =>
        {
            OpenPage(page);
            return FigureRunner.MeasureMedian(3, () => OpenPage(page));
        });

        double OpenPage(string page)
        {
            EventManager.Instance.DispatchEvent(new TriggerChangePage(page));
            var longest = RunFrames();
            GameData.Pages.GetBackButtonUI()?.OnBack();
            EventManager.Instance.DispatchEvent(new TriggerChangePage(""));
            RunFrames();
            return longest;
        }

        double RunFrames() => Enumerable.Range(0, 200).Max(_ =>
        {
            clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            return MeasureMilliseconds(() => RunFrame(world, device));
        });
    }

    static double MeasureRewardAnimations()
    {
        var clock = new ManualClock();
        using var world = new World(clock, seed: 1);
        FeatureLoader.AddAllFeatures(world);
        world.Scenes.Load("hud");
        PersistentSystems.CreateAllSystems(new SceneObject("lasting"));
        RunSteps(60);
        return FigureRunner.MeasureMedian(5, () =>
        {
            EventManager.Instance.DispatchEvent(new TriggerRewardEvent(
                [.. Enumerable.Range(1, 100)
                    .Select(static amount => new ParticleRewardData(new RewardValueData { rewardSubType = CurrencyType.SC, value = amount }))]));
            return RunSteps(300);
        });

        double RunSteps(int steps) => Enumerable.Range(0, steps).Max(_ =>
        {
            clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            return MeasureMilliseconds(world.Step);
        });
    }

    static double MeasureLoadingPages(int count) => FigureRunner.MeasureMedian(15, () =>
    {
        using var world = new World(seed: 1);
        for (var index = 0; index < count; index++)
        {
            var name = $"page {index}";
            ScenePages.AddPage(world, new(name, canvas => BuildPage(canvas).ConvertToPage(name)) { IsPopup = index % 3 == 0 });
        }

        return MeasureMilliseconds(() =>
        {
            using (world.DelayComponentCreation())
                new SceneObject("pages").Add<ScenePages>(static pages => pages.sceneName = GameSceneNames.City);
            world.Step();
        });
    });

    static void RunFrame(World world, IDevice device)
    {
        world.Step();
        device.BeginFrame();
        world.Ui.Renderer.Draw(device);
        world.EndFrame();
    }

    static AllInOneTransition BuildPage(SceneObject canvas)
    {
        string[] models = ["reading_lamp", "acoustic_guitar", "grandfather_clock", "folding_camera", "royal_crown", "teddy_bear"];
        var page = canvas.AddPanel("Finds", panel => panel.AddGrid(new(96, 84), 10, 8, grid =>
        {
            for (var index = 0; index < CardCount; index++)
                grid.AddCard(HelperConvertAndFormat.GetRarityColor((Rarity)(index % 5)), new(96, 84), card =>
                {
                    card.AddPicture(Icons.GetPortrait(models[index % models.Length]), 50).PinAt(Anchor.Top, size: new(50), offset: new(0, -4));
                    card.AddText($"Number {index + 1}", Theme.CardName).PinAt(Anchor.Bottom, size: new(88, 20), offset: new(0, 7));
                });
        }), 1120);
        return page.AddScaleAndFadeTransition();
    }

    /// <summary>Starts the game as a program, and returns the milliseconds until its first frame, as the game reports them.</summary>
    static double MeasureFirstFrame()
    {
        var folder = Directory.CreateTempSubdirectory("bench-");
        using var game = Process.Start(new ProcessStartInfo(GameExecutablePath, ["--data", folder.FullName]) { RedirectStandardOutput = true })!;
        try
        {
            while (game.StandardOutput.ReadLine() is { } line)
                if (Regex.Match(line, @"ready in (\d+) ms") is { Success: true } match)
                    return double.Parse(match.Groups[1].Value);
            throw new InvalidOperationException("the game ended before");
        }
        finally
        {
            game.Kill(entireProcessTree: true);
            game.WaitForExit();
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Starts the game with a sample player, and returns the milliseconds until a screenshot of the city is saved.</summary>
    static double MeasureCityPicture() => MeasureMilliseconds(static () =>
    {
        var picture = Path.GetTempFileName();
        using var game = Process.Start(
            new ProcessStartInfo(GameExecutablePath, ["--player", "middle", "--picture", picture]) { RedirectStandardOutput = true })!;
        game.StandardOutput.ReadToEnd();
        game.WaitForExit();
        var isThere = new FileInfo(picture).Length > 0;
        File.Delete(picture);
        if (!isThere)
            throw new InvalidOperationException("the game showed no town");
    });

    /// <summary>The path of the game's executable in the build folder. Its server lies beside it.</summary>
    static string GameExecutablePath => Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../../game/bin/Release/net10.0/Game"));
}
