namespace Vantor.Server;

/// <summary>One player's state as the operations see it: records found by type, read from the database at their first use.
/// What an operation changes in them is found afterwards; nobody has to say so.</summary>
public sealed class Player(string id, Store store)
{
    readonly Dictionary<Type, Block> blocks = [];
    readonly HashSet<Type> inUse = [];
    readonly List<Fact> facts = [];

    public string Id => id;

    /// <summary>The player's record of this type; a fresh one when there was none.</summary>
    public T Get<T>() where T : class, new() => (T)Use(typeof(T)).Record;

    /// <summary>Puts another record in the place of the player's.</summary>
    public void Set<T>(T record) where T : class, new() => Use(typeof(T)).Record = record;

    Block Use(Type type)
    {
        inUse.Add(type);
        if (!blocks.TryGetValue(type, out var block))
            blocks[type] = block = new Block(type, store.Read(id, type.Name));
        return block;
    }

    /// <summary>Tells what happened, for whoever counts such things.</summary>
    public void Report(Fact fact) => facts.Add(fact);

    /// <summary>What was reported since the last time.</summary>
    internal Fact[] TakeFacts()
    {
        var taken = facts.ToArray();
        facts.Clear();
        return taken;
    }

    /// <summary>What differs from the database, by record.</summary>
    internal Dictionary<Type, List<Row>> FindChanges()
    {
        var changes = new Dictionary<Type, List<Row>>();
        foreach (var type in inUse)
            if (blocks[type].FindChanges() is { Count: > 0 } rows)
                changes[type] = rows;
        return changes;
    }

    internal void Accept(Dictionary<Type, List<Row>> changes)
    {
        foreach (var (type, rows) in changes)
            blocks[type].Accept(rows);
        inUse.Clear();
    }

    /// <summary>Forgets everything that was not saved.</summary>
    internal void Reload()
    {
        blocks.Clear();
        inUse.Clear();
        facts.Clear();
    }
}
