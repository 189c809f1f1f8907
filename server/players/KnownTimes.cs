namespace Vantor.Server;

/// <summary>Stores since when each future time has been in the player's records. If the system clock was ahead for a while, this tells which times were set
/// before.</summary>
[PlayerRecord("KnownTimes")]
public sealed class KnownTimes
{
    public List<KnownTime> times = [];

    /// <summary>Adds the future times in these rows, and forgets times that no row contains any more.</summary>
    internal void Note(IEnumerable<Row> rows, DateTime last)
    {
        var standing = new HashSet<DateTime>();
        foreach (var row in rows)
            Collect(row.Json!, standing);
        times.RemoveAll(known => !standing.Remove(known.time));
        times.AddRange(standing.Where(time => time > last).Order().Select(time => new KnownTime { time = time, since = last }));
    }

    /// <summary>Collects all times from a record's JSON. Doesn't create the record, which would be slow, because this happens after each pause in
    /// play.</summary>
    static void Collect(byte[] json, HashSet<DateTime> times)
    {
        var reader = new Utf8JsonReader(json);
        while (reader.Read())
            if (reader.TokenType == JsonTokenType.String && reader.TryGetDateTime(out var time))
                times.Add(time);
    }
}

public sealed class KnownTime
{
    public DateTime time;
    public DateTime since;
}
