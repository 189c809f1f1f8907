namespace Vantor;

/// <summary>The addresses of the game's servers, each with a slash at the end. If one is empty, the game uses the server that runs on this machine.</summary>
public record ServerAddresses
{
    public string dev = "";
    public string stag = "";
    public string prod = "";
    public string account = "";

    /// <summary>The service that verifies the receipts of purchases.</summary>
    public string verifier = "";

    /// <summary>Returns a copy in which empty addresses are replaced by the given one.</summary>
    public ServerAddresses WithDefaultAddress(string defaultAddress)
    {
        return new ServerAddresses { dev = Or(dev), stag = Or(stag), prod = Or(prod), account = Or(account), verifier = Or(verifier) };

        string Or(string address) => address.Length > 0 ? address : defaultAddress;
    }
}
