namespace Vantor.Assemble;

/// <summary>Asks the server about the halls. All but the collecting end with success or with the screen of a lost connection.</summary>
public static class AssembleRequests
{
    /// <summary>The city asks in passing too, when gains may still wait to be shown: they are left out.</summary>
    public static Task<WebResult<ResponseGetAssembleInfo>> GetAssembleInfo(string playerBuildingId)
    {
        var updates = new GameUpdateSettings();
        foreach (var gain in (ReadOnlySpan<GameUpdateType>)[GameUpdateType.Wallet, GameUpdateType.Status, GameUpdateType.HaulShop])
            updates.RemoveGameUpdate(gain);
        return WorkshopCalls.Get<ResponseGetAssembleInfo>(EndpointType.GetAssembleInfo, playerBuildingId, updates);
    }

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssembleAddFrame(string playerBuildingId, string playerItemId, int slotNumber) =>
        Post(EndpointType.PostAssembleAddFrame, new WorkshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId });

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssembleAddPart(string playerBuildingId, string playerItemId, int slotNumber) =>
        Post(EndpointType.PostAssembleAddPart, new WorkshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId });

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssembleStart(string playerBuildingId, int slotNumber) =>
        Post(EndpointType.PostAssembleStart, new WorkshopSlotRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber });

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssembleSellFrame(string playerBuildingId, int slotNumber) =>
        Post(EndpointType.PostAssembleSellFrame, new WorkshopSlotRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber });

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssembleHurryUp(string playerBuildingId, int slotNumber, bool boughtAD, string adControlId) =>
        Post(EndpointType.PostAssembleHurryUp, new AssembleHurryRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, boughtAD = boughtAD, adControlId = boughtAD ? adControlId : null }, WorkshopCalls.WithAds());

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssemblePurchasePart(string playerBuildingId, string partItemConfigId, int slotNumber, int amount, string adControlId) =>
        Post(EndpointType.PostAssemblePurchasePart, new PurchasePartRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, partItemConfigId = partItemConfigId, amount = amount, adControlId = adControlId }, WorkshopCalls.WithAds());

    /// <summary>Comes back with its failure, since a full storage is none of the connection.</summary>
    public static Task<WebResult<ResponsePostAssembleCollectItem>> PostAssembleCollectItem(string playerBuildingId, int slotNumber) =>
        new PostAPIWebRequest(EndpointType.PostAssembleCollectItem) { Body = new WorkshopSlotRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber }, canFail = true }.Request<ResponsePostAssembleCollectItem>();

    static Task<WebResult<ResponseGetAssembleInfo>> Post(EndpointType endpoint, object body, GameUpdateSettings? updates = null) => WorkshopCalls.Post<ResponseGetAssembleInfo>(endpoint, body, updates);
}
