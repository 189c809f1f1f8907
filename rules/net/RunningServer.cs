using System.Diagnostics;

namespace Vantor.Web;

/// <summary>The process that serves a folder. It leaves its id there, so that the next game can end it if it hangs and has outlived its own.</summary>
public sealed record RunningServer(int Id, DateTime Started)
{
    static readonly TimeSpan startsDiffer = TimeSpan.FromSeconds(1);

    static string PathIn(string folder) => Path.Combine(folder, "process.json");

    public static void LeaveIdIn(string folder)
    {
        using var self = Process.GetCurrentProcess();
        WholeFile.Write(PathIn(folder), JsonSerializer.SerializeToUtf8Bytes(new RunningServer(self.Id, self.StartTime.ToUniversalTime())));
    }

    /// <summary>None when it has ended; an id is given to others afterwards.</summary>
    public static Process? FindIn(string folder)
    {
        try
        {
            if (WholeFile.ReadText(PathIn(folder)) is { } text && JsonSerializer.Deserialize<RunningServer>(text) is { } left)
            {
                var process = Process.GetProcessById(left.Id);
                if ((process.StartTime.ToUniversalTime() - left.Started).Duration() < startsDiffer)
                    return process;
                process.Dispose();
            }
        }
        // no such process, one of another user, or a file that was never finished
        catch (Exception failure) when (failure is ArgumentException or InvalidOperationException or System.ComponentModel.Win32Exception or JsonException or StorageFault)
        {
        }
        return null;
    }
}
