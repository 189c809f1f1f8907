namespace Vantor;

/// <summary>Creates dictionaries for records that are often searched by their id.</summary>
static class DictionaryFactory
{
    /// <summary>Returns a dictionary of the records by their id. If several records have the same id, it contains the last one.</summary>
    public static Dictionary<string, T> CreateDictionaryById<T>(IReadOnlyCollection<T> records, Func<T, string> getId)
    {
        var table = new Dictionary<string, T>(records.Count);
        foreach (var record in records)
            table[getId(record)] = record;
        return table;
    }
}
