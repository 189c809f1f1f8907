namespace Vantor.Server;

/// <summary>Stores since when each future time has been in the player's records. If the system clock was ahead for a while, this tells which times were set
/// before.</summary>
[PlayerRecord("KnownTimes")]
public sealed class FutureTimesRecord
{
    public List<FutureTime> times = [];

    /// <summary>Adds the future times in these rows, and forgets times that no row contains any more.</summary>
    internal void Update(IEnumerable<Row> rows, DateTime last)
    {
        var standing = new HashSet<DateTime>();
        foreach (var row in rows)
            CollectTimes(row.Json!, standing);
        times.RemoveAll(known => !standing.Remove(known.time));
        times.AddRange(standing.Where(time => time > last).Order().Select(time => new FutureTime { time = time, since = last }));
    }

    /// <summary>Collects all times from a record's JSON. Doesn't create the record, which would be slow, because this happens after each pause in
    /// play.</summary>
    static void CollectTimes(byte[] json, HashSet<DateTime> times)
    {
        var reader = new Utf8JsonReader(json);
        while (reader.Read())
            if (reader.TokenType == JsonTokenType.String && reader.TryGetDateTime(out var time))
                times.Add(time);
    }
}

public sealed class FutureTime
{
    public DateTime time;
    public DateTime since;
}
