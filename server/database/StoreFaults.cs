using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Vantor.Server;

/// <summary>What lies behind a failure of the database.</summary>
public static class StoreFaults
{
    /// <summary>The cause in words that a player understands.</summary>
    /// <param name="place">The server's folder, or the file that it was about.</param>
    public static StorageFault Of(Exception failure, string place) =>
        StorageFault.Of(failure, place) is var fault && fault.Trouble == StorageTrouble.Unknown && failure is SqliteException { SqliteErrorCode: var code }
            ? new(code switch
            {
                raw.SQLITE_FULL => StorageTrouble.DiskFull,
                raw.SQLITE_BUSY or raw.SQLITE_LOCKED => StorageTrouble.InUse,
                raw.SQLITE_READONLY or raw.SQLITE_CANTOPEN or raw.SQLITE_PERM or raw.SQLITE_IOERR => StorageTrouble.NoAccess,
                raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB => StorageTrouble.Damaged,
                _ => StorageTrouble.Unknown,
            }, place, failure)
            : fault;

    /// <summary>Whether a file that can't be opened has itself to blame: its tables are others, or it says that nobody may write to it.</summary>
    internal static bool IsDamage(SqliteException failure, string file) => failure.SqliteErrorCode switch
    {
        raw.SQLITE_READONLY => IsWritable(file),
        raw.SQLITE_FULL or raw.SQLITE_BUSY or raw.SQLITE_LOCKED or raw.SQLITE_CANTOPEN or raw.SQLITE_PERM or raw.SQLITE_IOERR or raw.SQLITE_NOMEM => false,
        _ => true,
    };

    static bool IsWritable(string file)
    {
        try
        {
            using var stream = File.OpenWrite(file);
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
