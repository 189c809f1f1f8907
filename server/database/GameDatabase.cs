using Microsoft.Data.Sqlite;

namespace Vantor.Server;

/// <summary>Reads and writes the server's database file. Each save is one transaction.</summary>
public sealed class GameDatabase : IDisposable
{
    /// <summary>How long responses are kept, in case a client repeats its request. Clients stop repeating a request long before that.</summary>
    static readonly TimeSpan responseLifetime = TimeSpan.FromMinutes(10);

    /// <summary>How many seconds to wait while another program has locked the file.</summary>
    const int lockTimeoutSeconds = 5;

    /// <summary>The prefix for the keys of shared records, which are stored in the same table as the players' records. No player id begins with it.</summary>
    const string sharedKeyPrefix = "world/";

    readonly Lock connectionLock = new(), backupLock = new();
    readonly string backupPath;
    readonly SqliteConnection connection;
    readonly SqlStatement begin, commit, rollBack;
    readonly SqlStatement readRecord, readSharedRecords, writeRow, deleteRow;
    readonly SqlStatement readResponse, writeResponse, deleteOldResponses;
    readonly SqlStatement readPlayerId, addCredential, readSignUpTime, addSignUpTime, readLastSaveTime;
    bool isClosed;

    /// <summary>True when something was saved since the last backup.</summary>
    bool hasChanges;

    /// <param name="replacesDamagedDatabase">True to create an empty database if the old one and its backup are damaged.</param>
    public GameDatabase(string file, bool replacesDamagedDatabase = false)
    {
        FilePath = file;
        backupPath = file + ".copy";
        connection = OpenOrRestore(replacesDamagedDatabase);

        begin = new(connection, "BEGIN IMMEDIATE");
        commit = new(connection, "COMMIT");
        rollBack = new(connection, "ROLLBACK");

        // sorts by rowid, to read a record's list entries in the order in which they were added, because a row keeps its rowid when it is updated
        readRecord = new(connection, "SELECT id, json FROM state WHERE player = $1 AND block = $2 ORDER BY rowid", parameterCount: 2);

        // finds all keys that begin with "world/", because the character "0" follows after "/"
        readSharedRecords = new(connection,
            $"SELECT player, id, json FROM state WHERE player >= '{sharedKeyPrefix}' AND player < 'world0' AND block = $1 ORDER BY rowid", parameterCount: 1);

        writeRow = new(connection, """
            INSERT INTO state (player, block, id, json, checksum) VALUES ($1, $2, $3, $4, $5)
            ON CONFLICT (player, block, id) DO UPDATE SET json = excluded.json, checksum = excluded.checksum
            """, parameterCount: 5);
        deleteRow = new(connection, "DELETE FROM state WHERE player = $1 AND block = $2 AND id = $3", parameterCount: 3);

        readResponse = new(connection, "SELECT status, json FROM replies WHERE player = $1 AND request = $2", parameterCount: 2);
        writeResponse = new(connection, "INSERT INTO replies (player, request, status, json, time) VALUES ($1, $2, $3, $4, $5)", parameterCount: 5);
        deleteOldResponses = new(connection, "DELETE FROM replies WHERE time < $1 OR player = $2 AND time > $3", parameterCount: 3);

        readPlayerId = new(connection, "SELECT player FROM identities WHERE credential = $1", parameterCount: 1);
        addCredential = new(connection, "INSERT OR IGNORE INTO identities (credential, player, checksum) VALUES ($1, $2, $3)", parameterCount: 3);
        readSignUpTime = new(connection, "SELECT created FROM accounts WHERE player = $1", parameterCount: 1);
        addSignUpTime = new(connection, "INSERT OR IGNORE INTO accounts (player, created, checksum) VALUES ($1, $2, $3)", parameterCount: 3);
        readLastSaveTime = new(connection, "SELECT max(time) FROM replies WHERE player = $1", parameterCount: 1);
    }

    /// <summary>The path of the database file.</summary>
    public string FilePath { get; }

    /// <summary>True when the database was damaged and has been restored from its backup. Changes after that backup are lost.</summary>
    public bool IsRestoredFromBackup { get; private set; }

