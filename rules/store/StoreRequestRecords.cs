namespace Vantor;

/// <summary>Buys a product of the store.</summary>
public class SendPurchaseRequest
{
    /// <summary>The platform's store.</summary>
    public string store = "";
    public string gameProductId = "";

    /// <summary>Proves a payment with real money; empty for all others.</summary>
    public string receipt = "";
}
