namespace Vantor;

/// <summary>What the server does with the things that a player stores.</summary>
public static class InventoryRequests
{
    /// <summary>Throws materials away.</summary>
    public static Task<WebResult<GameResponseBase>> PostRemoveMaterials(CurrencyType materialType, int amount) =>
        new PostAPIWebRequest(EndpointType.PostRemoveMaterials) { Body = new RemoveMaterialsRequest { materialType = materialType, amount = amount } }
            .Request<GameResponseBase>();
}
