using System.Security.Cryptography;

namespace Vantor.Web;

/// <summary>The credentials of this device's player, stored in two identical files. If both are lost, a guest loses all progress.</summary>
sealed record StoredIdentity
{
    public string deviceCredential = "";

    /// <summary>The credential of the account that was last used or linked.</summary>
    public string accountCredential = "";

    /// <summary>The credential of the signed-in player, or an empty text.</summary>
    public string credential = "";
    public string userId = "";
    public DateTime created;

    /// <summary>A checksum over all other values, to detect damaged files.</summary>
    public string checksum = "";

    string ComputeChecksum() => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(
        $"{deviceCredential} {accountCredential} {credential} {userId} {created.Ticks}")).AsSpan(0, 8));

    /// <summary>Reads the file, or its copy if the file is missing or damaged. Returns empty data if neither can be used.</summary>
    /// <exception cref="StorageException">The file or its copy exists, but can't be opened.</exception>
    public static StoredIdentity ReadIntactFile(string file)
    {
        if (ReadFile(file) is { } intact)
            return intact;
        return ReadFile(GetCopyPath(file)) ?? new();
    }

    static string GetCopyPath(string file) => file + ".copy";

    /// <summary>Reads one file. Returns null if it is missing, empty or damaged.</summary>
    static StoredIdentity? ReadFile(string file)
    {
        if (AtomicFile.ReadTextIfExists(file) is not { } text)
            return null;

        try
        {
            // files of older versions have no checksum
            if (GameJson.Deserialize<StoredIdentity>(text) is { } memory && (memory.checksum.Length == 0 || memory.checksum == memory.ComputeChecksum()))
                return memory;
        }
        catch (JsonException failure)
        {
            Log.Exception(failure, "identity");
        }

        // keep the damaged file, because it may be possible to repair it
        AtomicFile.RenameDamagedFile(file);
        return null;
    }

    public static bool HasBothFiles(string file) => File.Exists(file) && File.Exists(GetCopyPath(file));

    /// <exception cref="StorageException">The disk is full, or access is denied.</exception>
    public void WriteBothFiles(string file)
    {
        var text = Encoding.UTF8.GetBytes(GameJson.Serialize(this with { checksum = ComputeChecksum() }));
        foreach (var path in (string[])[file, GetCopyPath(file)])
            try
            {
                AtomicFile.Write(path, text, isReadableByOwnerOnly: true);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                throw StorageException.FromException(failure, path);
            }
    }
}
