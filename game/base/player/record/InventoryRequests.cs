namespace Vantor;

/// <summary>Sends the server requests about the player's inventory.</summary>
public static class InventoryRequests
{
    /// <summary>Discards materials.</summary>
    public static Task<WebResult<GameResponseBase>> PostRemoveMaterials(CurrencyType materialType, int amount) =>
        new PostAPIWebRequest(EndpointType.PostRemoveMaterials) { Body = new RemoveMaterialsRequest { materialType = materialType, amount = amount } }
            .Request<GameResponseBase>();
}
