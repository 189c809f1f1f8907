namespace Vantor.Server;

/// <summary>Lists the future times in a player's data, such as the end of a wait, and when each of them was saved.
/// If the system clock was ahead for a while, this shows which times were saved with the correct clock.</summary>
[PlayerRecord("KnownTimes")]
public sealed class ScheduledEventTimesRecord
{
    public List<ScheduledEventTime> times = [];

    /// <summary>Updates <see cref="times"/>: adds the times in these database rows that were in the future when the rows were saved, and removes times that the
    /// rows no longer contain.</summary>
    internal void UpdateTimes(IEnumerable<DatabaseRow> rows, DateTime saveTime)
    {
        var savedTimes = new HashSet<DateTime>();
        foreach (var row in rows)
            CollectTimes(row.Json!, savedTimes);

        times.RemoveAll(entry => !savedTimes.Contains(entry.time));

        var knownTimes = times.Select(static entry => entry.time);
        DateTime[] newFutureTimes = [.. savedTimes.Except(knownTimes).Where(time => time > saveTime).Order()];
        foreach (var newTime in newFutureTimes)
            times.Add(new() { time = newTime, since = saveTime });
    }

    /// <summary>Removes the times that were saved later than the given time.</summary>
    /// <param name="tolerance">Times that were saved less than this later stay.</param>
    internal void RemoveTimesSavedAfter(DateTime latestSave, TimeSpan tolerance) => times.RemoveAll(entry => entry.since - latestSave >= tolerance);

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
