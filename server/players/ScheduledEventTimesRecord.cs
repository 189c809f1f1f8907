namespace Vantor.Server;

/// <summary>Lists future times from the player's records, such as the end of a wait, and since when each of them is known. If the system clock was ahead and is
/// set back, the times that were known before the clock was ahead stay unchanged.</summary>
[PlayerRecord("KnownTimes")]
public sealed class ScheduledEventTimesRecord
{
    public List<ScheduledEventTime> times = [];

    /// <summary>Adds all future times in these database rows to the list, such as the end of a wait. Removes times from the list that no row contains any
    /// more.</summary>
    internal void UpdateTimes(IEnumerable<DatabaseRow> rows, DateTime lastSaveTime)
    {
        var currentTimes = new HashSet<DateTime>();
        foreach (var row in rows)
            CollectTimes(row.Json!, currentTimes);
        times.RemoveAll(entry => !currentTimes.Remove(entry.time));
        times.AddRange(currentTimes.Where(time => time > lastSaveTime).Order().Select(time => new ScheduledEventTime { time = time, since = lastSaveTime }));
    }

    /// <summary>Adds all times in a record's JSON to the set. It reads the JSON directly, because creating the record first would be slower.</summary>
    static void CollectTimes(byte[] json, HashSet<DateTime> times)
    {
        var reader = new Utf8JsonReader(json);
        while (reader.Read())
            if (reader.TokenType == JsonTokenType.String && reader.TryGetDateTime(out var time))
                times.Add(time);
    }
}

public sealed class ScheduledEventTime
{
    public DateTime time;
    public DateTime since;
}
