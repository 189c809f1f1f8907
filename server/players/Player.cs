namespace Vantor.Server;

/// <summary>Gives access to one player's records by their types. Each record is read from the database at its first use. Changed records are found by
/// comparison, so operations don't have to report their changes.</summary>
/// <param name="seed">The seed of the player's random numbers, to make tests repeatable. Null gives different numbers at every start.</param>
/// <param name="sharedRecords">The records that all players of the server share.</param>
public sealed class Player(string id, GameDatabase database, int? seed = null, SharedRecords? sharedRecords = null)
{
    /// <summary>The smallest change of the system clock that is corrected. Changes of a few seconds are normal.</summary>
    static readonly TimeSpan minClockChange = TimeSpan.FromMinutes(1);

    /// <summary>Records that stay as they are when the times of the others are corrected.</summary>
    static readonly Type[] typesWithoutTimeCorrection = [typeof(BackupsRecord), typeof(ScheduledEventTimesRecord)];

    /// <summary>The records that were read so far.</summary>
    readonly Dictionary<Type, TrackedRecord> records = [];

    /// <summary>The types of the records that the current operation may have changed.</summary>
    readonly HashSet<Type> possiblyChangedTypes = [];

    /// <summary>The events that the features haven't handled yet.</summary>
    readonly List<PlayerEvent> events = [];
    readonly Dictionary<string, Random> randomByPurpose = [];

    /// <summary>The time of the save whose future times were last stored by <see cref="RememberCorrectTimes"/>.</summary>
    DateTime? lastRememberedSaveTime;

    public string Id => id;

    /// <summary>The player's random generator. It gives the same numbers each time if there is a seed.</summary>
    public Random Random { get; } = seed is null ? Random.Shared : new(seed.Value);

    /// <summary>Returns the random generator for one purpose. Using it doesn't change the random numbers for other purposes.</summary>
    public Random GetRandom(string purpose)
    {
        if (seed is null)
            return Random.Shared;

        if (!randomByPurpose.TryGetValue(purpose, out var random))
        {
            random = RandomExtensions.CreateSeededRandom($"{seed} {purpose}");
            randomByPurpose.Add(purpose, random);
        }

        return random;
    }

    /// <summary>The records that all players of the server share.</summary>
    public SharedRecords SharedRecords { get; } = sharedRecords ?? new(database);

    /// <summary>The mystery boxes that the current operation has opened. They are sent with its response.</summary>
    public List<MysteryBoxData> OpenedMysteryBoxes { get; } = [];

    /// <summary>True when the next payment is free. The payment then sets this back to false.</summary>
    internal bool IsNextPaymentFree { get; set; }

    /// <summary>The types of task records that the response will contain as a whole, if they have changed. Of the others, it contains only the tasks with their
    /// progress.</summary>
    internal HashSet<Type> TaskRecordsSentAsWhole { get; } = [];

    /// <summary>Lets the response contain a task record as a whole, instead of only the tasks.
    /// This is necessary if tasks are replaced, or if anything else in the
    /// record changes.</summary>
    public void AddTaskRecordToResponse<T>() where T : class, new() => TaskRecordsSentAsWhole.Add(typeof(T));

    /// <summary>Returns the player's record of this type, or a new one if there is none. Changes to it are saved.</summary>
    public T Get<T>() where T : class, new() => (T)GetForChanges(typeof(T)).Record;

    /// <summary>Returns the player's record of this type for reading only. This is faster than <see cref="Get"/>, but changes aren't saved.</summary>
    public T GetReadOnly<T>() where T : class, new() => (T)GetTrackedRecord(typeof(T)).Record;

    /// <summary>Lets the server save changes to a record that the caller has read with <see cref="GetReadOnly"/>.</summary>
    public void MarkAsChanged<T>() where T : class, new() => GetForChanges(typeof(T));

    /// <summary>Returns the player's records of these types, by the names under which they are stored; null if there are no types.</summary>
    internal Dictionary<string, object>? GetRecordsByStoredName(IEnumerable<Type> types)
    {
        var recordsByName = types.ToDictionary(StoredRecordTypes.GetStoredName, type => GetForChanges(type).Record);
        return recordsByName.Count > 0 ? recordsByName : null;
    }

    /// <summary>Replaces the player's records with the given JSON. The keys are the names under which the records are stored.</summary>
    internal void SetRecordsByStoredName(Dictionary<string, object> jsonByName)
    {
        foreach (var type in StoredRecordTypes.TypesSentWithResponses)
        {
            var content = jsonByName.GetValueOrDefault(StoredRecordTypes.GetStoredName(type));
            if (content is JsonElement json)
                GetForChanges(type).Record = json.Deserialize(type, GameJson.Options)!;
        }
    }

    /// <summary>Replaces the player's record of this type.</summary>
    public void Set<T>(T record) where T : class, new() => GetForChanges(typeof(T)).Record = record;

    /// <summary>Returns the last saved state of another player, for reading only; null if no player has this id.</summary>
    public Player? ReadOtherPlayer(string otherId)
    {
        // every player has an account record
        var accountRows = database.ReadRecord(otherId, StoredRecordTypes.GetStoredName(typeof(NewPlayerFactory.AccountRecord)));
        return accountRows.Count > 0 ? new Player(otherId, database, seed: null, SharedRecords) : null;
    }

