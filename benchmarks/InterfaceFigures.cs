using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Bench;

/// <summary>Measures the speed and memory of the user interface, over the city and on full-screen pages, and the time until the player sees it.</summary>
static class InterfaceFigures
{
    const int CardCount = 60, PortraitSize = 50, PageCount = 150;

    static readonly Vector2 cardSize = new(96, 84);

    public static IEnumerable<Figure> All =>
    [
        new("interface", "time to draw the interface in an idle frame of the city", "ms", 0.5,
            static () => MeasureOverCity(static (runFrame, drawInterface) => FigureRunner.MeasureMedian(200, () =>
            {
                runFrame();
                return FigureRunner.MeasureMilliseconds(drawInterface);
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

    /// <param name="measure">Receives an action that runs a whole frame, and one that runs only the interface's part.</param>
    static double MeasureOverCity(Func<Action, Action, double> measure)
    {
        using var device = FigureRunner.OpenWindow();
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        world.Scenes.Load("hud");

        // waits until the interface has come to rest
        for (var frame = 0; frame < 150; frame++)
            RunWholeFrame();
        return measure(RunWholeFrame, () => world.Ui.Renderer.Draw(device));

        void RunWholeFrame() => FigureRunner.RunFrame(world, device);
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
            var hiddenPage = BuildPage(canvas);
            RunFrame(world, device);
            var openingTime = FigureRunner.MeasureMilliseconds(() =>
            {
                hiddenPage.Show();
                RunFrame(world, device);
            });
            hiddenPage.Object.Destroy();
            return openingTime;
        });
    }

    /// <summary>Opens each page of the kit scene by name, also pages that load data, are rebuilt, or belong to another scene. Returns the milliseconds of the
    /// longest frame of the slowest page.</summary>
    static double MeasureSecondOpening()
    {
        var device = new HeadlessDevice();
        var clock = new ManualClock();
        using var world = new World(clock, seed: 1);
        FeatureLoader.AddAllFeatures(world);
        world.Scenes.Load("kit");
        RunFrames();
        var pages = world.Scenes.Find<UIPagesController>()!;
        HideEverythingElse(pages.Object);
        var pageNames = pages.controlledPages.ConvertAll(static page => page.showOn[0]);
        return pageNames.Max(MeasurePage);

        double MeasurePage(string pageName)
        {
            // the first time isn't measured
            OpenAndClosePage(pageName);
            return FigureRunner.MeasureMedian(3, () => OpenAndClosePage(pageName));
        }

        // returns the milliseconds of the longest frame while the page opens
        double OpenAndClosePage(string pageName)
        {
            EventManager.Instance.DispatchEvent(new TriggerChangePage(pageName));
            var longestFrame = RunFrames();

            // closes the page, whether it has a back button or not
            GameData.Pages.GetBackButtonUI()?.OnBack();
            EventManager.Instance.DispatchEvent(new TriggerChangePage(pageState: ""));
            RunFrames();
            return longestFrame;
        }

        // returns the milliseconds of the longest frame
        double RunFrames() => Enumerable.Range(0, 200).Max(_ =>
        {
            clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            return FigureRunner.MeasureMilliseconds(() => RunFrame(world, device));
        });
    }

    /// <summary>Hides all objects of the scene except for this one, because they are animated all the time.</summary>
    static void HideEverythingElse(SceneObject visibleObject)
    {
        for (var current = visibleObject; current.Parent is { } parent; current = parent)
            foreach (var sibling in parent.Children.Where(child => child != current).ToArray())
                sibling.SetActive(false);
    }

    /// <summary>Returns the milliseconds of the longest step while a hundred rewards fly through the air.</summary>
    static double MeasureRewardAnimations()
    {
        var clock = new ManualClock();
        using var world = new World(clock, seed: 1);
        FeatureLoader.AddAllFeatures(world);
        world.Scenes.Load("hud");
        PersistentSystems.CreateAllSystems(new SceneObject("lasting"));

        // the first steps aren't measured, because they run code for the first time
        RunSteps(60);
        return FigureRunner.MeasureMedian(5, () =>
        {
            var coins = Enumerable.Range(1, 100).Select(static amount => new RewardValueData { rewardSubType = CurrencyType.SC, value = amount });
            EventManager.Instance.DispatchEvent(new TriggerRewardEvent([.. coins.Select(static reward => new ParticleRewardData(reward))]));
            return RunSteps(300);
        });

        // returns the milliseconds of the longest step
        double RunSteps(int count) => Enumerable.Range(0, count).Max(_ =>
        {
            clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            return FigureRunner.MeasureMilliseconds(world.Step);
        });
    }

    /// <summary>Returns the milliseconds that the city's scene needs to create its pages, if this many are registered.</summary>
    static double MeasureLoadingPages(int count) => FigureRunner.MeasureMedian(15, () =>
    {
        using var world = new World(seed: 1);
        for (var index = 0; index < count; index++)
            RegisterPage(world, $"page {index}", isPopup: index % 3 == 0);

        return FigureRunner.MeasureMilliseconds(() =>
        {
            using (world.DelayComponentCreation())
                new SceneObject("pages").Add<ScenePages>(static pages => pages.sceneName = GameSceneNames.City);
            world.Step();
        });
    });

    static void RegisterPage(World world, string name, bool isPopup) =>
        ScenePages.AddPage(world, new(name, canvas => BuildPage(canvas).ConvertToPage(name)) { IsPopup = isPopup });

    static void RunFrame(World world, IDevice device)
    {
        world.Step();
        device.BeginFrame();
        world.Ui.Renderer.Draw(device);
        world.EndFrame();
    }

    /// <summary>Builds a page with many cards. Each has a picture and a name.</summary>
    static AllInOneTransition BuildPage(SceneObject canvas) =>
        canvas.AddPanel("Finds", static panel => panel.AddGrid(cardSize, columns: 10, spacing: 8, AddCards), width: 1120).AddScaleAndFadeTransition();

    static void AddCards(SceneObject grid)
    {
        string[] models = ["reading_lamp", "acoustic_guitar", "grandfather_clock", "folding_camera", "royal_crown", "teddy_bear"];
        for (var index = 0; index < CardCount; index++)
        {
            var rarityColour = HelperConvertAndFormat.GetRarityColor((Rarity)(index % 5));
            var portrait = Icons.GetModelPicture(models[index % models.Length]);
            var name = $"Number {index + 1}";
            grid.AddCard(rarityColour, cardSize, card =>
            {
                card.AddPicture(portrait, PortraitSize).PinAt(Anchor.Top, size: new(PortraitSize), offset: new(0, -4));
                card.AddText(name, Theme.CardName).PinAt(Anchor.Bottom, size: new(88, 20), offset: new(0, 7));
            });
        }
    }

    /// <summary>Starts the game as a program, and returns the milliseconds until its first frame, as the game reports them.</summary>
    static double MeasureFirstFrame()
    {
        var folder = Directory.CreateTempSubdirectory("bench-");
        using var game = Process.Start(new ProcessStartInfo(GameExecutablePath, ["--data", folder.FullName]) { RedirectStandardOutput = true })!;
        try
        {
            return ReadStartTime(game.StandardOutput);
        }
        finally
        {
            game.Kill(entireProcessTree: true);
            game.WaitForExit();
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Waits until the game prints how many milliseconds its start has taken, and returns this number.</summary>
    static double ReadStartTime(StreamReader gameOutput)
    {
        while (gameOutput.ReadLine() is { } line)
        {
            var match = Regex.Match(line, @"ready in (\d+) ms");
            if (match.Success)
                return double.Parse(match.Groups[1].Value);
        }

        throw new InvalidOperationException("the game ended before");
    }

    /// <summary>Starts the game with a sample player, and returns the milliseconds until a screenshot of the city is saved.</summary>
    static double MeasureCityPicture() => FigureRunner.MeasureMilliseconds(static () =>
    {
        var picture = Path.GetTempFileName();
        string[] arguments = ["--player", "middle", "--picture", picture];
        using var game = Process.Start(new ProcessStartInfo(GameExecutablePath, arguments) { RedirectStandardOutput = true })!;
        game.StandardOutput.ReadToEnd();
        game.WaitForExit();

        var isSaved = new FileInfo(picture).Length > 0;
        File.Delete(picture);
        if (!isSaved)
            throw new InvalidOperationException("the game showed no town");
    });

    /// <summary>The path of the game's executable in the build folder. Its server lies beside it.</summary>
    static string GameExecutablePath => Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../../game/bin/Release/net10.0/Game"));
}
