namespace Vantor;

/// <summary>What a device or an account shows to sign in.</summary>
public class IdentityRequest
{
    /// <summary>A random text that nobody else knows.</summary>
    public string credential = "";

    /// <summary>The player has been here before: a credential that nobody knows is refused, and begins no new player.</summary>
    public bool isReturning;
}

/// <summary>Who signed in, and the token that says so for a while.</summary>
public class IdentityAnswer
{
    public string userId = "";
    public string token = "";
    public int secondsValid;

    /// <summary>Since when there is this player.</summary>
    public DateTime created;

    /// <summary>The server's file was damaged, and an older copy serves: the last things that the player did may be missing.</summary>
    public bool isFromCopy;
}

/// <summary>What the account service knows of a player.</summary>
public class UserIdAnswer
{
    public string id = "";
    public List<string> segments = [];
    public List<string> groups = [];
}
