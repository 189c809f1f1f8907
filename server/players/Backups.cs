namespace Vantor.Server;

/// <summary>The copies of a player's state that the staff has put aside.</summary>
public sealed class Backups
{
    public List<Backup> entries = [];
}

public sealed class Backup
{
    public GameStateSaveData about = new();
    public PlayerData state = new();
}
