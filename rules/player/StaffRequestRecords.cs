namespace Vantor;

/// <summary>Names the player whom the staff means.</summary>
public class StaffRequest
{
    public string userId = "";
}

/// <summary>Puts a copy of a player's state aside.</summary>
public sealed class NewBackupRequest : StaffRequest
{
    public string tag = "";
    public string desc = "";
}

/// <summary>Names such a copy.</summary>
public sealed class BackupRequest : StaffRequest
{
    public string backupId = "";
}
