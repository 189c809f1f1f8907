using System.Diagnostics;
using System.Runtime.InteropServices;

// Some systems switch off the number formats of languages with this variable. .NET reads it when the first format is used.
Environment.SetEnvironmentVariable("DOTNET_SYSTEM_GLOBALIZATION_INVARIANT", null);
SystemErrorMessages.AttachToParentConsole();
Log.ConsoleShowsErrorsOnly = AppContext.TryGetSwitch("Vantor.IsPackage", out var isPackage) && isPackage;
var options = CommandLineOptions.Parse(args);
if (options.Error is { } fault)
{
    Console.WriteLine(fault.Length == 0 ? CommandLineOptions.HelpText : $"{fault}\n\n{CommandLineOptions.HelpText}");
    return fault.Length == 0 ? 0 : 2;
}
using var temporaryFolder = options is { StartPageName.Length: > 0, DataFolder: null } ? new TemporaryFolder() : null;
var folder = temporaryFolder?.FolderPath ?? GameStartUp.GetDataFolder(options.SamplePlayerProgress, options.DataFolder ?? GameStartUp.DefaultDataFolder);
var days = options.DaysToAdvanceClock == 0 && options.StartPageName.Length > 0
    ? PageNavigator.FindPageRoute(options.StartPageName)?.DaysSinceTestPlayerJoined ?? 0
    : options.DaysToAdvanceClock;
// true if the game starts with a sample player that doesn't exist yet
var isNewSamplePlayer = options is { StartPageName.Length: > 0 } or { SamplePlayerProgress: not (null or SamplePlayerProgress.New) }
    && !File.Exists(Path.Combine(folder, "identity.json"));
var until = options.AdvanceClockUntil.Length == 0 && days == 0 && isNewSamplePlayer
    ? ClockOffsetStorage.GetStartDayAndTimeForSamplePlayer(DateTime.UtcNow)
    : options.AdvanceClockUntil;
// The game's clock can be ahead of the system clock, but not for the real player, whose data is in the default folder.
if ((folder == GameStartUp.DefaultDataFolder ? TimeSpan.Zero : ClockOffsetStorage.CalculateNewClockOffset(folder, days, until, DateTime.UtcNow))
    is not { } clockOffset)
{
    Console.WriteLine($"This player's clock is already past {options.AdvanceClockUntil}");
    return 2;
}
// single pages, pictures and --size neither use nor change the stored state of the window
var remembersWindow = options is { StartPageName.Length: 0, PictureFile.Length: 0, HasWindowSize: false };
using var device = WindowDevice.TryOpen("Vantor", options.WindowWidth, options.WindowHeight,
    keepsSize: options.HasWindowSize || options.PictureFile.Length > 0, remembersWindow ? WindowStateStorage.Load(folder) : null);
if (device is null)
    return 1;
device.Quality = options.Quality ?? device.Quality;
// fills the window with a colour until the first frame is ready
device.BackgroundColour = Theme.TealBottom;
device.BeginFrame();
device.EndFrame();
if (Icons.Get("app") is { } icon)
    device.SetIcon(icon);

if (options.StartPageName.Length > 0)
    return OpenPageCommand.RunAndGetExitCode(options, device, folder, clockOffset);

using var world = new World(clockOffset == TimeSpan.Zero ? null : new OffsetClock(clockOffset));
using var speaker = options.PictureFile.Length == 0 ? new SoundDevice(world.Audio) : null;
// saves everything if another program or the terminal ends the game
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, EndGame);
using var terminalClosed = PosixSignalRegistration.Create(PosixSignal.SIGHUP, EndGame);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, EndGame);
using var start = GameStartUp.ConfigureAndStart(folder, options.SamplePlayerProgress ?? SamplePlayerProgress.New, clockOffset, options.NewPlayersGetTutorial);
if (remembersWindow)
    WindowStateStorage.SaveChanges(world, device);
FeatureLoader.AddAllFeatures(world);
options.TestAuction.EnterAuctionWhenCityLoads();
world.GetSingleton<TestPaymentSettings>().NextPaymentResult = options.PaymentResult;
StringTables.Language = options.Language;
var loop = new GameLoop(world, device);
var firstScene = world.Scenes.Load(start.StartError is null ? GameSceneNames.Splash : GameSceneNames.StartError);
while (!firstScene.IsDone)
    loop.RunFrame();
if (firstScene.Failure is not null)
    return 1;
loop.RunFrame();
var startDuration = DateTime.Now - Process.GetCurrentProcess().StartTime;
Log.Info($"ready in {startDuration.TotalMilliseconds:0} ms, {Environment.WorkingSet / (1024 * 1024)} MB");

if (options.PictureFile.Length == 0)
{
    loop.Run(static () => true);
    return 0;
}
// draws the saved picture in full resolution, even if that takes long
DynamicResolution.Disable();
var endTime = world.Time.RealSeconds + options.SecondsBeforePicture;
loop.Run(() => world.Time.RealSeconds < endTime);
loop.DrawFrame();
device.CaptureScreenshot().Save(options.PictureFile);
return 0;

void EndGame(PosixSignalContext signal)
{
    signal.Cancel = true;
    world.RequestEnd();
}
