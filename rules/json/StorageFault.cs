namespace Vantor;

/// <summary>The reasons why a file can't be used. The numbers are also error codes in the server's answers.</summary>
public enum StorageTrouble
{
    None = 0,

    /// <summary>Any other error within the server.</summary>
    Unknown = 50000,
    DiskFull = 50001,

    /// <summary>The user has no permission to use the file or folder.</summary>
    NoAccess = 50002,
    Damaged = 50003,

    /// <summary>Another program is using the file.</summary>
    InUse = 50004,

    /// <summary>The game is already running.</summary>
    OpenTwice = 50005,
}

/// <summary>Thrown if a file can't be read or written. The game shows the player a message for each <see cref="StorageTrouble" />.</summary>
public sealed class StorageFault(StorageTrouble trouble, string path, Exception? inner = null) : IOException(path, inner)
{
    const int least = 256 * 1024;

    public StorageTrouble Trouble => trouble;

    /// <summary>The file or folder that can't be used.</summary>
    public string Path => Message;

    /// <summary>Determines why a file operation has failed. Free space is checked first, because a full disk can cause many kinds of exceptions.</summary>
    public static StorageFault Of(Exception failure, string path) => failure as StorageFault ?? new(failure switch
    {
        _ when IsDiskFull(path) => StorageTrouble.DiskFull,
        UnauthorizedAccessException or DirectoryNotFoundException => StorageTrouble.NoAccess,
        IOException { HResult: noSpace or noSpaceOnWindows } => StorageTrouble.DiskFull,
        IOException { HResult: readOnly } => StorageTrouble.NoAccess,
        FileNotFoundException => StorageTrouble.Unknown,
        IOException => StorageTrouble.InUse,
        _ => StorageTrouble.Unknown,
    }, path, failure);

    const int noSpace = 28, readOnly = 30, noSpaceOnWindows = unchecked((int)0x80070070);

    static bool IsDiskFull(string path)
    {
        try
        {
            return new DriveInfo(System.IO.Path.GetFullPath(path)) is { TotalSize: > 0, AvailableFreeSpace: < least };
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // The free space of this location is unknown.
            return false;
        }
    }
}
