using System.Diagnostics;

namespace Vantor.Web;

/// <summary>Identifies the server process that uses a folder. The server saves its process id there. If it hangs
/// after the game has ended, the game can end it at the next start.</summary>
public sealed record ServerProcessInfo(int Id, DateTime Started)
{
    static readonly TimeSpan startTimeTolerance = TimeSpan.FromSeconds(1);

    static string GetFilePath(string folder) => Path.Combine(folder, "process.json");

    public static void SaveCurrent(string folder)
    {
        using var self = Process.GetCurrentProcess();
        AtomicFile.Write(GetFilePath(folder), JsonSerializer.SerializeToUtf8Bytes(new ServerProcessInfo(self.Id, self.StartTime.ToUniversalTime())));
    }

    /// <summary>Returns the server process, or null if it has ended. The start time is compared, because
    /// the system may have given the id to another process.</summary>
    public static Process? FindProcess(string folder)
    {
        try
        {
            if (AtomicFile.ReadText(GetFilePath(folder)) is { } text && JsonSerializer.Deserialize<ServerProcessInfo>(text) is { } left)
            {
                var process = Process.GetProcessById(left.Id);
                if ((process.StartTime.ToUniversalTime() - left.Started).Duration() < startTimeTolerance)
                    return process;
                process.Dispose();
            }
        }
        // The process doesn't exist or belongs to another user, or the file is incomplete.
        catch (Exception failure) when (failure is ArgumentException or InvalidOperationException
            or System.ComponentModel.Win32Exception or JsonException or StorageException)
        {
        }
        return null;
    }
}
