namespace Vantor;

/// <summary>Tables by id for records that are searched often.</summary>
static class Lookup
{
    /// <summary>Of two records with one id the later counts.</summary>
    public static Dictionary<string, T> ById<T>(IReadOnlyCollection<T> records, Func<T, string> id)
    {
        var table = new Dictionary<string, T>(records.Count);
        foreach (var record in records)
            table[id(record)] = record;
        return table;
    }
}
