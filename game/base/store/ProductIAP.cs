namespace Vantor;

/// <summary>A payment whose goods the server hasn't delivered yet, as saved on this device.</summary>
public class ProductIAP
{
    public string productID = "";
    public string transactionID = "";

    /// <summary>The receipt as the payment service sent it.</summary>
    public string receipt = "";

    /// <summary>How often the request for the purchased goods has failed and had to be repeated.</summary>
    public int retryCount;

    /// <summary>The ID of the player who paid. Other players on this device don't get the goods.</summary>
    public string userId = "";

    /// <summary>The request that is sent to the server for the goods.</summary>
    public SendPurchaseRequest request = new();

    /// <summary>The rewards that the server delivered.</summary>
    [JsonIgnore]
    public List<RewardValueData> rewards = [];
}