    /// <summary>Returns the record of this type, which is then compared with its saved rows after the operation.</summary>
    TrackedRecord GetForChanges(Type type)
    {
        possiblyChangedTypes.Add(type);
        return GetTrackedRecord(type);
    }

    TrackedRecord GetTrackedRecord(Type type)
    {
        if (records.TryGetValue(type, out var knownRecord))
            return knownRecord;

        try
        {
            var record = new TrackedRecord(type, database.ReadRecord(id, StoredRecordTypes.GetStoredName(type)));
            records.Add(type, record);
            return record;
        }
        catch (JsonException failure)
        {
            throw new StorageException(StorageError.Damaged, database.FilePath, failure);
        }
    }

    /// <summary>When the player's records were last saved; null if that is unknown.</summary>
    internal DateTime? LastSaveTime { get => field ??= database.FindLastSaveTime(id); set; }

    /// <summary>Corrects the records after the system clock was set back. Times that were set while the clock was ahead are moved back too, so that no wait
    /// becomes longer.</summary>
    internal void CorrectFutureTimes(DateTime now)
    {
        // a new player has no times to correct
        if (LastSaveTime is not { } lastSave)
            return;

        // the last save seems to lie in the future
        var wasClockSetBack = lastSave - now >= minClockChange;
        if (wasClockSetBack)
        {
            MoveFutureTimesBack(now, clockChange: lastSave - now);
            return;
        }

        // either the player was away since the last save, or the clock was set ahead. In both cases, the saved times are correct
        var mayClockBeAhead = now - lastSave >= minClockChange;
        var isAlreadyRemembered = lastRememberedSaveTime == lastSave;
        if (mayClockBeAhead && !isAlreadyRemembered)
            RememberCorrectTimes(lastSave);
    }

    /// <summary>Stores the future times in the last save, such as the end of a wait. If the system clock turns out to be ahead and is set back, these times
    /// stay unchanged, and all other future times are corrected.</summary>
    void RememberCorrectTimes(DateTime lastSave)
    {
        var savedRows = ReadRows(excludedTypes: typesWithoutTimeCorrection);
        Get<ScheduledEventTimesRecord>().UpdateTimes(savedRows, lastSave);
        lastRememberedSaveTime = lastSave;
    }

    /// <summary>Moves the future times in all records back, except those that were saved before the system clock was ahead.</summary>
    /// <param name="clockChange">By how much the clock was set back.</param>
    void MoveFutureTimesBack(DateTime now, TimeSpan clockChange)
    {
        // if the time of a save lies in the future, the clock was ahead then, and the saved times are wrong
        var rememberedTimes = Get<ScheduledEventTimesRecord>();
        rememberedTimes.RemoveTimesSavedAfter(now, tolerance: minClockChange);
        HashSet<DateTime> correctTimes = [.. rememberedTimes.times.Select(static entry => entry.time)];

        ReadRecordsAgain(new FutureDateShiftJsonConverter(now, timeToSubtract: clockChange, unchangedTimes: correctTimes));
    }

    /// <summary>Replaces all records by their last saved state. The converter corrects the times in it.</summary>
    void ReadRecordsAgain(FutureDateShiftJsonConverter timeConverter)
    {
        var options = GameJson.CreateOptions();
        options.Converters.Add(timeConverter);
        foreach (var type in StoredRecordTypes.PlayerRecordTypes)
        {
            if (typesWithoutTimeCorrection.Contains(type))
                continue;

            var rows = database.ReadRecord(id, StoredRecordTypes.GetStoredName(type));
            if (rows.Count > 0)
                GetForChanges(type).Record = TrackedRecord.CreateRecordFromRows(type, rows, recordOptions: options, entryOptions: options);
        }
    }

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
        foreach (var type in possiblyChangedTypes)
        {
            var changedRows = records[type].FindChangedRows();
            if (changedRows.Count > 0)
                changes[type] = changedRows;
        }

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
        var rowsByStoredName = rows.ToLookup(static row => row.Block);
        foreach (var type in StoredRecordTypes.PlayerRecordTypes)
        {
            if (excludedTypes.Contains(type))
                continue;

            var rowsOfRecord = rowsByStoredName[StoredRecordTypes.GetStoredName(type)];
            GetForChanges(type).Record = TrackedRecord.CreateRecordFromRows(type, [.. rowsOfRecord]);
        }
    }

    /// <summary>Stores that these changes were written to the database, so that <see cref="FindChangedRows"/> doesn't return them again.</summary>
    internal void MarkAsSaved(Dictionary<Type, List<DatabaseRow>> changes)
    {
        foreach (var (type, rows) in changes)
            records[type].MarkAsSaved(rows);
        possiblyChangedTypes.Clear();
        TaskRecordsSentAsWhole.Clear();
    }

    /// <summary>Discards all changes that weren't saved. The records are then read from the database again.</summary>
    internal void DiscardChanges()
    {
        records.Clear();
        possiblyChangedTypes.Clear();
        events.Clear();
        OpenedMysteryBoxes.Clear();
        TaskRecordsSentAsWhole.Clear();
        LastSaveTime = null;
        lastRememberedSaveTime = null;
    }
}
