namespace Vantor;

/// <summary>Where the game server of each environment and the account service answer. Each ends with a slash;
/// an empty one stands for the server that the game starts on this machine.</summary>
public record ServerAddresses
{
    public string dev = "";
    public string stag = "";
    public string prod = "";
    public string account = "";

    /// <summary>Says whether the receipt of a purchase is genuine.</summary>
    public string verifier = "";

    /// <summary>The same with the address of this machine's server in the empty places.</summary>
    public ServerAddresses With(string local)
    {
        return new ServerAddresses { dev = Or(dev), stag = Or(stag), prod = Or(prod), account = Or(account), verifier = Or(verifier) };

        string Or(string address) => address.Length > 0 ? address : local;
    }
}
