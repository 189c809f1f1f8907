using System.Diagnostics;

namespace Vantor.Web;

/// <summary>Identifies the server process that uses a data folder. It is saved in that folder.
/// If the process still runs after the game has ended, the game can end it at the next start.</summary>
public sealed record SavedServerProcess(int Id, DateTime Started)
{
    static readonly TimeSpan startTimeTolerance = TimeSpan.FromSeconds(1);

    static string GetFilePath(string folder) => Path.Combine(folder, "process.json");

    /// <summary>Saves the process id and the start time of the running program in a folder.</summary>
    public static void SaveCurrentProcess(string folder)
    {
        using var self = Process.GetCurrentProcess();
        AtomicFile.Write(GetFilePath(folder), JsonSerializer.SerializeToUtf8Bytes(new SavedServerProcess(self.Id, self.StartTime.ToUniversalTime())));
    }

    /// <summary>Returns the running process whose data is saved in a folder, or null if it has ended.
    /// The start time is compared, because the system may have given the same id to another process.</summary>
    public static Process? FindRunningProcess(string folder)
    {
        try
        {
            if (AtomicFile.ReadTextIfExists(GetFilePath(folder)) is { } text && JsonSerializer.Deserialize<SavedServerProcess>(text) is { } saved)
            {
                var process = Process.GetProcessById(saved.Id);
                if ((process.StartTime.ToUniversalTime() - saved.Started).Duration() < startTimeTolerance)
                    return process;
                process.Dispose();
            }
        }
        // These exceptions mean that the saved server process has ended or belongs to another user, or that process.json can't be read.
        catch (Exception failure) when (failure is ArgumentException or InvalidOperationException
            or System.ComponentModel.Win32Exception or JsonException or StorageException)
        {
        }

        return null;
    }
}
