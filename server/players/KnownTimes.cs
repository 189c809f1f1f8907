namespace Vantor.Server;

/// <summary>Since when the times that lie ahead stand in a player's records. After the machine's clock was ahead for a while, it tells what was set before.</summary>
[PlayerRecord("KnownTimes")]
public sealed class KnownTimes
{
    public List<KnownTime> times = [];

    /// <summary>Notes what lay ahead when something was saved last, and forgets what stands nowhere any more.</summary>
    internal void Note(IEnumerable<Row> rows, DateTime last)
    {
        var standing = new HashSet<DateTime>();
        foreach (var row in rows)
            Collect(row.Json!, standing);
        times.RemoveAll(known => !standing.Remove(known.time));
        times.AddRange(standing.Where(time => time > last).Order().Select(time => new KnownTime { time = time, since = last }));
    }

    /// <summary>Reads no more of a record than its times: this happens after each pause.</summary>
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