    /// <summary>Opens the database, or creates it at the first start. Replaces a damaged, empty or missing file with its backup.</summary>
    /// <exception cref="StorageException">The database is damaged, there is no usable backup, and <paramref name="replacesDamagedDatabase"/> is
    /// false.</exception>
    SqliteConnection OpenOrRestore(bool replacesDamagedDatabase)
    {
        // an empty file counts as missing, because a power cut can leave one behind
        var hasDatabase = new FileInfo(FilePath) is { Exists: true, Length: > 0 };
        var hasBackup = File.Exists(backupPath);
        var isFirstStart = !hasDatabase && !hasBackup;
        if (hasDatabase || isFirstStart)
        {
            var connection = TryOpen(FilePath);
            if (connection is not null)
                return connection;
        }

        Console.Error.WriteLine($"{FilePath} is damaged");
        var hasUsableBackup = hasBackup && IsUsable(backupPath);
        if (!hasUsableBackup && !replacesDamagedDatabase)
            throw new StorageException(StorageError.Damaged, hasDatabase ? FilePath : backupPath);

        RenameDamagedFiles(hasUsableBackup);
        if (hasUsableBackup)
            RestoreBackup();

        return TryOpen(FilePath) ?? throw new StorageException(StorageError.Damaged, backupPath);
    }

    /// <summary>Renames the damaged database, and the backup if it is damaged too. The files are kept, so that they can be examined or repaired.</summary>
    void RenameDamagedFiles(bool hasUsableBackup)
    {
        // SQLite keeps the latest changes in a second file, whose name ends with "-wal"
        List<string> damagedFiles = [FilePath, FilePath + "-wal"];
        if (!hasUsableBackup)
            damagedFiles.Add(backupPath);

        foreach (var file in damagedFiles)
            if (File.Exists(file))
                AtomicFile.RenameDamagedFile(file);
    }

    void RestoreBackup()
    {
        // copies the backup instead of moving it, so that a backup always exists
        var copy = backupPath + ".new";
        File.Copy(backupPath, copy, overwrite: true);
        File.Move(copy, FilePath);
        IsRestoredFromBackup = true;
    }

    /// <summary>Opens a database and checks it. Returns null if any part of it is damaged.</summary>
    static SqliteConnection? TryOpen(string file)
    {
        var connection = CreateConnection(file);
        var isUndamaged = false;
        try
        {
            connection.Open();
            // Locks the file, because only one server uses it. SQLite then needs no shared memory, which some network drives don't support.
            using var exclusiveMode = new SqlStatement(connection, "PRAGMA locking_mode = EXCLUSIVE");
            exclusiveMode.Execute();
            isUndamaged = UpdateTablesAndCheckRows(connection);
        }
        catch (SqliteException failure) when (DatabaseErrors.IsFileDamaged(failure, file))
        {
            // the result is null
        }
        finally
        {
            if (!isUndamaged)
                connection.Dispose();
        }

        return isUndamaged ? connection : null;
    }

    /// <summary>Adds the tables and checksums that a new database, or one from an older server version, doesn't have yet. Returns false if the database is
    /// damaged.</summary>
    static bool UpdateTablesAndCheckRows(SqliteConnection connection)
    {
        using var integrityCheck = new SqlStatement(connection, "PRAGMA integrity_check(1)");
        var messages = integrityCheck.ReadRows(static row => row.GetString(0));
        if (messages is not ["ok"])
            return false;

        CreateTables(connection);
        return DatabaseChecksums.AddMissingChecksums(connection) && DatabaseChecksums.VerifyAllRows(connection);
    }

    /// <summary>Creates the tables that don't exist yet: "state" holds all records, "replies" the saved responses, "identities" the players' credentials, and
    /// "accounts" the time when each player signed in first.</summary>
    static void CreateTables(SqliteConnection connection)
    {
        // "synchronous = FULL" writes each save to the disk at once, because the client deletes its own copy of the data after the response.
        // The empty transaction at the end fails if another program uses the file.
        using var tables = new SqlStatement(connection, """
            PRAGMA journal_mode = WAL;
            PRAGMA synchronous = FULL;
            CREATE TABLE IF NOT EXISTS state (player TEXT, block TEXT, id TEXT, json BLOB, PRIMARY KEY (player, block, id));
            CREATE TABLE IF NOT EXISTS replies (player TEXT, request TEXT, status INTEGER, json BLOB, time INTEGER, PRIMARY KEY (player, request));
            CREATE INDEX IF NOT EXISTS replies_by_time ON replies (time);
            CREATE TABLE IF NOT EXISTS identities (credential BLOB PRIMARY KEY, player TEXT);
            CREATE TABLE IF NOT EXISTS accounts (player TEXT PRIMARY KEY, created INTEGER);
            BEGIN IMMEDIATE;
            ROLLBACK;
            """);
        tables.Execute();
    }

    /// <summary>Returns whether a database is undamaged, and this server version can read all its records.</summary>
    /// <exception cref="SqliteException">The file can't be checked now, for example because the disk is full or another program uses the file.</exception>
    static bool IsUsable(string file)
    {
        using var connection = TryOpen(file);
        return connection is not null && CanReadAllRecords(connection);
    }

