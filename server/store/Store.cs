using Microsoft.Data.Sqlite;

namespace Vantor.Server;

/// <summary>The one database file, and the only place that speaks SQL. Each save is whole or has not happened.</summary>
public sealed class Store : IDisposable
{
    /// <summary>Longer than a client repeats a request, and than a repeat can be under way.</summary>
    static readonly TimeSpan repliesAreKept = TimeSpan.FromMinutes(10);

    readonly Lock one = new();
    readonly string copy;
    readonly SqliteConnection connection;
    readonly Statement begin, commit, rollBack;
    readonly Statement readBlock, writeRow, deleteRow;
    readonly Statement readReply, writeReply, deleteOldReplies;
    readonly Statement readIdentity, addIdentity, readAccount, addAccount;

    public Store(string file)
    {
        copy = file + ".copy";
        connection = Open(file);
        using (var setUp = new Statement(connection, """
            PRAGMA journal_mode = WAL;
            PRAGMA synchronous = NORMAL;
            CREATE TABLE IF NOT EXISTS state (player TEXT, block TEXT, id TEXT, json BLOB, PRIMARY KEY (player, block, id));
            CREATE TABLE IF NOT EXISTS replies (player TEXT, request TEXT, status INTEGER, json BLOB, time INTEGER, PRIMARY KEY (player, request));
            CREATE INDEX IF NOT EXISTS replies_by_time ON replies (time);
            CREATE TABLE IF NOT EXISTS identities (credential BLOB PRIMARY KEY, player TEXT);
            CREATE TABLE IF NOT EXISTS accounts (player TEXT PRIMARY KEY, created INTEGER);
            """, 0))
            setUp.Run();

        begin = new(connection, "BEGIN IMMEDIATE", 0);
        commit = new(connection, "COMMIT", 0);
        rollBack = new(connection, "ROLLBACK", 0);
        // a row that is written again keeps its place, and with it the order of the list
        readBlock = new(connection, "SELECT id, json FROM state WHERE player = $1 AND block = $2 ORDER BY rowid", 2);
        writeRow = new(connection, """
            INSERT INTO state (player, block, id, json) VALUES ($1, $2, $3, $4)
            ON CONFLICT (player, block, id) DO UPDATE SET json = excluded.json
            """, 4);
        deleteRow = new(connection, "DELETE FROM state WHERE player = $1 AND block = $2 AND id = $3", 3);
        readReply = new(connection, "SELECT status, json FROM replies WHERE player = $1 AND request = $2", 2);
        writeReply = new(connection, "INSERT INTO replies (player, request, status, json, time) VALUES ($1, $2, $3, $4, $5)", 5);
        deleteOldReplies = new(connection, "DELETE FROM replies WHERE time < $1", 1);
        readIdentity = new(connection, "SELECT player FROM identities WHERE credential = $1", 1);
        addIdentity = new(connection, "INSERT OR IGNORE INTO identities (credential, player) VALUES ($1, $2)", 2);
        readAccount = new(connection, "SELECT created FROM accounts WHERE player = $1", 1);
        addAccount = new(connection, "INSERT OR IGNORE INTO accounts (player, created) VALUES ($1, $2)", 2);
    }

    /// <summary>Opens the file. One that is damaged, empty or gone is replaced by its copy.</summary>
    SqliteConnection Open(string file)
    {
        // an empty file is what a power cut can leave
        if (File.Exists(copy) && new FileInfo(file) is not { Exists: true, Length: > 0 })
            Replace(file);
        while (true)
        {
            var connection = Connect(file);
            try
            {
                connection.Open();
                using var check = new Statement(connection, "PRAGMA quick_check(1)", 0);
                if (check.Read(static row => row.GetString(0)) is ["ok"])
                    return connection;
            }
            catch (SqliteException failure) when (failure.SqliteErrorCode is SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB)
            {
            }
            connection.Dispose();
            Replace(file);
        }
    }

    /// <summary>Puts what is left of the file aside, for whoever can repair it, and the copy in its place.</summary>
    void Replace(string file)
    {
        Console.Error.WriteLine($"{file} is damaged");
        foreach (var part in (string[])[file, file + "-wal"])
            if (File.Exists(part))
                WholeFile.PutAside(part);
        if (File.Exists(copy))
            File.Move(copy, file);
    }

    static SqliteConnection Connect(string file) => new(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());

    /// <summary>Puts a copy beside the file, which was whole when it was opened.</summary>
    public void KeepCopy()
    {
        var unfinished = copy + ".new";
        lock (one)
        {
            File.Delete(unfinished);
            using (var target = Connect(unfinished))
                connection.BackupDatabase(target);
            File.Move(unfinished, copy, overwrite: true);
        }
    }

    /// <summary>The rows of one record, its list in the order in which the entries came.</summary>
    public List<Row> Read(string player, string block)
    {
        lock (one)
            return readBlock.Read(row => new Row(block, row.GetString(0), row.GetFieldValue<byte[]>(1)), player, block);
    }

    /// <summary>Writes what a request changed together with its answer.</summary>
    /// <param name="request">The request's id; without one the answer isn't kept.</param>
    public void Save(string player, IReadOnlyList<Row> changes, string request, Reply reply, DateTime now)
    {
        lock (one)
        {
            begin.Run();
            try
            {
                foreach (var row in changes)
                    if (row.Json is null)
                        deleteRow.Run(player, row.Block, row.Id);
                    else
                        writeRow.Run(player, row.Block, row.Id, row.Json);
                if (request.Length > 0)
                {
                    writeReply.Run(player, request, reply.Status, reply.Json, now.Ticks);
                    deleteOldReplies.Run((now - repliesAreKept).Ticks);
                }
                commit.Run();
            }
            catch
            {
                // a full disk has rolled back already
                if (SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0)
                    rollBack.Run();
                throw;
            }
        }
    }

    /// <summary>What a request was answered when it came first.</summary>
    public Reply? FindReply(string player, string request)
    {
        lock (one)
            return readReply.Read(row => new Reply(row.GetInt32(0), row.GetFieldValue<byte[]>(1)), player, request).FirstOrDefault();
    }

    /// <summary>The player for whom a credential stands; the given one when nobody has used it before.</summary>
    public string FindOrAddIdentity(byte[] credential, string player)
    {
        lock (one)
        {
            addIdentity.Run(credential, player);
            return readIdentity.Read(row => row.GetString(0), credential).Single();
        }
    }

    /// <summary>When a player signed in for the first time; now, if that is the first time.</summary>
    public DateTime FindOrAddAccount(string player, DateTime now)
    {
        lock (one)
        {
            addAccount.Run(player, now.Ticks);
            return readAccount.Read(row => new DateTime(row.GetInt64(0), DateTimeKind.Utc), player).Single();
        }
    }

    public void Dispose()
    {
        lock (one)
            connection.Dispose();
    }
}
