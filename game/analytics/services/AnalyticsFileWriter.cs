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
    bool isAllowed, isWriteScheduled, hasFailed;

    public void SetSendingAllowed(bool isAllowed)
    {
        if (this.isAllowed == isAllowed)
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

    public void SetUserProperties(IReadOnlyDictionary<string, object?> properties)
    {
        var changedProperties = new AnalyticsParameters();
        foreach (var (name, value) in properties)
            if (value is not null && !Equals(sentProperties.GetValueOrDefault(name), value))
                changedProperties.With(name, Convert.ToString(sentProperties[name] = value, CultureInfo.InvariantCulture));
        if (changedProperties.Count > 0)
            LogEvent("user_properties", changedProperties);
    }

    void ScheduleWrite()
    {
        if (!isAllowed || waitingLines.IsEmpty || Interlocked.Exchange(ref isWriteScheduled, true))
            return;
        timer ??= new(_ => WriteLines());
        timer.Change(writeDelay, Timeout.InfiniteTimeSpan);
    }

    void WriteLines()
    {
        lock (fileLock)
        {
            Volatile.Write(ref isWriteScheduled, false);
            try
            {
                AppendLines();
                hasFailed = false;
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                // logs only the first failure, because a full disk would cause one for each event
                if (!hasFailed)
                    Log.Warning($"The analytics file can't be written: {failure.Message}");
                hasFailed = true;
            }
        }
    }

    void AppendLines()
    {
        using var text = new MemoryStream();
        while (waitingLines.TryDequeue(out var line))
            AppendLines(line, text);
        if (text.Length == 0)
            return;

        if (new FileInfo(file) is { Exists: true, Length: > MaxFileBytes })
            File.Move(file, Path.ChangeExtension(file, ".old.jsonl"), overwrite: true);
        using var stream = new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.Read);

        // starts a new line if an interrupted game has left an incomplete one
        if (stream.Length > 0)
        {
            stream.Seek(-1, SeekOrigin.End);
            if (stream.ReadByte() != '\n')
                stream.WriteByte((byte)'\n');
        }

        text.WriteTo(stream);
    }

    static void AppendLines(EventLine line, MemoryStream text)
    {
        using (var json = new Utf8JsonWriter(text, jsonOptions))
        {
            json.WriteStartObject();
            json.WriteString("time", line.Time.UtcDateTime.ToString("yyyy-MM-dd'T'HH:mm:ss'Z'", CultureInfo.InvariantCulture));
            json.WriteString("session", line.Session);
            json.WriteString("name", line.Name);
            if (line.Data is { Count: > 0 })
            {
                json.WriteStartObject("data");
                foreach (var (key, value) in line.Data)
                    if (key != ReceiptParameter)
                        json.WriteString(key, value);
                json.WriteEndObject();
            }

            json.WriteEndObject();
        }

        text.WriteByte((byte)'\n');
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
