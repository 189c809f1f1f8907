namespace Vantor.Server;

/// <summary>Gives access to one player's records by their types. Each record is read from the database at its first use. Changed records are found by
/// comparison, so operations don't have to report their changes.</summary>
/// <param name="seed">The seed of the player's random numbers, to make tests repeatable. Null gives different numbers at every start.</param>
/// <param name="sharedRecords">The records that all players of the server share.</param>
public sealed class Player(string id, GameDatabase database, int? seed = null, SharedRecords? sharedRecords = null)
{
    readonly Dictionary<Type, TrackedRecord> blocks = [];
    readonly HashSet<Type> inUse = [];
    readonly List<PlayerEvent> events = [];
    readonly Dictionary<string, Random> chances = [];

    public string Id => id;

    public Random Random { get; } = seed is { } known ? new(known) : Random.Shared;

    /// <summary>Returns the random generator for one purpose. Using it doesn't change the random numbers for other purposes.</summary>
    public Random GetRandom(string purpose) => seed is null ? Random.Shared
        : chances.TryGetValue(purpose, out var random) ? random : chances[purpose] = Server.RandomExtensions.CreateRandom($"{seed} {purpose}");

    public SharedRecords SharedRecords { get; } = sharedRecords ?? new(database);

    /// <summary>The mystery boxes that the current operation has opened. They are sent with its response.</summary>
    public List<MysteryBoxData> OpenedBoxes { get; } = [];

    /// <summary>True when the next payment is free. The payment then sets this back to false.</summary>
    internal bool IsNextPaymentFree { get; set; }

    /// <summary>The types of records in which the current operation has replaced goals, instead of only changing their progress. These records are sent as a
    /// whole.</summary>
    internal HashSet<Type> ReplacedGoalRecords { get; } = [];

    /// <summary>Returns a record in which the caller will replace goals, and adds its type to <see cref="ReplacedGoalRecords"/>.</summary>
    public T GetToReplaceGoals<T>() where T : class, new()
    {
        ReplacedGoalRecords.Add(typeof(T));
        return Get<T>();
    }

    /// <summary>Returns the player's record of this type, or a new one if there is none. Changes to it are saved.</summary>
    public T Get<T>() where T : class, new() => (T)Use(typeof(T)).Record;

    /// <summary>Returns the player's record of this type for reading only. This is faster than <see cref="Get"/>, but changes aren't saved.</summary>
    public T GetReadOnly<T>() where T : class, new() => (T)Find(typeof(T)).Record;

    /// <summary>Returns the player's records of these types, by the names under which they are stored; null if there are no types.</summary>
    internal Dictionary<string, object>? GetByStoredName(IEnumerable<Type> types) =>
        types.ToDictionary(RecordTypes.GetStoredName, type => Use(type).Record) is { Count: > 0 } records ? records : null;

    /// <summary>Replaces the player's records with the given JSON. The keys are the names under which the records are stored.</summary>
    internal void SetByStoredName(Dictionary<string, object> records)
    {
        foreach (var type in RecordTypes.SentByName)
            if (records.GetValueOrDefault(RecordTypes.GetStoredName(type)) is JsonElement json)
                Use(type).Record = json.Deserialize(type, GameJson.Options)!;
    }

    /// <summary>Replaces the player's record of this type.</summary>
    public void Set<T>(T record) where T : class, new() => Use(typeof(T)).Record = record;

    /// <summary>Returns the last saved state of another player, for reading only; null if no player has this id.</summary>
    public Player? ReadOtherPlayer(string otherId) => database.ReadRecord(otherId, RecordTypes.GetStoredName(typeof(NewPlayerFactory.AccountRecord))).Count > 0
        ? new(otherId, database, null, SharedRecords) : null;

    TrackedRecord Use(Type type)
    {
        inUse.Add(type);
        return Find(type);
    }

    TrackedRecord Find(Type type)
    {
        if (!blocks.TryGetValue(type, out var block))
            try
            {
                blocks[type] = block = new TrackedRecord(type, database.ReadRecord(id, RecordTypes.GetStoredName(type)));
            }
            catch (JsonException failure)
            {
                throw new StorageException(StorageError.Damaged, database.FilePath, failure);
            }
        return block;
    }

