namespace Vantor;

/// <summary>Keeps what went wrong in a file that the player can send: every exception with what is known of its circumstances.</summary>
public sealed class CrashReporter : IDisposable
{
    const long longestFile = 1024 * 1024;

    readonly string file;
    readonly Lock writing = new();

    // failures come from every thread, and none but its own may ask the world
    readonly Player player = World.Current.Slot<Player>();

    /// <summary>Who plays; stands in every report.</summary>
    public static string UserId
    {
        get => World.Current.Slot<Player>().Id;
        set => World.Current.Slot<Player>().Id = value;
    }

    sealed class Player
    {
        public string Id = "";
    }

    /// <summary>Listens to the log until it is disposed.</summary>
    public CrashReporter(string file)
    {
        this.file = file;
        Log.Written += Report;
    }

    public void Dispose() => Log.Written -= Report;

    void Report(LogLevel level, string text, Exception? failure)
    {
        if (failure is null)
            return;
        var report = new StringBuilder($"{DateTime.UtcNow:O} {Constants.VERSION} player {player.Id}\n{text}\n");
        for (var inner = failure; inner is not null; inner = inner.InnerException)
            foreach (System.Collections.DictionaryEntry key in inner.Data)
                report.Append($"{key.Key}: {key.Value}\n");
        report.Append($"{failure}\n\n");
        lock (writing)
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                if (File.Exists(file) && new FileInfo(file).Length > longestFile)
                    File.Move(file, file + ".old", overwrite: true);
                File.AppendAllText(file, report.ToString());
            }
            catch (Exception full) when (full is IOException or UnauthorizedAccessException)
            {
                // there is no better place to tell of it
            }
    }
}
