namespace Vantor.Server;

/// <summary>Lists the future times in a player's data, such as the end of a wait, and when each of them was saved.
/// If the system clock was ahead for a while, this shows which times were saved with the correct clock.</summary>
[PlayerRecord("KnownTimes")]
public sealed class ScheduledEventTimesRecord
{
    public List<ScheduledEventTime> times = [];

    /// <summary>Updates <see cref="times"/>: adds the future times in these database rows, and removes times that the rows no longer contain.</summary>
    internal void UpdateTimes(IEnumerable<DatabaseRow> rows, DateTime lastSaveTime)
    {
        var currentTimes = new HashSet<DateTime>();
        foreach (var row in rows)
            CollectTimes(row.Json!, currentTimes);

        times.RemoveAll(entry => !currentTimes.Contains(entry.time));

        var knownTimes = times.Select(static entry => entry.time);
        DateTime[] newTimes = [.. currentTimes.Except(knownTimes).Where(time => time > lastSaveTime).Order()];
        foreach (var newTime in newTimes)
            times.Add(new() { time = newTime, since = lastSaveTime });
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

    /// <summary>When the player's data with this time was saved.</summary>
    public DateTime since;
}
