using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Vantor.Server;

/// <summary>Finds the causes of database errors.</summary>
public static class DatabaseErrors
{
    /// <summary>Converts an error into a <see cref="StorageException"/>. It names the cause of the error, which the client explains to the player.</summary>
    /// <param name="path">The path that the error message names: the data folder or the file concerned.</param>
    public static StorageException ConvertToStorageException(Exception exception, string path)
    {
        var storageException = StorageException.FromException(exception, path);
        if (storageException.Error == StorageError.Unknown && exception is SqliteException databaseException)
            return new(FindCause(databaseException), path, exception);

        return storageException;
    }

    static StorageError FindCause(SqliteException exception) => exception.SqliteErrorCode switch
    {
        raw.SQLITE_FULL => StorageError.DiskFull,
        // the usual reason is the user's quota on the disk, for which SQLite has no code of its own
        raw.SQLITE_IOERR when exception.SqliteExtendedErrorCode == raw.SQLITE_IOERR_WRITE => StorageError.DiskFull,
        raw.SQLITE_BUSY or raw.SQLITE_LOCKED => StorageError.InUse,
        raw.SQLITE_READONLY or raw.SQLITE_CANTOPEN or raw.SQLITE_PERM or raw.SQLITE_IOERR => StorageError.NoAccess,
        raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB => StorageError.Damaged,
        _ => StorageError.Unknown,
    };

    /// <summary>Returns whether an error means that the database file itself is damaged. Other causes are a full disk, missing access rights or another program
    /// that uses the file.</summary>
    internal static bool IsFileDamaged(SqliteException failure, string file) => failure.SqliteErrorCode switch
    {
        // a damaged file can claim to be read-only, although the user may write to it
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
