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
        using var currentProcess = Process.GetCurrentProcess();
        var savedProcess = new SavedServerProcess(currentProcess.Id, currentProcess.StartTime.ToUniversalTime());
        AtomicFile.Write(GetFilePath(folder), JsonSerializer.SerializeToUtf8Bytes(savedProcess));
    }

    /// <summary>Returns the running process whose data is saved in a folder, or null if it has ended.</summary>
    public static Process? FindRunningProcess(string folder)
    {
        try
        {
            var text = AtomicFile.ReadTextIfExists(GetFilePath(folder));
            var savedProcess = text is null ? null : JsonSerializer.Deserialize<SavedServerProcess>(text);
            if (savedProcess is null)
                return null;

            var process = Process.GetProcessById(savedProcess.Id);
            if (savedProcess.HasSameStartTime(process))
                return process;

            process.Dispose();
            return null;
        }
        // the process has ended or belongs to another user, or process.json can't be read
        catch (Exception failure) when (failure is ArgumentException or InvalidOperationException
            or System.ComponentModel.Win32Exception or JsonException or StorageException)
        {
            return null;
        }
    }

    /// <summary>Checks whether a process with the saved id is still the saved one. The system may have given the same id to another process.</summary>
    bool HasSameStartTime(Process process)
    {
        var difference = process.StartTime.ToUniversalTime() - Started;
        return difference.Duration() < startTimeTolerance;
    }
}
