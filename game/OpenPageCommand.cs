using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Vantor.App;

/// <summary>Opens the page or scene that the command line names. To reach a page, this command plays the game automatically.</summary>
public static class OpenPageCommand
{
    /// <param name="dataFolder">The folder with the player's data.</param>
    /// <param name="clockOffset">Difference between the player's clock and the system clock.</param>
    public static int RunAndGetExitCode(CommandLineOptions options, IDevice device, string dataFolder, TimeSpan clockOffset)
    {
        var clock = new ManualClock(DateTimeOffset.UtcNow + clockOffset);
        using var world = new World(clock);
        world.Window = device;
        world.Ui.ScreenSizeInPixels = new Vector2(device.Width, device.Height);
        using var speaker = options.PictureFile.Length == 0 ? new SoundDevice(world.Audio) : null;
        using var interrupted = EndGameOnInterrupt(world);
        var loop = new GameLoop(world, device);
        FeatureLoader.AddAllFeatures(world);

        var pageName = options.StartPageName;
        var isInGame = PageNavigator.GetPageNames(world).Contains(pageName);
        if (!isInGame && !PageNavigator.GetStandaloneSceneNames(world).Contains(pageName))
        {
            PrintKnownPages(world, unknownPageName: pageName);
            return 2;
        }

        // only the staff's tools can change the player's record for this page
        if (PageNavigator.FindPageRoute(pageName)?.PrepareTestPlayer is not null)
            QATools.QAToolsRequests.BecomeStaff();
        var progress = options.SamplePlayerProgress ?? SamplePlayerProgress.Full;
        using var start = isInGame ? GameStartUp.ConfigureAndStart(dataFolder, progress, clockOffset) : null;
        StringTables.Language = options.Language;
        world.GetSingleton<TestPaymentSettings>().NextPaymentResult = options.PaymentResult;

        var isOpen = isInGame
            ? TryGoToPage(new PageNavigator(world, clock), pageName, progress, start?.StartError)
            : TryLoadScene(world, loop, clock, pageName);
        if (!isOpen)
            return 1;

        if (options.PictureFile.Length == 0)
            RunInRealTime(loop, clock, maxFrameTime: TimeSpan.MaxValue, static () => true);
        else
        {
            // draws the saved picture in full resolution, even if that takes long
            DynamicResolution.Disable();
            var end = world.Time.RealSeconds + options.SecondsBeforePicture;

            // limits the time of a frame, because the game loop skips animation steps if a frame takes longer
            RunInRealTime(loop, clock, GameLoop.MaxGameTimePerFrame, () => world.Time.RealSeconds < end);
            loop.DrawFrame();
            device.CaptureScreenshot().Save(options.PictureFile);
        }

        return 0;
    }

    /// <summary>Lets an interrupt, such as Ctrl+C, end the game regularly instead of killing the process.</summary>
    static PosixSignalRegistration EndGameOnInterrupt(World world) => PosixSignalRegistration.Create(PosixSignal.SIGINT, signal =>
    {
        signal.Cancel = true;
        world.RequestEnd();
    });

    static void PrintKnownPages(World world, string unknownPageName)
    {
        var names = PageNavigator.GetPageNames(world).Union(PageNavigator.GetStandaloneSceneNames(world)).Order(StringComparer.OrdinalIgnoreCase);
        Console.WriteLine($"There is no page \"{unknownPageName}\". These pages exist:\n{string.Join('\n', names)}");
    }

    /// <summary>Starts the game and opens a page. If that fails, prints the reason and returns false.</summary>
    static bool TryGoToPage(PageNavigator navigator, string pageName, SamplePlayerProgress progress, Exception? startError)
    {
        try
        {
            if (startError is not null)
                throw startError;

            navigator.GoToPage(pageName);
            return true;
        }
        catch (PlayerNotReadyException) when (progress != SamplePlayerProgress.Full)
        {
            Console.WriteLine($"This player hasn't unlocked {pageName} yet. Use --player full.");
            return false;
        }
        catch (Exception failure)
        {
            var needsStackTrace = failure is not (StorageException or TimeoutException);
            var reason = needsStackTrace ? failure.ToString() : failure.Message;
            Console.WriteLine($"{pageName} could not be opened. {reason}");
            return false;
        }
    }

    static bool TryLoadScene(World world, GameLoop loop, ManualClock clock, string sceneName)
    {
        var loading = world.Scenes.Load(sceneName);
        while (!loading.IsDone)
        {
            clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            loop.RunFrame();
        }

        return loading.Failure is null;
    }

    /// <summary>Runs the game. Before each frame, moves its clock forward by the time that has passed since the previous one, but not by more than
    /// <paramref name="maxFrameTime"/>.</summary>
    static void RunInRealTime(GameLoop loop, ManualClock clock, TimeSpan maxFrameTime, Func<bool> shouldContinue)
    {
        var watch = Stopwatch.StartNew();
        var passedTime = TimeSpan.Zero;
        loop.Run(() =>
        {
            var frameTime = watch.Elapsed - passedTime;
            passedTime += frameTime;
            clock.Advance(frameTime > maxFrameTime ? maxFrameTime : frameTime);
            return shouldContinue();
        });
    }
}
