namespace Vantor;

/// <summary>What the server does with the things that a player stores.</summary>
public static class InventoryRequests
{
    /// <summary>Throws materials away.</summary>
    public static Task<WebResult<GameResponseBase>> PostRemoveMaterials(CurrencyType materialType, int amount)
    {
        var request = new PostAPIWebRequest(EndpointType.PostRemoveMaterials);
        request.AddBody("materialType", materialType);
        request.AddBody("amount", amount);
        return request.Request<GameResponseBase>();
    }
}
