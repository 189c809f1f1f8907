namespace Vantor;

/// <summary>Writes all exceptions to a file that the player can send to the support.</summary>
public sealed class CrashReporter : IDisposable
{
    const long MaxFileBytes = 1024 * 1024;

    readonly string reportPath;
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
        this.reportPath = reportPath;
        Log.MessageWritten += Report;
    }

    public void Dispose() => Log.MessageWritten -= Report;

    void Report(LogLevel level, string text, Exception? failure)
    {
        if (failure is null)
            return;

        var report = CreateReport(text, failure);
        lock (fileLock)
        {
            try
            {
                AppendToFile(report);
            }
            catch (Exception fileError) when (fileError is IOException or UnauthorizedAccessException)
            {
                // nothing to do: the report file can't be written, and there is no other place for reports
            }
        }
    }

    /// <summary>Returns the text that is written to the file for an exception.</summary>
    string CreateReport(string text, Exception failure)
    {
        var report = new StringBuilder($"{DateTime.UtcNow:O} {Constants.VERSION} player {player.PlayerId}\n{text}\n");

        // the additional data of the exception and of those that have caused it, such as the text of a response
        for (var cause = failure; cause is not null; cause = cause.InnerException)
            foreach (DictionaryEntry entry in cause.Data)
                report.Append($"{entry.Key}: {entry.Value}\n");

        // an empty line separates two reports
        report.Append($"{failure}\n\n");
        return report.ToString();
    }

    /// <summary>Adds a report to the file. If the file has become too large, it is renamed first, and replaces the previous renamed file.</summary>
    void AppendToFile(string report)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(reportPath)!);
        if (File.Exists(reportPath) && new FileInfo(reportPath).Length > MaxFileBytes)
            File.Move(reportPath, reportPath + ".old", overwrite: true);
        File.AppendAllText(reportPath, report);
    }

    sealed class CrashReportPlayerId
    {
        public string PlayerId = "";
    }
}
