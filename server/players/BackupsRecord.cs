namespace Vantor.Server;

/// <summary>The backups of a player's state that the staff has created.</summary>
[PlayerRecord("Backups")]
public sealed class BackupsRecord
{
    [StoredInSeparateRows("about.id")]
    public List<PlayerBackup> entries = [];
}

public sealed class PlayerBackup
{
    public GameStateSaveData about = new();

    /// <summary>The player's database rows at the time of the backup.</summary>
    public List<DatabaseRow> rows = [];

    /// <summary>The player's complete state, if an older server version created the backup. Newer backups contain the player's database rows instead.</summary>
    public PlayerData? state;
}
