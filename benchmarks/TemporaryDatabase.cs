namespace Bench;

/// <summary>A new database for simulated players, in a folder of its own. Disposing it deletes the folder.</summary>
sealed class TemporaryDatabase : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("bench-");
    readonly GameDatabase database;

    public TemporaryDatabase() => database = new GameDatabase(Path.Combine(folder.FullName, "players.db"));

    /// <summary>Creates a player without any data. The seed makes the player's random numbers repeatable.</summary>
    public Player CreatePlayer(int seed) => new("ada", database, seed);

    public void Dispose()
    {
        database.Dispose();
        folder.Delete(recursive: true);
    }
}
