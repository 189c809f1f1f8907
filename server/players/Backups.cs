namespace Vantor.Server;

/// <summary>The copies of a player's state that the staff has put aside.</summary>
[PlayerRecord("Backups")]
public sealed class Backups
{
    [OwnRows("about.id")]
    public List<Backup> entries = [];
}

public sealed class Backup
{
    public GameStateSaveData about = new();

    /// <summary>The player's rows as they were stored.</summary>
    public List<Row> rows = [];

    /// <summary>What backups of older servers hold instead.</summary>
    public PlayerData? state;
}
