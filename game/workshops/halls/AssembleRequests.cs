namespace Vantor.Assemble;

/// <summary>
/// Sends the vehicle halls' requests to the server. Only <see cref="PostAssembleCollectItem"/> returns a failure to its caller.
/// If another request fails, a popup opens.
/// </summary>
public static class AssembleRequests
{
    /// <summary>Loads the data of a hall, without updating the player's money and level.</summary>
    public static Task<WebResult<ResponseGetAssembleInfo>> GetAssembleInfo(string playerBuildingId)
    {
        var updates = new GameUpdateSettings();
        updates.RemoveGameUpdate(GameUpdateType.Wallet);
        updates.RemoveGameUpdate(GameUpdateType.Status);
        updates.RemoveGameUpdate(GameUpdateType.HaulShop);
        return WorkshopRequests.LoadWorkshop<ResponseGetAssembleInfo>(EndpointType.GetAssembleInfo, playerBuildingId, updates);
    }

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssembleAddFrame(string playerBuildingId, string playerItemId, int slotNumber) =>
        Post(EndpointType.PostAssembleAddFrame,
            new AddWorkshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId });

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssembleAddPart(string playerBuildingId, string playerItemId, int slotNumber) =>
        Post(EndpointType.PostAssembleAddPart,
            new AddWorkshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId });

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssembleStart(string playerBuildingId, int slotNumber) =>
        Post(EndpointType.PostAssembleStart, new RequestWithWorkshopSlot { playerBuildingId = playerBuildingId, slotNumber = slotNumber });

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssembleSellFrame(string playerBuildingId, int slotNumber) =>
        Post(EndpointType.PostAssembleSellFrame, new RequestWithWorkshopSlot { playerBuildingId = playerBuildingId, slotNumber = slotNumber });

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssembleHurryUp(string playerBuildingId, int slotNumber, bool paysWithAd, string adControlId) =>
        Post(EndpointType.PostAssembleHurryUp, new HurryUpAssemblyRequest
        {
            playerBuildingId = playerBuildingId,
            slotNumber = slotNumber,
            boughtAD = paysWithAd,
            adControlId = paysWithAd ? adControlId : null,
        }, WorkshopRequests.CreateSettingsForAdPaidRequest());

    public static Task<WebResult<ResponseGetAssembleInfo>> PostAssemblePurchasePart(string playerBuildingId,
        string partItemConfigId, int slotNumber, int amount, string adControlId) =>
        Post(EndpointType.PostAssemblePurchasePart, new BuyAssemblyPartsRequest
        {
            playerBuildingId = playerBuildingId,
            slotNumber = slotNumber,
            partItemConfigId = partItemConfigId,
            amount = amount,
            adControlId = adControlId,
        }, WorkshopRequests.CreateSettingsForAdPaidRequest());

    /// <summary>Collects the finished vehicle. The caller must handle a failure, because the storage may be full.</summary>
    public static Task<WebResult<ResponsePostAssembleCollectItem>> PostAssembleCollectItem(string playerBuildingId, int slotNumber) =>
        new PostAPIWebRequest(EndpointType.PostAssembleCollectItem)
        {
            Body = new RequestWithWorkshopSlot { playerBuildingId = playerBuildingId, slotNumber = slotNumber },
            canFail = true,
        }.Request<ResponsePostAssembleCollectItem>();

    static Task<WebResult<ResponseGetAssembleInfo>> Post(EndpointType endpoint, object body, GameUpdateSettings? updates = null) =>
        WorkshopRequests.PostWorkshopRequest<ResponseGetAssembleInfo>(endpoint, body, updates);
}
