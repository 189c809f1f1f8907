namespace Vantor;

/// <summary>The ids of the player, the device and the session.</summary>
sealed class PlayerSession
{
    public string UserID = "";
    public string DeviceUniqueID = "";
    public string SessionID = "";
    public bool HasCheckedForRestoredBackup;
}
