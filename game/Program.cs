using System.Diagnostics;
using System.Runtime.InteropServices;

var options = GameOptions.Read(args);
if (options.Fault is { } fault)
{
    Console.WriteLine(fault.Length == 0 ? GameOptions.Help : $"{fault}\n\n{GameOptions.Help}");
    return fault.Length == 0 ? 0 : 2;
}
using var device = WindowDevice.TryOpen("Vantor", options.Width, options.Height);
if (device is null)
    return 1;
device.Quality = options.Quality ?? device.Quality;
// the window is never black, not even before the first picture
device.Ground = Theme.TealBelow;
device.BeginFrame();
device.EndFrame();
if (Icons.Get("app") is { } icon)
    device.SetIcon(icon);

using var world = new World();
using var speaker = options.Picture.Length == 0 ? Speaker.TryOpen(world.Audio) : null;
using var reports = options.Page.Length == 0 ? StartUp.Begin(world, options.Data ?? StartUp.FolderOf(options.Player), options.Player ?? SampleProgress.New) : null;
Features.AddAllTo(world);
if (options is { Player: { } player, Page.Length: > 0 })
    SamplePlayer.Use(player);
StringTables.Language = options.Language;
var loop = new GameLoop(world, device);
var first = world.Scenes.Load(options.Page.Length > 0 ? options.Page : GameScenes.Splash);
while (!first.IsDone)
    loop.Frame();
if (first.Failure is not null)
    return 1;
loop.Frame();
var started = DateTime.Now - Process.GetCurrentProcess().StartTime;
Log.Info($"ready in {started.TotalMilliseconds:0} ms, {Environment.WorkingSet / (1024 * 1024)} MB");

if (options.Picture.Length == 0)
{
    // the system that closes down is a player who leaves: everything is saved
    using var closing = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal =>
    {
        signal.Cancel = true;
        world.RequestEnd();
    });
    loop.Run(static () => true);
    return 0;
}
// a saved picture is drawn in full size, however long that takes
DynamicResolution.Disable();
var end = world.Time.Real + options.After;
loop.Run(() => world.Time.Real < end);
loop.Draw();
device.Capture().Save(options.Picture);
return 0;
