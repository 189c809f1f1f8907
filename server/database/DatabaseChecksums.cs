using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;

namespace Vantor.Server;

/// <summary>Calculates the checksums that are saved with important rows. They reveal a changed byte inside a value, which the database itself doesn't
/// notice.</summary>
static class DatabaseChecksums
{
    public static long ComputeRowChecksum(string playerId, string recordName, string entryId, ReadOnlySpan<byte> json) =>
        AddToChecksum(AddToChecksum(AddToChecksum(AddToChecksum(initialSum, playerId), recordName), entryId), json);

    public static long ComputeRowChecksum(ReadOnlySpan<byte> credential, string playerId) => AddToChecksum(AddToChecksum(initialSum, credential), playerId);

    public static long ComputeRowChecksum(string playerId, long signUpTicks) =>
        AddToChecksum(AddToChecksum(initialSum, playerId), MemoryMarshal.AsBytes([signUpTicks]));

    const long initialSum = unchecked((long)0xcbf29ce484222325), multiplier = 0x100000001b3;

    static long AddToChecksum(long sum, string text) => AddToChecksum(sum, MemoryMarshal.AsBytes(text.AsSpan())) * multiplier;

    static long AddToChecksum(long sum, ReadOnlySpan<byte> bytes)
    {
        foreach (var value in bytes)
            sum = (sum ^ value) * multiplier;
        return sum;
    }

    static readonly TableWithRowChecksums[] tables =
    [
        new("state", "player, block, id, json",
            static row => ComputeRowChecksum(row.GetString(0), row.GetString(1), row.GetString(2), row.GetFieldValue<byte[]>(3))),
        new("identities", "credential, player", static row => ComputeRowChecksum(row.GetFieldValue<byte[]>(0), row.GetString(1))),
        new("accounts", "player, created", static row => ComputeRowChecksum(row.GetString(0), row.GetInt64(1))),
    ];

    /// <summary>Adds checksums to a database from an older server version. Returns false if it contains a record that can't be read.</summary>
    public static bool AddMissingChecksums(SqliteConnection connection)
    {
        foreach (var table in tables)
        {
            using (var columns = new SqlStatement(connection, $"SELECT name FROM pragma_table_info('{table.Name}')", 0))
                if (columns.ReadRows(static row => row.GetString(0)).Contains("checksum"))
                    continue;
            if (!GameDatabase.CanReadAllRecords(connection))
                return false;

            using var transaction = connection.BeginTransaction();
            using (var add = new SqlStatement(connection, $"ALTER TABLE {table.Name} ADD COLUMN checksum INTEGER", 0))
                add.Execute();
            using var select = new SqlStatement(connection, table.SelectRowsSql, 0);
            using var update = new SqlStatement(connection, $"UPDATE {table.Name} SET checksum = $1 WHERE rowid = $2", 2);
            foreach (var (sum, id) in select.ReadRows(row => (table.ComputeSelectedRowChecksum(row), row.GetInt64(row.FieldCount - 1))))
                update.Execute(sum, id);
            transaction.Commit();
        }

        return true;
    }

    /// <summary>Returns whether all rows with checksums are undamaged.</summary>
    public static bool VerifyAllRows(SqliteConnection connection)
    {
        try
        {
            return Array.TrueForAll(tables, table =>
            {
                using var select = new SqlStatement(connection, table.SelectRowsSql, 0);
                return select.ReadRows(row => table.ComputeSelectedRowChecksum(row) == row.GetInt64(row.FieldCount - 2)).TrueForAll(static isRight => isRight);
            });
        }
        catch (Exception failure) when (failure is InvalidOperationException or InvalidCastException or FormatException)
        {
            // the database is damaged: a value is missing or has the wrong type
            return false;
        }
    }

    /// <summary>A database table with checksums, and the function that calculates the checksum of one of its rows.</summary>
    sealed record TableWithRowChecksums(string Name, string Columns, Func<SqliteDataReader, long> ComputeSelectedRowChecksum)
    {
        public string SelectRowsSql => $"SELECT {Columns}, checksum, rowid FROM {Name}";
    }
}
