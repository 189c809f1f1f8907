namespace Vantor;

/// <summary>The addresses of the game's servers, each with a slash at the end. If one is empty, the game uses the server that runs on this machine.</summary>
public record ServerAddresses
{
    public string developmentServer = "";
    public string stagingServer = "";
    public string productionServer = "";
    public string accountService = "";

    /// <summary>The address of the service that verifies the receipts of purchases.</summary>
    public string receiptVerifier = "";

    /// <summary>Returns a copy in which empty addresses are replaced by the given one.</summary>
    public ServerAddresses WithDefaultAddress(string defaultAddress)
    {
        return new ServerAddresses
        {
            developmentServer = ReplaceIfEmpty(developmentServer),
            stagingServer = ReplaceIfEmpty(stagingServer),
            productionServer = ReplaceIfEmpty(productionServer),
            accountService = ReplaceIfEmpty(accountService),
            receiptVerifier = ReplaceIfEmpty(receiptVerifier),
        };

        string ReplaceIfEmpty(string address) => address.Length > 0 ? address : defaultAddress;
    }
}
