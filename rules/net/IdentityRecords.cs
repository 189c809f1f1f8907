namespace Vantor;

/// <summary>Signs in a device or an account.</summary>
public class IdentityRequest
{
    /// <summary>A random text that only this device or account knows.</summary>
    public string credential = "";

    /// <summary>True if the player has played before. If the credential is unknown, the server then refuses it instead of creating a new player.</summary>
    public bool isReturning;
}

/// <summary>The player who has signed in, and a token for further requests that is valid for a limited time.</summary>
public class IdentityResponse
{
    public string userId = "";
    public string token = "";
    public int secondsValid;

    /// <summary>When the player was created.</summary>
    public DateTime created;

    /// <summary>True if the server's data file was damaged and replaced with an older backup. The player's last actions may be missing in it.</summary>
    public bool isFromCopy;
}

/// <summary>The data that the account service returns about a player.</summary>
public class UserIdResponse
{
    public string id = "";
    public List<string> segments = [];
    public List<string> groups = [];
}
