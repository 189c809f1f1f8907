namespace Vantor.Server;

/// <summary>Gives access to one player's records by their types. Each record is read from the database at its first use. Changed records are found by
/// comparison, so operations don't have to report their changes.</summary>
/// <param name="seed">The seed of the player's random numbers, to make tests repeatable. Null gives different numbers at every start.</param>
/// <param name="sharedRecords">The records that all players of the server share.</param>
public sealed class Player(string id, GameDatabase database, int? seed = null, SharedRecords? sharedRecords = null)
{
    readonly Dictionary<Type, TrackedRecord> records = [];
    readonly HashSet<Type> usedTypes = [];
    readonly List<PlayerEvent> events = [];
    readonly Dictionary<string, Random> randomByPurpose = [];

    public string Id => id;

    public Random Random { get; } = seed is { } known ? new(known) : Random.Shared;

    /// <summary>Returns the random generator for one purpose. Using it doesn't change the random numbers for other purposes.</summary>
    public Random GetRandom(string purpose) => seed is null ? Random.Shared
        : randomByPurpose.TryGetValue(purpose, out var random) ? random
        : randomByPurpose[purpose] = Server.RandomExtensions.CreateSeededRandom($"{seed} {purpose}");

    public SharedRecords SharedRecords { get; } = sharedRecords ?? new(database);

    /// <summary>The mystery boxes that the current operation has opened. They are sent with its response.</summary>
    public List<MysteryBoxData> OpenedMysteryBoxes { get; } = [];

    /// <summary>True when the next payment is free. The payment then sets this back to false.</summary>
    internal bool IsNextPaymentFree { get; set; }

    /// <summary>The types of records in which the current operation has replaced goals, instead of only changing their progress. These records are sent as a
    /// whole.</summary>
    internal HashSet<Type> ReplacedGoalRecords { get; } = [];

    /// <summary>Returns a record in which the caller will replace goals, and adds its type to <see cref="ReplacedGoalRecords"/>.</summary>
    public T GetForReplacingGoals<T>() where T : class, new()
    {
        ReplacedGoalRecords.Add(typeof(T));
        return Get<T>();
    }

    /// <summary>Returns the player's record of this type, or a new one if there is none. Changes to it are saved.</summary>
    public T Get<T>() where T : class, new() => (T)GetForChanges(typeof(T)).Record;

    /// <summary>Returns the player's record of this type for reading only. This is faster than <see cref="Get"/>, but changes aren't saved.</summary>
    public T GetReadOnly<T>() where T : class, new() => (T)GetTrackedRecord(typeof(T)).Record;

    /// <summary>Returns the player's records of these types, by the names under which they are stored; null if there are no types.</summary>
    internal Dictionary<string, object>? GetRecordsByStoredName(IEnumerable<Type> types) =>
        types.ToDictionary(StoredRecordTypes.GetStoredName, type => GetForChanges(type).Record) is { Count: > 0 } records ? records : null;

    /// <summary>Replaces the player's records with the given JSON. The keys are the names under which the records are stored.</summary>
    internal void SetRecordsByStoredName(Dictionary<string, object> records)
    {
        foreach (var type in StoredRecordTypes.TypesSentWithResponses)
            if (records.GetValueOrDefault(StoredRecordTypes.GetStoredName(type)) is JsonElement json)
                GetForChanges(type).Record = json.Deserialize(type, GameJson.Options)!;
    }

    /// <summary>Replaces the player's record of this type.</summary>
    public void Set<T>(T record) where T : class, new() => GetForChanges(typeof(T)).Record = record;

    /// <summary>Returns the last saved state of another player, for reading only; null if no player has this id.</summary>
    public Player? ReadOtherPlayer(string otherId) =>
        database.ReadRecord(otherId, StoredRecordTypes.GetStoredName(typeof(NewPlayerFactory.AccountRecord))).Count > 0
            ? new(otherId, database, null, SharedRecords) : null;

    TrackedRecord GetForChanges(Type type)
    {
        usedTypes.Add(type);
        return GetTrackedRecord(type);
    }

    TrackedRecord GetTrackedRecord(Type type)
    {
        if (!records.TryGetValue(type, out var block))
            try
            {
                records[type] = block = new TrackedRecord(type, database.ReadRecord(id, StoredRecordTypes.GetStoredName(type)));
            }
            catch (JsonException failure)
            {
                throw new StorageException(StorageError.Damaged, database.FilePath, failure);
            }

        return block;
    }

