namespace Vantor;

/// <summary>Base class for requests with which the company's support staff reads or changes the data of one player.</summary>
public class StaffRequestBase
{
    public string userId = "";
}

/// <summary>Creates a backup of a player's data.</summary>
public sealed class CreateBackupRequest : StaffRequestBase
{
    public string tag = "";
    public string desc = "";
}

/// <summary>Restores or deletes a backup of a player's data.</summary>
public sealed class RestoreOrDeleteBackupRequest : StaffRequestBase
{
    public string backupId = "";
}