    /// <summary>When the player's records were last saved; null if that is unknown.</summary>
    internal DateTime? LastSaved { get => field ??= database.FindLastSaveTime(id); set; }

    /// <summary>Corrects the records after the system clock was set back. Times that were set while the clock was ahead are moved back too, so that no wait
    /// becomes longer.</summary>
    internal void CorrectFutureTimes(DateTime now)
    {
        if (LastSaved is not { } lastSave || (now - lastSave).Duration() < smallCorrection || now > lastSave && lastSave == noted)
            return;
        var futureTimes = Get<FutureTimesRecord>();
        if (now > lastSave)
        {
            // stores all known future times, because the system clock may just have been set forward, and may be set back later
            futureTimes.Update(ReadRows(typeof(BackupsRecord), typeof(FutureTimesRecord)), lastSave);
            noted = lastSave;
            return;
        }
        futureTimes.times.RemoveAll(time => time.since - now >= smallCorrection);
        var options = GameJson.Create();
        options.Converters.Add(new FutureTimeConverter(now, lastSave - now, [.. futureTimes.times.Select(static time => time.time)]));
        foreach (var type in RecordTypes.OfPlayers)
            if (type != typeof(BackupsRecord) && type != typeof(FutureTimesRecord)
                && database.ReadRecord(id, RecordTypes.GetStoredName(type)) is { Count: > 0 } rows)
                Use(type).Record = TrackedRecord.Read(type, rows, options);
    }

    /// <summary>The time of the save after which <see cref="FutureTimesRecord"/> was last updated.</summary>
    DateTime? noted;

    /// <summary>Smaller changes of the system clock are ignored, because clocks are often corrected by a few seconds.</summary>
    static readonly TimeSpan smallCorrection = TimeSpan.FromMinutes(1);

    /// <summary>Reports an event, which all features then handle.</summary>
    public void Report(PlayerEvent playerEvent) => events.Add(playerEvent);

    /// <summary>Returns the events that were reported since the last call.</summary>
    public PlayerEvent[] TakeEvents()
    {
        var taken = events.ToArray();
        events.Clear();
        return taken;
    }

    /// <summary>Returns the rows that differ from the database, by record type.</summary>
    internal Dictionary<Type, List<Row>> FindChanges()
    {
        var changes = new Dictionary<Type, List<Row>>();
        foreach (var type in inUse)
            if (blocks[type].FindChanges() is { Count: > 0 } rows)
                changes[type] = rows;
        return changes;
    }

    /// <summary>Returns all saved rows of the player, except those of the given record types.</summary>
    public List<Row> ReadRows(params ReadOnlySpan<Type> excludedTypes)
    {
        var rows = new List<Row>();
        foreach (var type in RecordTypes.OfPlayers)
            if (!excludedTypes.Contains(type))
                rows.AddRange(database.ReadRecord(id, RecordTypes.GetStoredName(type)));
        return rows;
    }

    /// <summary>Replaces the player's records with those in the given rows. Records without rows are reset. Records of the excluded types stay as they
    /// are.</summary>
    public void ReplaceRows(IEnumerable<Row> rows, params ReadOnlySpan<Type> excludedTypes)
    {
        var byName = rows.ToLookup(static row => row.Block);
        foreach (var type in RecordTypes.OfPlayers)
            if (!excludedTypes.Contains(type))
                Use(type).Record = TrackedRecord.Read(type, [.. byName[RecordTypes.GetStoredName(type)]]);
    }

    internal void MarkSaved(Dictionary<Type, List<Row>> changes)
    {
        foreach (var (type, rows) in changes)
            blocks[type].MarkSaved(rows);
        inUse.Clear();
    }

    /// <summary>Discards all changes that weren't saved.</summary>
    internal void DiscardChanges()
    {
        blocks.Clear();
        inUse.Clear();
        events.Clear();
        OpenedBoxes.Clear();
        ReplacedGoalRecords.Clear();
        LastSaved = noted = null;
    }
}
