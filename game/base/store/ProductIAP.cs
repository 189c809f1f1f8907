namespace Vantor;

/// <summary>A payment whose goods the server hasn't delivered yet, as this device keeps it.</summary>
public class ProductIAP
{
    public string productID = "";
    public string transactionID = "";

    /// <summary>As the payment service delivered it.</summary>
    public string receipt = "";

    /// <summary>How often the server has given no answer to it.</summary>
    public int retryCount;

    /// <summary>Who has paid: others on this device don't get it.</summary>
    public string userId = "";

    /// <summary>What the server is asked for.</summary>
    public SendPurchaseRequest request = new();

    /// <summary>What it has brought.</summary>
    [JsonIgnore] public List<RewardValueData> rewards = [];
}