    /// <summary>When the player's records were last saved; null if that is unknown.</summary>
    internal DateTime? LastSaveTime { get => field ??= database.FindLastSaveTime(id); set; }

    /// <summary>Corrects the records after the system clock was set back. Times that were set while the clock was ahead are moved back too, so that no wait
    /// becomes longer.</summary>
    internal void CorrectFutureTimes(DateTime now)
    {
        if (LastSaveTime is not { } lastSave || (now - lastSave).Duration() < minClockChange || now > lastSave && lastSave == lastNotedSaveTime)
            return;

        var futureTimes = Get<ScheduledEventTimesRecord>();
        if (now > lastSave)
        {
            // The system clock may have been set ahead since the last save. Lists the future times that were saved before, such as the end of a wait.
            // If the clock is set back later, these times stay unchanged, and all other future times are corrected.
            futureTimes.UpdateTimes(ReadRows(typeof(BackupsRecord), typeof(ScheduledEventTimesRecord)), lastSave);
            lastNotedSaveTime = lastSave;
            return;
        }

        futureTimes.times.RemoveAll(time => time.since - now >= minClockChange);
        var options = GameJson.CreateOptions();
        options.Converters.Add(new FutureDateShiftJsonConverter(now, lastSave - now, [.. futureTimes.times.Select(static time => time.time)]));
        foreach (var type in StoredRecordTypes.PlayerRecordTypes)
            if (type != typeof(BackupsRecord) && type != typeof(ScheduledEventTimesRecord)
                && database.ReadRecord(id, StoredRecordTypes.GetStoredName(type)) is { Count: > 0 } rows)
                GetForChanges(type).Record = TrackedRecord.CreateRecordFromRows(type, rows, options);
    }

    /// <summary>The value of <see cref="LastSaveTime"/> when <see cref="ScheduledEventTimesRecord"/> was last updated.</summary>
    DateTime? lastNotedSaveTime;

    /// <summary>The smallest change of the system clock that is corrected. Changes of a few seconds are normal.</summary>
    static readonly TimeSpan minClockChange = TimeSpan.FromMinutes(1);

    /// <summary>Reports an event, which all features then handle.</summary>
    public void ReportEvent(PlayerEvent playerEvent) => events.Add(playerEvent);

    /// <summary>Returns the events that were reported since the last call.</summary>
    public PlayerEvent[] TakeReportedEvents()
    {
        var taken = events.ToArray();
        events.Clear();
        return taken;
    }

    /// <summary>Returns the rows that differ from the database, by record type.</summary>
    internal Dictionary<Type, List<DatabaseRow>> FindChangedRows()
    {
        var changes = new Dictionary<Type, List<DatabaseRow>>();
        foreach (var type in usedTypes)
            if (records[type].FindChangedRows() is { Count: > 0 } rows)
                changes[type] = rows;
        return changes;
    }

    /// <summary>Returns all saved rows of the player, except those of the given record types.</summary>
    public List<DatabaseRow> ReadRows(params ReadOnlySpan<Type> excludedTypes)
    {
        var rows = new List<DatabaseRow>();
        foreach (var type in StoredRecordTypes.PlayerRecordTypes)
            if (!excludedTypes.Contains(type))
                rows.AddRange(database.ReadRecord(id, StoredRecordTypes.GetStoredName(type)));
        return rows;
    }

    /// <summary>Replaces the player's records with those in the given rows. Records without rows are reset. Records of the excluded types stay as they
    /// are.</summary>
    public void ReplaceRows(IEnumerable<DatabaseRow> rows, params ReadOnlySpan<Type> excludedTypes)
    {
        var byName = rows.ToLookup(static row => row.Block);
        foreach (var type in StoredRecordTypes.PlayerRecordTypes)
            if (!excludedTypes.Contains(type))
                GetForChanges(type).Record = TrackedRecord.CreateRecordFromRows(type, [.. byName[StoredRecordTypes.GetStoredName(type)]]);
    }

    internal void MarkSaved(Dictionary<Type, List<DatabaseRow>> changes)
    {
        foreach (var (type, rows) in changes)
            records[type].MarkSaved(rows);
        usedTypes.Clear();
    }

    /// <summary>Discards all changes that weren't saved.</summary>
    internal void DiscardChanges()
    {
        records.Clear();
        usedTypes.Clear();
        events.Clear();
        OpenedMysteryBoxes.Clear();
        ReplacedGoalRecords.Clear();
        LastSaveTime = lastNotedSaveTime = null;
    }
}
