namespace Vantor.Server;

/// <summary>One player's state as the operations see it: records found by type, read from the database at their first use.
/// What an operation changes in them is found afterwards; nobody has to say so.</summary>
/// <param name="seed">Of what operations draw from. Tests and measurements name one, so that everything comes the same way again.</param>
/// <param name="world">What belongs to nobody's record, shared by the players of one server.</param>
public sealed class Player(string id, Store store, int? seed = null, WorldRecords? world = null)
{
    readonly Dictionary<Type, Block> blocks = [];
    readonly HashSet<Type> inUse = [];
    readonly List<Fact> facts = [];
    readonly Dictionary<string, Random> chances = [];

    public string Id => id;

    public Random Chance { get; } = seed is { } known ? new(known) : Random.Shared;

    /// <summary>A chance apart: however much is drawn from it, everything else comes as it would have come.</summary>
    public Random ChanceOf(string about) => seed is null ? Random.Shared
        : chances.TryGetValue(about, out var chance) ? chance : chances[about] = Server.Chance.Of($"{seed} {about}");

    public WorldRecords World { get; } = world ?? new(store);

    /// <summary>The boxes that this operation gave; its answer carries them.</summary>
    public List<MysteryBoxData> OpenedBoxes { get; } = [];

    /// <summary>The next price is waived; then it is off again.</summary>
    internal bool PaysNothing { get; set; }

    /// <summary>The records of goals in which this operation changed more than their progress; its answer carries them whole.</summary>
    internal HashSet<Type> Renewed { get; } = [];

    /// <summary>The record, to put other goals into it or take some out.</summary>
    public T Renew<T>() where T : class, new()
    {
        Renewed.Add(typeof(T));
        return Get<T>();
    }

    /// <summary>The player's record of this type; a fresh one when there was none.</summary>
    public T Get<T>() where T : class, new() => (T)Use(typeof(T)).Record;

    /// <summary>The same for looking only: what is changed in it isn't saved, and comparing it costs nothing.</summary>
    public T Look<T>() where T : class, new() => (T)Find(typeof(T)).Record;

    /// <summary>Some of the player's records, by the names under which they are stored; none when there are none.</summary>
    internal Dictionary<string, object>? GetNamed(IEnumerable<Type> types) =>
        types.ToDictionary(StatedRecords.NameOf, type => Use(type).Record) is { Count: > 0 } records ? records : null;

    /// <summary>Puts records as they came in JSON in the place of the player's.</summary>
    internal void SetNamed(Dictionary<string, object> records)
    {
        foreach (var type in StatedRecords.Joining)
            if (records.GetValueOrDefault(StatedRecords.NameOf(type)) is JsonElement json)
                Use(type).Record = json.Deserialize(type, GameJson.Options)!;
    }

    /// <summary>Puts another record in the place of the player's.</summary>
    public void Set<T>(T record) where T : class, new() => Use(typeof(T)).Record = record;

    /// <summary>Another player as he was saved last. What is changed in him is lost; none for an id that nobody has.</summary>
    public Player? LookAt(string otherId) => store.Read(otherId, StatedRecords.NameOf(typeof(NewPlayers.Account))).Count > 0 ? new(otherId, store, null, World) : null;

    Block Use(Type type)
    {
        inUse.Add(type);
        return Find(type);
    }

    Block Find(Type type)
    {
        if (!blocks.TryGetValue(type, out var block))
            try
            {
                blocks[type] = block = new Block(type, store.Read(id, StatedRecords.NameOf(type)));
            }
            catch (JsonException failure)
            {
                throw new StorageFault(StorageTrouble.Damaged, store.Location, failure);
            }
        return block;
    }

    /// <summary>When something of the player was saved last.</summary>
    internal DateTime? LastSaved { get => field ??= store.FindLastTime(id); set; }

    /// <summary>After the machine's clock went back: what was set while it was ahead comes nearer by as much, so that nothing takes longer than it did.</summary>
    internal void FollowClock(DateTime now)
    {
        if (LastSaved is not { } last || (now - last).Duration() < smallCorrection || now > last && last == noted)
            return;
        var known = Get<KnownTimes>();
        if (now > last)
        {
            // it may be a pause, or the clock has jumped
            known.Note(ReadRows(typeof(Backups), typeof(KnownTimes)), last);
            noted = last;
            return;
        }
        known.times.RemoveAll(time => time.since - now >= smallCorrection);
        var options = GameJson.Create();
        options.Converters.Add(new EarlierTimes(now, last - now, [.. known.times.Select(static time => time.time)]));
        foreach (var type in StatedRecords.All)
            if (type != typeof(Backups) && type != typeof(KnownTimes) && store.Read(id, StatedRecords.NameOf(type)) is { Count: > 0 } rows)
                Use(type).Record = Block.Read(type, rows, options);
    }

    /// <summary>The last save after which the times ahead were noted.</summary>
    DateTime? noted;

    /// <summary>Clocks are always set by some seconds.</summary>
    static readonly TimeSpan smallCorrection = TimeSpan.FromMinutes(1);

    /// <summary>Tells what happened, for whoever counts such things.</summary>
    public void Report(Fact fact) => facts.Add(fact);

    /// <summary>What was reported since the last time.</summary>
    public Fact[] TakeFacts()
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

    /// <summary>Everything that is stored of the player, but the records named.</summary>
    public List<Row> ReadRows(params ReadOnlySpan<Type> without)
    {
        var rows = new List<Row>();
        foreach (var type in StatedRecords.All)
            if (!without.Contains(type))
                rows.AddRange(store.Read(id, StatedRecords.NameOf(type)));
        return rows;
    }

    /// <summary>Puts every record back to what some rows say, or to its beginning where they say nothing; the records named stay.</summary>
    public void ReplaceRows(IEnumerable<Row> rows, params ReadOnlySpan<Type> without)
    {
        var byName = rows.ToLookup(static row => row.Block);
        foreach (var type in StatedRecords.All)
            if (!without.Contains(type))
                Use(type).Record = Block.Read(type, [.. byName[StatedRecords.NameOf(type)]]);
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
        OpenedBoxes.Clear();
        Renewed.Clear();
        LastSaved = noted = null;
    }
}
