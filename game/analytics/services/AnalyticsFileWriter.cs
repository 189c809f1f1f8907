using System.Collections.Concurrent;
using System.Text.Encodings.Web;

namespace Vantor.Analytics;

/// <summary>Writes analytics events to a file on this computer, as one JSON object per line. A background thread does the writing.</summary>
public sealed class AnalyticsFileWriter(string file, TimeProvider clock, Func<string> findSession) : IEventAnalyticsService, IDisposable
{
    const long MaxFileBytes = 8 << 20;

    /// <summary>The event parameter that proves a purchase. It is left out of the analytics file, because players may show that file to others.</summary>
    const string ReceiptParameter = "store_transaction_id";

    static readonly TimeSpan writeDelay = TimeSpan.FromSeconds(0.5), maxQuitDelay = TimeSpan.FromSeconds(0.5);

    static readonly JsonWriterOptions jsonOptions = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly ConcurrentQueue<EventLine> waitingLines = new();
    readonly Dictionary<string, object?> sentProperties = [];
    readonly Lock fileLock = new();
    Timer? timer;
    bool isAllowed, isWriteScheduled, isFailureLogged;

    /// <summary>Allows writing once the player has agreed. Events wait until then.</summary>
    public void SetSendingAllowed(bool isAllowed)
    {
        if (isAllowed == this.isAllowed)
            return;

        this.isAllowed = isAllowed;
        ScheduleWrite();
    }

    public void LogEvent(string name, AnalyticsParameters? parameters)
    {
        waitingLines.Enqueue(new(clock.GetUtcNow(), findSession(), name, parameters));
        ScheduleWrite();
    }

    /// <summary>Does nothing, because the player's ID is also one of the user properties, which are written anyway.</summary>
    public void SetUserId(string id) { }

    /// <summary>Writes those properties that have changed, as one event.</summary>
    public void SetUserProperties(IReadOnlyDictionary<string, object?> properties)
    {
        var changedProperties = new AnalyticsParameters();
        foreach (var (name, value) in properties)
        {
            var hasChanged = value is not null && !Equals(value, sentProperties.GetValueOrDefault(name));
            if (!hasChanged)
                continue;

            sentProperties[name] = value;
            changedProperties.With(name, Convert.ToString(value, CultureInfo.InvariantCulture));
        }

        if (changedProperties.Count > 0)
            LogEvent("user_properties", changedProperties);
    }

    /// <summary>Writes the waiting events a moment later, so that events which follow each other are written together.</summary>
    void ScheduleWrite()
    {
        if (!isAllowed || waitingLines.IsEmpty)
            return;

        var wasScheduled = Interlocked.Exchange(ref isWriteScheduled, true);
        if (wasScheduled)
            return;

        timer ??= new(_ => WriteLines());
        timer.Change(writeDelay, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Writes all waiting events to the file. Called on a background thread.</summary>
    void WriteLines()
    {
        lock (fileLock)
        {
            // events that arrive from now on schedule another write
            Volatile.Write(ref isWriteScheduled, false);
            try
            {
                AppendLines();
                isFailureLogged = false;
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                // logs only the first failure, because a full disk would cause one for each event
                if (!isFailureLogged)
                    Log.Warning($"The analytics file can't be written: {failure.Message}");
                isFailureLogged = true;
            }
        }
    }

    /// <summary>Adds one line for each waiting event at the end of the file.</summary>
    void AppendLines()
    {
        using var newLines = new MemoryStream();
        while (waitingLines.TryDequeue(out var line))
        {
            using (var json = new Utf8JsonWriter(newLines, jsonOptions))
                WriteEvent(line, json);
            newLines.WriteByte((byte)'\n');
        }

        if (newLines.Length == 0)
            return;

        RenameFileIfTooLarge();
        using var stream = new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.Read);
        GoToStartOfNewLine(stream);
        newLines.WriteTo(stream);
    }

    /// <summary>Keeps a large file under another name, so that a new one begins. An older file with that name is replaced.</summary>
    void RenameFileIfTooLarge()
    {
        var currentFile = new FileInfo(file);
        if (currentFile.Exists && currentFile.Length > MaxFileBytes)
            File.Move(file, Path.ChangeExtension(file, ".old.jsonl"), overwrite: true);
    }

    /// <summary>Moves to the end of the file. Starts a new line there if an interrupted game has left an incomplete one.</summary>
    static void GoToStartOfNewLine(FileStream stream)
    {
        if (stream.Length == 0)
            return;

        stream.Seek(-1, SeekOrigin.End);
        var lastByte = stream.ReadByte();
        if (lastByte != '\n')
            stream.WriteByte((byte)'\n');
    }

    static void WriteEvent(EventLine line, Utf8JsonWriter json)
    {
        json.WriteStartObject();
        json.WriteString("time", line.Time.UtcDateTime.ToString("yyyy-MM-dd'T'HH:mm:ss'Z'", CultureInfo.InvariantCulture));
        json.WriteString("session", line.Session);
        json.WriteString("name", line.Name);
        if (line.Data is { Count: > 0 })
        {
            // leaves out receipts, because players may show the file to others
            json.WriteStartObject("data");
            foreach (var (key, value) in line.Data)
                if (key != ReceiptParameter)
                    json.WriteString(key, value);
            json.WriteEndObject();
        }

        json.WriteEndObject();
    }

    /// <summary>Writes the remaining events. Waits only a short time, so that the game can end.</summary>
    public void Dispose()
    {
        timer?.Dispose();
        if (isAllowed)
            Task.Run(WriteLines).Wait(maxQuitDelay);
    }

    readonly record struct EventLine(DateTimeOffset Time, string Session, string Name, IReadOnlyDictionary<string, string?>? Data);
}
