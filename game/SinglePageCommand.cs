using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Vantor.App;

/// <summary>Opens a single page of the game. Plays the game automatically up to that page, or loads the scene with that name.</summary>
public static class SinglePageCommand
{
    /// <param name="folder">The folder with the player's data.</param>
    /// <param name="clockOffset">Difference between the player's clock and the system clock.</param>
    public static int Show(GameOptions options, IDevice device, string folder, TimeSpan clockOffset)
    {
        var clock = new ManualClock(DateTimeOffset.UtcNow + clockOffset);
        using var world = new World(clock);
        world.Window = device;
        world.Ui.ScreenSize = new Vector2(device.Width, device.Height);
        using var speaker = options.Picture.Length == 0 ? SoundDevice.TryOpen(world.Audio) : null;
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, signal =>
        {
            signal.Cancel = true;
            world.RequestEnd();
        });
        var loop = new GameLoop(world, device);
        Features.AddAllTo(world);
        var isInGame = PageNavigator.GetPages(world).Contains(options.Page);
        if (!isInGame && !world.Scenes.Names.Contains(options.Page))
        {
            Console.WriteLine($"There is no page \"{options.Page}\". There are:\n{string.Join('\n', PageNavigator.GetPages(world).Union(world.Scenes.Names).Order(StringComparer.OrdinalIgnoreCase))}");
            return 2;
        }
        if (PageNavigator.FindRoute(options.Page)?.PreparePlayer is not null)
            QATools.QAToolsRequests.BecomeStaff();
        using var start = isInGame ? StartUp.Begin(folder, options.Player ?? SampleProgress.Full, clockOffset) : null;
        StringTables.Language = options.Language;
        world.GetSingleton<TestPaymentSettings>().NextResult = options.PaymentResult;
        if (!(isInGame ? GoToPage() : LoadScene()))
            return 1;

        var (watch, passedTime) = (Stopwatch.StartNew(), TimeSpan.Zero);
        if (options.Picture.Length == 0)
        {
            loop.Run(PassTime);
            return 0;
        }
        // draws the saved picture in full resolution, even if that takes long
        DynamicResolution.Disable();
        var end = world.Time.RealSeconds + options.After;
        loop.Run(() => PassTime() && world.Time.RealSeconds < end);
        loop.Draw();
        device.Capture().Save(options.Picture);
        return 0;

        bool PassTime()
        {
            var time = watch.Elapsed - passedTime;
            passedTime += time;
            // limits the time per frame, so that no animation step before the picture is skipped
            clock.Advance(options.Picture.Length > 0 && time > GameLoop.MaxFrameTime ? GameLoop.MaxFrameTime : time);
            return true;
        }

        bool GoToPage()
        {
            try
            {
                if (start!.Fault is { } fault)
                    throw fault;
                new PageNavigator(world, clock).Go(options.Page);
                return true;
            }
            catch (PlayerNotReadyException) when (options.Player is not (null or SampleProgress.Full))
            {
                Console.WriteLine($"This player hasn't come as far as {options.Page}. --player full has.");
                return false;
            }
            catch (Exception failure)
            {
                // for timeouts and storage errors, the message is enough; other exceptions are printed with their stack trace
                Console.WriteLine($"No way leads to {options.Page}. {(failure is StorageException or TimeoutException ? failure.Message : failure)}");
                return false;
            }
        }

        bool LoadScene()
        {
            var loading = world.Scenes.Load(options.Page);
            while (!loading.IsDone)
            {
                clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
                loop.RunFrame();
            }
            return loading.Failure is null;
        }
    }
}
