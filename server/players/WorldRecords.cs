namespace Vantor.Server;

/// <summary>The records that belong to no player. An operation finds one by its kind and key; what it changes is saved together
/// with its player. Whoever asks for any waits until the operation before him has saved.</summary>
public sealed class WorldRecords(Store store)
{
    readonly Lock one = new();

    /// <summary>All records of each kind that was asked for.</summary>
    readonly Dictionary<Type, Dictionary<string, Block>> kinds = [];

    readonly HashSet<(Type Kind, string Key)> inUse = [];

    /// <summary>The record with this key; null when there is none.</summary>
    public T? Find<T>(string key) where T : class =>
        AllOf(typeof(T)).TryGetValue(key, out var block) && !block.IsGone ? (T)Use(block, key) : null;

    /// <summary>The record with this key; a fresh one when there was none.</summary>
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

    /// <summary>All of a kind, to look at. Whoever changes one asks for it by its key.</summary>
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

    /// <summary>The database has taken these changes.</summary>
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

    /// <summary>Lets the next operation in; what this one has not saved is forgotten.</summary>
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
