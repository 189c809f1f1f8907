using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;

namespace Vantor.Server;

/// <summary>Calculates the checksums that are saved with important rows. They reveal a changed byte inside a value, which the database itself doesn't
/// notice.</summary>
static class DatabaseChecksums
{
    /// <summary>Returns the checksum for a row of a player's record or of a shared record.</summary>
    /// <param name="owner">The player's id, or the shared record's key with its prefix.</param>
    public static long CalculateRecordChecksum(string owner, string recordName, string entryId, ReadOnlySpan<byte> json)
    {
        var checksum = AddToChecksum(initialChecksum, owner);
        checksum = AddToChecksum(checksum, recordName);
        checksum = AddToChecksum(checksum, entryId);
        return AddToChecksum(checksum, json);
    }

    /// <summary>Returns the checksum for the row that assigns a credential to a player.</summary>
    public static long CalculateCredentialChecksum(ReadOnlySpan<byte> credential, string playerId) =>
        AddToChecksum(AddToChecksum(initialChecksum, credential), playerId);

    /// <summary>Returns the checksum for the row that says when a player signed in for the first time.</summary>
    public static long CalculateSignUpChecksum(string playerId, long signUpTicks) =>
        AddToChecksum(AddToChecksum(initialChecksum, playerId), MemoryMarshal.AsBytes([signUpTicks]));

    const long initialChecksum = unchecked((long)0xcbf29ce484222325), multiplier = 0x100000001b3;

    static long AddToChecksum(long checksum, string text)
    {
        var checksumWithText = AddToChecksum(checksum, MemoryMarshal.AsBytes(text.AsSpan()));
        // marks the end of the text, because "ab" and "c" would otherwise have the same checksum as "a" and "bc"
        return checksumWithText * multiplier;
    }

    static long AddToChecksum(long checksum, ReadOnlySpan<byte> bytes)
    {
        foreach (var value in bytes)
            checksum = (checksum ^ value) * multiplier;
        return checksum;
    }

    static readonly TableWithRowChecksums[] tables =
    [
        new("state", "player, block, id, json",
            static row => CalculateRecordChecksum(row.GetString(0), row.GetString(1), row.GetString(2), row.GetFieldValue<byte[]>(3))),
        new("identities", "credential, player", static row => CalculateCredentialChecksum(row.GetFieldValue<byte[]>(0), row.GetString(1))),
        new("accounts", "player, created", static row => CalculateSignUpChecksum(row.GetString(0), row.GetInt64(1))),
    ];

    /// <summary>Adds checksums to a database from an older server version. Returns false if it contains a record that can't be read.</summary>
    public static bool AddMissingChecksums(SqliteConnection connection)
    {
        foreach (var table in tables)
        {
            if (HasChecksumColumn(connection, table))
                continue;

            // checks the rows first, because a new checksum would make a damaged row look undamaged
            if (!GameDatabase.CanReadAllRecords(connection))
                return false;

            AddChecksumColumn(connection, table);
        }

        return true;
    }

    static bool HasChecksumColumn(SqliteConnection connection, TableWithRowChecksums table)
    {
        using var selectColumns = new SqlStatement(connection, $"SELECT name FROM pragma_table_info('{table.Name}')");
        return selectColumns.ReadRows(static row => row.GetString(0)).Contains("checksum");
    }

    /// <summary>Adds the column "checksum" to a table, and calculates it for all rows.</summary>
    static void AddChecksumColumn(SqliteConnection connection, TableWithRowChecksums table)
    {
        using var transaction = connection.BeginTransaction();
        using (var addColumn = new SqlStatement(connection, $"ALTER TABLE {table.Name} ADD COLUMN checksum INTEGER"))
            addColumn.Execute();

        using var selectRows = new SqlStatement(connection, table.SelectRowsSql);
        using var update = new SqlStatement(connection, $"UPDATE {table.Name} SET checksum = $1 WHERE rowid = $2", parameterCount: 2);
        var checksumsAndRowIds = selectRows.ReadRows(row => (table.ComputeChecksum(row), TableWithRowChecksums.ReadRowId(row)));
        foreach (var (checksum, rowId) in checksumsAndRowIds)
            update.Execute(checksum, rowId);
        transaction.Commit();
    }

    /// <summary>Returns whether all rows with checksums are undamaged.</summary>
    public static bool VerifyAllRows(SqliteConnection connection)
    {
        try
        {
            return Array.TrueForAll(tables, table => VerifyRows(connection, table));
        }
        catch (Exception failure) when (failure is InvalidOperationException or InvalidCastException or FormatException)
        {
            // the database is damaged: a value is missing or has the wrong type
            return false;
        }
    }

    static bool VerifyRows(SqliteConnection connection, TableWithRowChecksums table)
    {
        using var selectRows = new SqlStatement(connection, table.SelectRowsSql);
        var results = selectRows.ReadRows(row => table.ComputeChecksum(row) == TableWithRowChecksums.ReadSavedChecksum(row));
        return results.TrueForAll(static isUndamaged => isUndamaged);
    }

    /// <summary>A database table with checksums.</summary>
    /// <param name="Columns">The columns that the checksum protects.</param>
    /// <param name="ComputeChecksum">Calculates the checksum of a row that was read with <see cref="SelectRowsSql"/>.</param>
    sealed record TableWithRowChecksums(string Name, string Columns, Func<SqliteDataReader, long> ComputeChecksum)
    {
        public string SelectRowsSql => $"SELECT {Columns}, checksum, rowid FROM {Name}";

        // the last two columns are the same for all tables
        public static long ReadSavedChecksum(SqliteDataReader row) => row.GetInt64(row.FieldCount - 2);

        public static long ReadRowId(SqliteDataReader row) => row.GetInt64(row.FieldCount - 1);
    }
}
