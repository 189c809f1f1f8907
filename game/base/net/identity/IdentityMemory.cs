using System.Security.Cryptography;

namespace Vantor.Web;

/// <summary>What this device remembers of its player, in two files. Without it a guest's city is lost.</summary>
sealed record IdentityMemory
{
    public string deviceCredential = "";

    /// <summary>The account that was used last, or linked.</summary>
    public string accountCredential = "";

    /// <summary>What signs the player in now; empty when nobody is signed in.</summary>
    public string credential = "";
    public string userId = "";
    public DateTime created;

    /// <summary>Tells when a byte of the file has changed by itself.</summary>
    public string checksum = "";

    string ComputeChecksum() => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(
        $"{deviceCredential} {accountCredential} {credential} {userId} {created.Ticks}")).AsSpan(0, 8));

    /// <summary>The better one of the two files; fresh when neither was ever written, or neither can be read.</summary>
    /// <exception cref="StorageFault">The file is there, but can't be opened.</exception>
    public static IdentityMemory Read(string file)
    {
        if (ReadOne(file) is { } own)
            return own;
        return ReadOne(CopyOf(file)) ?? new();
    }

    static string CopyOf(string file) => file + ".copy";

    /// <summary>None of a file that is missing, empty or damaged.</summary>
    static IdentityMemory? ReadOne(string file)
    {
        if (WholeFile.ReadText(file) is not { } text)
            return null;
        try
        {
            // older games wrote none
            if (GameJson.Read<IdentityMemory>(text) is { } memory && (memory.checksum.Length == 0 || memory.checksum == memory.ComputeChecksum()))
                return memory;
        }
        catch (JsonException failure)
        {
            Log.Exception(failure, "identity");
        }
        // it may still be of use to somebody who can repair it
        WholeFile.PutAside(file);
        return null;
    }

    public static bool IsWhole(string file) => File.Exists(file) && File.Exists(CopyOf(file));

    /// <exception cref="StorageFault">There is no room for it, or no access.</exception>
    public void Write(string file)
    {
        var text = Encoding.UTF8.GetBytes(GameJson.Write(this with { checksum = ComputeChecksum() }));
        foreach (var place in (string[])[file, CopyOf(file)])
            try
            {
                WholeFile.Write(place, text, isSecret: true);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                throw StorageFault.Of(failure, place);
            }
    }
}
