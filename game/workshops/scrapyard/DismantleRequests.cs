using static Vantor.WorkshopRequests;

namespace Vantor;

/// <summary>Sends the scrapyard page's requests to the server.</summary>
public static class DismantleRequests
{
    public static Task<WebResult<GetDismantleInfoResponse>> GetDismantleInfo(string playerBuildingId) =>
        LoadWorkshop<GetDismantleInfoResponse>(EndpointType.GetDismantleInfo, playerBuildingId);

    public static Task<WebResult<GetDismantleInfoResponse>> PostDismantleAddItem(string playerBuildingId,
        DismantleTab tab, string playerItemId, int slotNumber) =>
        PostWorkshopRequest<GetDismantleInfoResponse>(EndpointType.PostDismantleAdd,
            new DismantleItemRequest { playerBuildingId = playerBuildingId, tab = tab, playerItemId = playerItemId, slotNumber = slotNumber });

    public static Task<WebResult<GetDismantleInfoResponse>> PostDismantleItemHurryUp(string playerBuildingId,
        bool paysWithAd, string adControlId, int slotNumber) =>
        PostHurryUp(EndpointType.PostDismantleItemHurryUp, playerBuildingId, paysWithAd, adControlId, slotNumber);

    public static Task<WebResult<GetDismantleInfoResponse>> PostDismantleFrameHurryUp(string playerBuildingId,
        bool paysWithAd, string adControlId, int slotNumber) =>
        PostHurryUp(EndpointType.PostDismantleFrameHurryUp, playerBuildingId, paysWithAd, adControlId, slotNumber);

    static Task<WebResult<GetDismantleInfoResponse>> PostHurryUp(EndpointType endpoint,
        string playerBuildingId, bool paysWithAd, string adControlId, int slotNumber) =>
        PostWorkshopRequest<GetDismantleInfoResponse>(endpoint,
            new HurryUpDismantlingRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, boughtAD = paysWithAd, adControlId = adControlId },
            paysWithAd ? CreateSettingsForAdPaidRequest() : null);

    public static Task<WebResult<PostDismantleItemCollectResponse>> PostDismantleItemCollect(string playerBuildingId,
        CurrencyType materialType, int slotNumber) =>
        PostWorkshopRequest<PostDismantleItemCollectResponse>(EndpointType.GetDismantleCollectItem,
            new CollectDismantledMaterialRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, materialType = materialType });

    /// <summary>Collects parts of a dismantled vehicle. The displayed level and wallet change only after the parts have reached the storage.</summary>
    public static Task<WebResult<PostDismantleFrameCollectResponse>> PostDismantleFrameCollect(string playerBuildingId, int slotNumber, string itemConfigId) =>
        PostWorkshopRequest<PostDismantleFrameCollectResponse>(EndpointType.GetDismantleCollectFrame,
            new CollectDismantledPartRequest
            {
                playerBuildingId = playerBuildingId,
                slotNumber = slotNumber.ToString(CultureInfo.InvariantCulture),
                itemConfigId = itemConfigId,
            },
            new GameUpdateSettings().DelayUpdates(GameUpdateType.Status, GameUpdateType.Wallet));

    public static Task<WebResult<GetDismantleInfoResponse>> PostDismantleRentSlotItem(string playerBuildingId, DismantleTab tab, string adControlId) =>
        PostWorkshopRequest<GetDismantleInfoResponse>(EndpointType.PostDismantleRentSlotItem,
            new AddDismantleSlotRequest { playerBuildingId = playerBuildingId, tab = tab, adControlId = adControlId }, CreateSettingsForAdPaidRequest());

    public static Task<WebResult<GetDismantleInfoResponse>> PostDismantlePurchaseSlotItem(string playerBuildingId, DismantleTab tab) =>
        PostWorkshopRequest<GetDismantleInfoResponse>(EndpointType.PostDismantlePurchaseSlot,
            new AddDismantleSlotRequest { playerBuildingId = playerBuildingId, tab = tab });
}
