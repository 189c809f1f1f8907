using System.IO.Compression;

namespace Tests.Server;

/// <summary>Databases with players that earlier versions of the game have stored, for example "level-12".</summary>
public static class StoredPlayers
{
    static string SavesFolder => Path.Combine(AppContext.BaseDirectory, "saves");

    public static TheoryData<string> SaveNames => [.. Directory.EnumerateFiles(SavesFolder).Select(static file => Path.GetFileName(file)[..^".db.gz".Length])];

    /// <summary>Unpacks the database of a stored player into a server's data folder.</summary>
    /// <returns>The credential with which the player signs in.</returns>
    public static string UnpackDatabase(string name, string folder)
    {
        Directory.CreateDirectory(folder);
        using var packed = new GZipStream(File.OpenRead(Path.Combine(SavesFolder, name + ".db.gz")), CompressionMode.Decompress);
        using var file = File.Create(Path.Combine(folder, "players.db"));
        packed.CopyTo(file);
        return $"the credential of the stored player at {name.Replace('-', ' ')}";
    }
}
