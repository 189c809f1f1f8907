namespace Vantor;

/// <summary>A request of staff about a certain player.</summary>
public class StaffRequest
{
    public string userId = "";
}

/// <summary>Creates a backup of a player's state.</summary>
public sealed class CreateBackupRequest : StaffRequest
{
    public string tag = "";
    public string desc = "";
}

/// <summary>Refers to a backup.</summary>
public sealed class BackupRequest : StaffRequest
{
    public string backupId = "";
}
