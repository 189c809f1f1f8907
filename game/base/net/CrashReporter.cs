namespace Vantor;

/// <summary>Writes all exceptions to a file that the player can send to the support.</summary>
public sealed class CrashReporter : IDisposable
{
    const long maxFileSize = 1024 * 1024;

    readonly string file;
    readonly Lock fileLock = new();

    // stored in a field, because exceptions come from all threads, but only the main thread may use World.Current
    readonly CrashReportPlayerId player = World.Current.GetSingleton<CrashReportPlayerId>();

    /// <summary>The player's id, which is part of every report.</summary>
    public static string PlayerId
    {
        get => World.Current.GetSingleton<CrashReportPlayerId>().PlayerId;
        set => World.Current.GetSingleton<CrashReportPlayerId>().PlayerId = value;
    }

    /// <summary>Starts writing reports. Dispose the object to stop it.</summary>
    public CrashReporter(string reportPath)
    {
        this.file = reportPath;
        Log.MessageWritten += Report;
    }

    public void Dispose() => Log.MessageWritten -= Report;

    void Report(LogLevel level, string text, Exception? failure)
    {
        if (failure is null)
            return;

        var report = new StringBuilder($"{DateTime.UtcNow:O} {Constants.VERSION} player {player.PlayerId}\n{text}\n");
        for (var inner = failure; inner is not null; inner = inner.InnerException)
            foreach (System.Collections.DictionaryEntry key in inner.Data)
                report.Append($"{key.Key}: {key.Value}\n");
        report.Append($"{failure}\n\n");
        lock (fileLock)
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                if (File.Exists(file) && new FileInfo(file).Length > maxFileSize)
                    File.Move(file, file + ".old", overwrite: true);
                File.AppendAllText(file, report.ToString());
            }
            catch (Exception full) when (full is IOException or UnauthorizedAccessException)
            {
                // nothing to do: the report file can't be written, and there is no other place for reports
            }
    }

    sealed class CrashReportPlayerId
    {
        public string PlayerId = "";
    }
}
