namespace Vantor;

/// <summary>The reasons why a file can't be read or written. The numbers are also error codes in the server's answers.</summary>
public enum StorageError
{
    None = 0,

    /// <summary>Any other error in the server.</summary>
    Unknown = 50000,
    DiskFull = 50001,

    /// <summary>The user has no permission to use the file or folder.</summary>
    NoAccess = 50002,
    Damaged = 50003,

    /// <summary>Another program is using the file.</summary>
    InUse = 50004,

    /// <summary>The game is already running and uses the same files.</summary>
    OpenTwice = 50005,
}

/// <summary>Is thrown if a file can't be read or written. The game shows the player a message that depends on the <see cref="StorageError" />.</summary>
public sealed class StorageException(StorageError error, string path, Exception? inner = null) : IOException(path, inner)
{
    const int minFreeBytes = 256 * 1024;

    public StorageError Error => error;

    /// <summary>The file or folder that can't be used.</summary>
    public string Path => Message;

    /// <summary>Returns an exception that says why a file operation has failed.
    /// Free space is checked first, because a full disk causes many kinds of failures.</summary>
    public static StorageException FromException(Exception failure, string path)
    {
        if (failure is StorageException storageException)
            return storageException;

        var error = IsDiskFull(path) ? StorageError.DiskFull : FindError(failure);
        return new(error, path, failure);
    }

    static StorageError FindError(Exception failure) => failure switch
    {
        UnauthorizedAccessException or DirectoryNotFoundException => StorageError.NoAccess,
        IOException { HResult: noSpace or noSpaceOnWindows or quotaReached or quotaReachedOnMac } => StorageError.DiskFull,
        IOException { HResult: readOnly } => StorageError.NoAccess,
        FileNotFoundException => StorageError.Unknown,
        IOException => StorageError.InUse,
        _ => StorageError.Unknown,
    };

    // error codes of the operating systems
    const int noSpace = 28, readOnly = 30, quotaReached = 122, quotaReachedOnMac = 69, noSpaceOnWindows = unchecked((int)0x80070070);

    /// <summary>Checks whether the drive that contains this path has almost no free space.</summary>
    static bool IsDiskFull(string path)
    {
        try
        {
            // a drive that reports a size of 0 doesn't count as full
            var drive = new DriveInfo(System.IO.Path.GetFullPath(path));
            return drive.TotalSize > 0 && drive.AvailableFreeSpace < minFreeBytes;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // The free space can't be determined, so the disk is assumed not to be full.
            return false;
        }
    }
}
