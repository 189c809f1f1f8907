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
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, signal =>
        {
            signal.Cancel = true;
            world.RequestEnd();
        });
        var loop = new GameLoop(world, device);
        FeatureLoader.AddAllFeatures(world);
        var isInGame = PageNavigator.GetPageNames(world).Contains(options.StartPageName);
        if (!isInGame && !PageNavigator.GetStandaloneSceneNames(world).Contains(options.StartPageName))
        {
            var names = PageNavigator.GetPageNames(world).Union(PageNavigator.GetStandaloneSceneNames(world)).Order(StringComparer.OrdinalIgnoreCase);
            Console.WriteLine($"There is no page \"{options.StartPageName}\". These pages exist:\n{string.Join('\n', names)}");
            return 2;
        }

        if (PageNavigator.FindPageRoute(options.StartPageName)?.PrepareTestPlayer is not null)
            QATools.QAToolsRequests.BecomeStaff();
        using var start = isInGame ? GameStartUp.ConfigureAndStart(dataFolder, options.SamplePlayerProgress ?? SamplePlayerProgress.Full, clockOffset) : null;
        StringTables.Language = options.Language;
        world.GetSingleton<TestPaymentSettings>().NextPaymentResult = options.PaymentResult;
        var isOpen = isInGame ? GoToPage() : LoadScene();
        if (!isOpen)
            return 1;

        var watch = Stopwatch.StartNew();
        var passedTime = TimeSpan.Zero;
        if (options.PictureFile.Length == 0)
        {
            loop.Run(() =>
            {
                AdvanceClock();
                return true;
            });
            return 0;
        }

        // draws the saved picture in full resolution, even if that takes long
        DynamicResolution.Disable();
        var end = world.Time.RealSeconds + options.SecondsBeforePicture;
        loop.Run(() =>
        {
            AdvanceClock();
            return world.Time.RealSeconds < end;
        });
        loop.DrawFrame();
        device.CaptureScreenshot().Save(options.PictureFile);
        return 0;

        // moves the game's clock forward by the time since the previous frame
        void AdvanceClock()
        {
            var frameTime = watch.Elapsed - passedTime;
            passedTime += frameTime;

            // limits the time if a screenshot is taken, because the game loop skips animation steps if a frame takes longer
            var takesPicture = options.PictureFile.Length > 0;
            if (takesPicture && frameTime > GameLoop.MaxGameTimePerFrame)
                frameTime = GameLoop.MaxGameTimePerFrame;
            clock.Advance(frameTime);
        }

        bool GoToPage()
        {
            var progress = options.SamplePlayerProgress ?? SamplePlayerProgress.Full;
            try
            {
                if (start?.StartError is { } fault)
                    throw fault;

                new PageNavigator(world, clock).GoToPage(options.StartPageName);
                return true;
            }
            catch (PlayerNotReadyException) when (progress != SamplePlayerProgress.Full)
            {
                Console.WriteLine($"This player hasn't unlocked {options.StartPageName} yet. Use --player full.");
                return false;
            }
            catch (Exception failure)
            {
                var needsStackTrace = failure is not (StorageException or TimeoutException);
                var reason = needsStackTrace ? failure.ToString() : failure.Message;
                Console.WriteLine($"{options.StartPageName} could not be opened. {reason}");
                return false;
            }
        }

        bool LoadScene()
        {
            var loading = world.Scenes.Load(options.StartPageName);
            while (!loading.IsDone)
            {
                clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
                loop.RunFrame();
            }

            return loading.Failure is null;
        }
    }
}