    /// <summary>Returns whether this server version can read all records, those of the players and the shared ones.</summary>
    internal static bool CanReadAllRecords(SqliteConnection connection)
    {
        using var selectRows = new SqlStatement(connection, "SELECT block, id, json FROM state");
        var results = selectRows.ReadRows(static row =>
            StoredRecordTypes.CanDeserializeRow(new(Block: row.GetString(0), Id: row.GetString(1), Json: row.GetFieldValue<byte[]>(2))));
        return results.TrueForAll(static isReadable => isReadable);
    }

    static SqliteConnection CreateConnection(string file) =>
        new(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, DefaultTimeout = lockTimeoutSeconds }.ToString());

    /// <summary>Shrinks the database file, if more than half of it is unused.</summary>
    public void ShrinkFile()
    {
        lock (connectionLock)
            try
            {
                using var countPages = new SqlStatement(connection, "SELECT freelist_count, page_count FROM pragma_freelist_count, pragma_page_count");
                var (unusedPages, allPages) = countPages.ReadRows(static row => (row.GetInt64(0), row.GetInt64(1))).Single();
                if (unusedPages * 2 <= allPages)
                    return;

                using var shrink = new SqlStatement(connection, "VACUUM");
                shrink.Execute();
            }
            catch (SqliteException failure)
            {
                // there may not be enough free disk space for shrinking; the database works without it
                Console.Error.WriteLine($"{FilePath} stays as large as it is: {failure.Message}");
            }
    }

    /// <summary>Writes a backup of the database. It replaces the old backup only if it is complete and readable.</summary>
    public void WriteBackup()
    {
        lock (backupLock)
            try
            {
                var newBackup = backupPath + ".new";
                if (!TryWriteCopy(newBackup))
                    return;

                // checks the new backup without the connection's lock, so that requests can be saved meanwhile
                if (IsUsable(newBackup))
                    File.Move(newBackup, backupPath, overwrite: true);
                else
                    Console.Error.WriteLine($"{FilePath} holds records that can't be read, so its copy stays as it is");
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or SqliteException)
            {
                Console.Error.WriteLine($"{FilePath} has no new copy: {failure.Message}");

                // the next regular backup tries again, even if nothing else is saved until then
                hasChanges = true;
            }
    }

    /// <summary>Writes a backup, if anything was saved since the last one.</summary>
    public void WriteBackupIfChanged()
    {
        if (Volatile.Read(ref hasChanges))
            WriteBackup();
    }

    /// <summary>Writes a copy of the database to another file. Returns false if the database is already closed.</summary>
    bool TryWriteCopy(string copyPath)
    {
        lock (connectionLock)
        {
            if (isClosed)
                return false;

            hasChanges = false;
            DeleteUnfinishedCopy(copyPath);
            using var copy = CreateConnection(copyPath);
            connection.BackupDatabase(copy);
            return true;
        }
    }

    /// <summary>Deletes the files of a copy that a killed server hasn't finished. Otherwise, SQLite would mix them with those of the new copy.</summary>
    static void DeleteUnfinishedCopy(string copyPath)
    {
        foreach (var fileEnding in (string[])["", "-journal", "-wal", "-shm"])
            File.Delete(copyPath + fileEnding);
    }

    /// <summary>Returns the database rows that contain a record of the player.
    /// If list entries are stored in rows of their own, these are in the order in which they were added.</summary>
    public List<DatabaseRow> ReadRecord(string playerId, string recordName)
    {
        lock (connectionLock)
            return readRecord.ReadRows(row => new DatabaseRow(recordName, row.GetString(0), row.GetFieldValue<byte[]>(1)), playerId, recordName);
    }

    /// <summary>Returns the rows of all shared records of one type.</summary>
    public List<(string Key, DatabaseRow Row)> ReadSharedRecords(string recordName)
    {
        lock (connectionLock)
            return readSharedRecords.ReadRows(row =>
            {
                var key = row.GetString(0)[sharedKeyPrefix.Length..];
                return (key, new DatabaseRow(recordName, row.GetString(1), row.GetFieldValue<byte[]>(2)));
            }, recordName);
    }

    /// <summary>Saves the changes that a request has made, together with its response.</summary>
    /// <param name="requestId">The request's id. If it is empty, the response isn't saved.</param>
    /// <param name="sharedChanges">The changes to shared records, with the records' keys.</param>
    public void SaveChanges(string playerId, IReadOnlyList<DatabaseRow> changes, string requestId, ApiResponse response, DateTime now,
        IReadOnlyList<(string Key, DatabaseRow Row)>? sharedChanges = null)
    {
        lock (connectionLock)
        {
            begin.Execute();
            try
            {
                foreach (var row in changes)
                    WriteRow(playerId, row);
                foreach (var (key, row) in sharedChanges ?? [])
                    WriteRow(sharedKeyPrefix + key, row);

                if (requestId.Length > 0)
                    WriteResponse(playerId, requestId, response, now);

                commit.Execute();
                hasChanges = true;
            }
            catch
            {
                // rolls back, unless SQLite has already done so, as it does when the disk is full
                var isInTransaction = SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0;
                if (isInTransaction)
                    rollBack.Execute();
                throw;
            }
        }
    }

    /// <summary>Writes the response to a request, and deletes old responses.</summary>
    void WriteResponse(string playerId, string requestId, ApiResponse response, DateTime now)
    {
        writeResponse.Execute(playerId, requestId, response.HttpStatus, response.Json, now.Ticks);

        // also deletes the player's responses with a future time, which were saved while the system clock was ahead
        var oldestKeptTime = now - responseLifetime;
        deleteOldResponses.Execute(oldestKeptTime.Ticks, playerId, now.Ticks);
    }

    /// <summary>Writes a row, or deletes it if its JSON is null.</summary>
    /// <param name="owner">The player's id, or a shared record's key with its prefix.</param>
    void WriteRow(string owner, DatabaseRow row)
    {
        if (row.Json is null)
        {
            deleteRow.Execute(owner, row.Block, row.Id);
            return;
        }

        var checksum = DatabaseChecksums.CalculateRecordChecksum(owner, row.Block, row.Id, row.Json);
        writeRow.Execute(owner, row.Block, row.Id, row.Json, checksum);
    }

    /// <summary>Returns the saved response to an earlier request with this id; null if there is none.</summary>
    public ApiResponse? FindSavedResponse(string playerId, string requestId)
    {
        lock (connectionLock)
            return readResponse.ReadRows(row => new ApiResponse(row.GetInt32(0), row.GetFieldValue<byte[]>(1)), playerId, requestId).FirstOrDefault();
    }

    /// <summary>Returns when a response to this player was last stored, together with the player's data. The result is null if no response is stored.</summary>
    public DateTime? FindLastSaveTime(string playerId)
    {
        lock (connectionLock)
            return readLastSaveTime.ReadRows(ReadTime, playerId).Single();
    }

    /// <summary>Returns the time of the latest save; null for a new database.</summary>
    public DateTime? FindLastSaveTime()
    {
        lock (connectionLock)
        {
            using var readLatestTime = new SqlStatement(connection, "SELECT max(time) FROM replies");
            return readLatestTime.ReadRows(ReadTime).Single();
        }
    }

    /// <summary>Returns the time in the first column; null if the column is empty.</summary>
    static DateTime? ReadTime(SqliteDataReader row) => row.IsDBNull(0) ? null : new(row.GetInt64(0), DateTimeKind.Utc);

    /// <summary>Returns the id of the player with this credential; null if it is unknown.</summary>
    public string? FindPlayerId(byte[] credential)
    {
        lock (connectionLock)
            return readPlayerId.ReadRows(row => row.GetString(0), credential).SingleOrDefault();
    }

    /// <summary>Returns the id of the player with this credential. Assigns an unknown credential to the given player.</summary>
    public string GetOrAddPlayerId(byte[] credential, string newPlayerId)
    {
        lock (connectionLock)
        {
            // has no effect if the credential is known already
            addCredential.Execute(credential, newPlayerId, DatabaseChecksums.CalculateCredentialChecksum(credential, newPlayerId));
            return readPlayerId.ReadRows(row => row.GetString(0), credential).Single();
        }
    }

    /// <summary>Returns when the player signed in for the first time. Saves the current time for a new player.</summary>
    public DateTime GetOrAddSignUpTime(string playerId, DateTime now)
    {
        lock (connectionLock)
        {
            // has no effect if the player has a time already
            addSignUpTime.Execute(playerId, now.Ticks, DatabaseChecksums.CalculateSignUpChecksum(playerId, now.Ticks));
            return readSignUpTime.ReadRows(row => new DateTime(row.GetInt64(0), DateTimeKind.Utc), playerId).Single();
        }
    }

    public void Dispose()
    {
        // waits until a running backup is complete
        lock (backupLock)
            lock (connectionLock)
            {
                isClosed = true;
                connection.Dispose();
            }
    }
}
