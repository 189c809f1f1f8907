using System.IO.Compression;

namespace Tests.Server;

/// <summary>A player as an earlier version has stored him, such as "level-12".</summary>
public static class StoredPlayer
{
    static string Place => Path.Combine(AppContext.BaseDirectory, "saves");

    public static TheoryData<string> All => [.. Directory.EnumerateFiles(Place).Select(static file => Path.GetFileName(file)[..^".db.gz".Length])];

    /// <summary>Puts his database into a server's folder.</summary>
    /// <returns>The credential by which he signs in.</returns>
    public static string Unpack(string name, string folder)
    {
        Directory.CreateDirectory(folder);
        using var packed = new GZipStream(File.OpenRead(Path.Combine(Place, name + ".db.gz")), CompressionMode.Decompress);
        using var file = File.Create(Path.Combine(folder, "players.db"));
        packed.CopyTo(file);
        return $"the credential of the stored player at {name.Replace('-', ' ')}";
    }
}
