namespace Vantor;

/// <summary>Signs a player in with a secret text that identifies a device or an account.</summary>
public class SignInRequest
{
    /// <summary>A random secret text that identifies this device or account.</summary>
    public string credential = "";

    /// <summary>True if the player must already exist. The server then refuses an unknown credential instead of creating a new player.</summary>
    public bool isReturning;
}

/// <summary>The answer after signing in: the player's id, and a token that later requests must contain. The token expires after some time.</summary>
public class SignInResponse
{
    public string userId = "";
    public string token = "";
    public int secondsValid;

    /// <summary>When the player was created.</summary>
    public DateTime created;

    /// <summary>True if the server had to replace its damaged data with an older backup. The player's last actions may be missing.</summary>
    public bool isFromCopy;
}

/// <summary>The data that the account service returns about a player.</summary>
public class PlayerAccountResponse
{
    public string id = "";
    public List<string> segments = [];
    public List<string> groups = [];
}
