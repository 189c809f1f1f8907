namespace Vantor;

/// <summary>Base class for requests with which employees work on the data of one player.</summary>
public class StaffRequest
{
    public string userId = "";
}

/// <summary>Creates a backup of a player's data.</summary>
public sealed class CreateBackupRequest : StaffRequest
{
    public string tag = "";
    public string desc = "";
}

/// <summary>Restores or deletes a backup of a player's data.</summary>
public sealed class BackupRequest : StaffRequest
{
    public string backupId = "";
}
