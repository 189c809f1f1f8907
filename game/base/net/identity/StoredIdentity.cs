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

    /// <summary>True if the checksum fits the other values. Files of older versions have no checksum and count as intact.</summary>
    bool IsIntact => checksum.Length == 0 || checksum == ComputeChecksum();

    string ComputeChecksum()
    {
        const int checksumBytes = 8;
        var allValues = $"{deviceCredential} {accountCredential} {credential} {userId} {created.Ticks}";
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes(allValues));
        return Convert.ToHexString(hash.AsSpan(0, checksumBytes));
    }

    /// <summary>Reads the file, or its copy if the file is missing or damaged. Returns empty data if neither can be used.</summary>
    /// <exception cref="StorageException">The file or its copy exists, but can't be opened.</exception>
    public static StoredIdentity ReadIntactFile(string file) => ReadFile(file) ?? ReadFile(GetCopyPath(file)) ?? new();

    static string GetCopyPath(string file) => file + ".copy";

    /// <summary>Reads one file. Returns null if it is missing, empty or damaged.</summary>
    static StoredIdentity? ReadFile(string file)
    {
        var text = AtomicFile.ReadTextIfExists(file);
        if (text is null)
            return null;

        StoredIdentity? identity = null;
        try
        {
            identity = GameJson.Deserialize<StoredIdentity>(text);
        }
        catch (JsonException failure)
        {
            Log.Exception(failure, about: "identity");
        }

        if (identity is not null && identity.IsIntact)
            return identity;

        // keeps the damaged file under another name, because it may be possible to repair it
        AtomicFile.RenameDamagedFile(file);
        return null;
    }

    public static bool HasBothFiles(string file) => File.Exists(file) && File.Exists(GetCopyPath(file));

    /// <exception cref="StorageException">The disk is full, or access is denied.</exception>
    public void WriteBothFiles(string file)
    {
        var text = GameJson.Serialize(this with { checksum = ComputeChecksum() });
        var content = Encoding.UTF8.GetBytes(text);
        WriteFile(file, content);
        WriteFile(GetCopyPath(file), content);
    }

    static void WriteFile(string path, byte[] content)
    {
        try
        {
            AtomicFile.Write(path, content, isReadableByOwnerOnly: true);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw StorageException.FromException(failure, path);
        }
    }
}
