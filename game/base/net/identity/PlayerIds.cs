namespace Vantor;

/// <summary>Who plays, where, and since when.</summary>
sealed class PlayerIds
{
    public string UserID = "";
    public string DeviceUniqueID = "";
    public string SessionID = "";
    public bool HasToldOfCopy;
}
