using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;

namespace Vantor.Server;

/// <summary>Calculates the checksums that are saved with important rows. They reveal a changed byte inside a value, which the database itself doesn't
/// notice.</summary>
static class Checksums
{
    public static long Compute(string playerId, string recordName, string entryId, ReadOnlySpan<byte> json) =>
        Add(Add(Add(Add(start, playerId), recordName), entryId), json);

    public static long Compute(ReadOnlySpan<byte> credential, string playerId) => Add(Add(start, credential), playerId);

    public static long Compute(string playerId, long created) => Add(Add(start, playerId), MemoryMarshal.AsBytes([created]));

    const long start = unchecked((long)0xcbf29ce484222325), step = 0x100000001b3;

    static long Add(long sum, string text) => Add(sum, MemoryMarshal.AsBytes(text.AsSpan())) * step;

    static long Add(long sum, ReadOnlySpan<byte> bytes)
    {
        foreach (var value in bytes)
            sum = (sum ^ value) * step;
        return sum;
    }

    /// <summary>A database table with checksums, and the function that calculates the checksum of one of its rows.</summary>
    sealed record Table(string Name, string Columns, Func<SqliteDataReader, long> Compute)
    {
        public string Select => $"SELECT {Columns}, checksum, rowid FROM {Name}";
    }

    static readonly Table[] tables =
    [
        new("state", "player, block, id, json", static row => Compute(row.GetString(0), row.GetString(1), row.GetString(2), row.GetFieldValue<byte[]>(3))),
        new("identities", "credential, player", static row => Compute(row.GetFieldValue<byte[]>(0), row.GetString(1))),
        new("accounts", "player, created", static row => Compute(row.GetString(0), row.GetInt64(1))),
    ];

    /// <summary>Adds checksums to a database from an older server version. Returns false if it contains a record that can't be read.</summary>
    public static bool AddMissing(SqliteConnection connection)
    {
        foreach (var table in tables)
        {
            using (var columns = new SqlStatement(connection, $"SELECT name FROM pragma_table_info('{table.Name}')", 0))
                if (columns.Read(static row => row.GetString(0)).Contains("checksum"))
                    continue;
            if (!GameDatabase.CanReadAllRecords(connection))
                return false;
            using var transaction = connection.BeginTransaction();
            using (var add = new SqlStatement(connection, $"ALTER TABLE {table.Name} ADD COLUMN checksum INTEGER", 0))
                add.Run();
            using var select = new SqlStatement(connection, table.Select, 0);
            using var update = new SqlStatement(connection, $"UPDATE {table.Name} SET checksum = $1 WHERE rowid = $2", 2);
            foreach (var (sum, id) in select.Read(row => (table.Compute(row), row.GetInt64(row.FieldCount - 1))))
                update.Run(sum, id);
            transaction.Commit();
        }
        return true;
    }

    /// <summary>Returns whether all rows with checksums are undamaged.</summary>
    public static bool Verify(SqliteConnection connection)
    {
        try
        {
            return Array.TrueForAll(tables, table =>
            {
                using var select = new SqlStatement(connection, table.Select, 0);
                return select.Read(row => table.Compute(row) == row.GetInt64(row.FieldCount - 2)).TrueForAll(static isRight => isRight);
            });
        }
        catch (Exception failure) when (failure is InvalidOperationException or InvalidCastException or FormatException)
        {
            // the database is damaged: a value is missing or has the wrong type
            return false;
        }
    }
}
