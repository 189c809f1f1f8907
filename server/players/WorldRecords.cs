namespace Vantor.Server;

/// <summary>The records that all players share, found by type and key. Changes are saved together with those of the player whose operation made them. The first
/// use in an operation waits until no other operation uses them.</summary>
public sealed class WorldRecords(Store store)
{
    readonly Lock one = new();

    /// <summary>All records of the types that were used so far, by their keys.</summary>
    readonly Dictionary<Type, Dictionary<string, Block>> kinds = [];

    readonly HashSet<(Type Kind, string Key)> inUse = [];

    /// <summary>Returns the record with this key; null if there is none.</summary>
    public T? Find<T>(string key) where T : class =>
        AllOf(typeof(T)).TryGetValue(key, out var block) && !block.IsGone ? (T)Use(block, key) : null;

    /// <summary>Returns the record with this key, or a new one if there is none.</summary>
    public T Get<T>(string key) where T : class, new()
    {
        var all = AllOf(typeof(T));
        if (!all.TryGetValue(key, out var block))
            all[key] = block = new Block(typeof(T), []);
        if (block.IsGone)
            (block.Record, block.IsGone) = (new T(), false);
        return (T)Use(block, key);
    }

    public void Delete<T>(string key) where T : class
    {
        if (!AllOf(typeof(T)).TryGetValue(key, out var block))
            return;
        Use(block, key);
        block.IsGone = true;
    }

    /// <summary>Returns all records of a type, for reading only. To change one, get it by its key.</summary>
    public IEnumerable<KeyValuePair<string, T>> All<T>() where T : class =>
        AllOf(typeof(T)).Where(static entry => !entry.Value.IsGone).Select(static entry => KeyValuePair.Create(entry.Key, (T)entry.Value.Record));

    object Use(Block block, string key)
    {
        inUse.Add((block.Record.GetType(), key));
        return block.Record;
    }

    Dictionary<string, Block> AllOf(Type kind)
    {
        if (!one.IsHeldByCurrentThread)
            one.Enter();
        if (!kinds.TryGetValue(kind, out var all))
            try
            {
                kinds[kind] = all = store.ReadWorld(StatedRecords.NameOf(kind)).GroupBy(static entry => entry.Key, static entry => entry.Row)
                    .ToDictionary(static rows => rows.Key, rows => new Block(kind, [.. rows]));
            }
            catch (JsonException failure)
            {
                throw new StorageFault(StorageTrouble.Damaged, store.Location, failure);
            }
        return all;
    }

    internal List<(string Key, Row Row)> FindChanges() =>
        [.. inUse.SelectMany(used => kinds[used.Kind][used.Key].FindChanges().Select(row => (used.Key, row)))];

    /// <summary>Updates the last saved rows, after these changes were written to the database.</summary>
    internal void Accept(List<(string Key, Row Row)> changes)
    {
        var byKey = changes.ToLookup(static change => (change.Row.Block, change.Key), static change => change.Row);
        foreach (var (kind, key) in inUse)
            if (kinds[kind][key].IsGone)
                kinds[kind].Remove(key);
            else
                kinds[kind][key].Accept(byKey[(StatedRecords.NameOf(kind), key)]);
        inUse.Clear();
    }

    /// <summary>Lets the next operation use the records, and discards changes that weren't saved.</summary>
    internal void Release()
    {
        if (!one.IsHeldByCurrentThread)
            return;
        foreach (var (kind, _) in inUse)
            kinds.Remove(kind);
        inUse.Clear();
        one.Exit();
    }
}
