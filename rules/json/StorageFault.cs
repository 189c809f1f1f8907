namespace Vantor;

/// <summary>What keeps the game or its server from their files. The numbers travel as codes of answers.</summary>
public enum StorageTrouble
{
    None = 0,

    /// <summary>Something else went wrong, inside the server.</summary>
    Unknown = 50000,
    DiskFull = 50001,

    /// <summary>The file or its folder belongs to somebody else, or can't be written.</summary>
    NoAccess = 50002,
    Damaged = 50003,

    /// <summary>Another program holds the file.</summary>
    InUse = 50004,

    /// <summary>The game is open already.</summary>
    OpenTwice = 50005,
}

/// <summary>A file that can't be read or written, by its cause, which the player is told in his language.</summary>
public sealed class StorageFault(StorageTrouble trouble, string path, Exception? inner = null) : IOException(path, inner)
{
    const int least = 256 * 1024;

    public StorageTrouble Trouble => trouble;

    /// <summary>The file or folder it is about.</summary>
    public string Path => Message;

    /// <summary>Finds the cause of a failure at a file. A full disk shows itself in many ways, few of which say so.</summary>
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
            // a place that nobody can measure
            return false;
        }
    }
}
