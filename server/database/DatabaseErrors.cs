using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Vantor.Server;

/// <summary>Finds out the causes of database errors.</summary>
public static class DatabaseErrors
{
    /// <summary>Returns the cause of an error, for which the client has a text.</summary>
    /// <param name="place">The path to name in the error message: the data folder or the file concerned.</param>
    public static StorageException FindCause(Exception failure, string place) =>
        StorageException.FromException(failure, place) is var fault
        && fault.Error == StorageError.Unknown && failure is SqliteException { SqliteErrorCode: var code }
            ? new(code switch
            {
                raw.SQLITE_FULL => StorageError.DiskFull,
                raw.SQLITE_BUSY or raw.SQLITE_LOCKED => StorageError.InUse,
                raw.SQLITE_READONLY or raw.SQLITE_CANTOPEN or raw.SQLITE_PERM or raw.SQLITE_IOERR => StorageError.NoAccess,
                raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB => StorageError.Damaged,
                _ => StorageError.Unknown,
            }, place, failure)
            : fault;

    /// <summary>Returns whether a database can't be opened because the file itself is damaged. Other causes are the disk, missing rights and other
    /// programs.</summary>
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
