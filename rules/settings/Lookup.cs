namespace Vantor;

/// <summary>Creates dictionaries for records that are often searched by their id.</summary>
static class Lookup
{
    /// <summary>If several records have the same id, the last one is used.</summary>
    public static Dictionary<string, T> ById<T>(IReadOnlyCollection<T> records, Func<T, string> id)
    {
        var table = new Dictionary<string, T>(records.Count);
        foreach (var record in records)
            table[id(record)] = record;
        return table;
    }
}
