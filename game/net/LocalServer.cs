using System.Diagnostics;
using Engine;
using Oskel.Events;
using Vantor.Events;

namespace Vantor.Web;

/// <summary>The game server on this machine: started with the game, again whenever it dies, and ended with the game.</summary>
public sealed class LocalServer : Component
{
    const int triesBeforeWord = 3;

    static readonly TimeSpan startLimit = TimeSpan.FromSeconds(20);

    /// <summary>The program; the build places it beside the game.</summary>
    public string program = Path.Combine(AppContext.BaseDirectory, "server", OperatingSystem.IsWindows() ? "Server.exe" : "Server");

    /// <summary>Where it keeps the players.</summary>
    public string dataFolder = "";

    /// <summary>Which environments don't lead to it.</summary>
    public ServerAddresses addresses = new();

    Process? process;

    protected override void OnCreated() => KeepRunning().Forget();

    protected override void OnDestroyed() => process?.StandardInput.Close();

    async Task KeepRunning()
    {
        for (var failures = 0; !IsDestroyed; await Wait.Seconds(0.5f))
            try
            {
                using var server = process = Start();
                var address = await server.StandardOutput.ReadLineAsync().WaitAsync(startLimit);
                if (Uri.TryCreate(address, UriKind.Absolute, out _))
                {
                    failures = 0;
                    APIEndpoints.Use(addresses.With(address));
                }
                else
                    Report("it did not say where it answers");
                await server.WaitForExitAsync();
                if (!IsDestroyed)
                    Log.Error($"The game server ended with code {server.ExitCode}");
            }
            catch (Exception failure)
            {
                Report(failure.Message);
            }
            finally
            {
                process = null;
            }

        void Report(string reason)
        {
            Log.Error($"The game server can't be started: {reason}");
            if (++failures % triesBeforeWord == 0)
                EventManager.InstanceOrNone?.DispatchEvent(new TriggerPlayerDisconnected(0, $"The game server can't be started: {reason}"));
        }
    }

    Process Start()
    {
        var start = new ProcessStartInfo(program) { RedirectStandardInput = true, RedirectStandardOutput = true };
        // it ends when this game's end of its input closes, also when the game is killed
        start.ArgumentList.Add("--ends-with-input");
        if (dataFolder.Length > 0)
        {
            start.ArgumentList.Add("--data");
            start.ArgumentList.Add(dataFolder);
        }
        return Process.Start(start) ?? throw new InvalidOperationException("no process");
    }
}
