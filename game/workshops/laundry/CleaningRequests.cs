using static Vantor.WorkshopRequests;

namespace Vantor;

/// <summary>Sends the laundry page's requests to the server.</summary>
public static class CleaningRequests
{
    public static Task<WebResult<GetCleaningResponse>> GetCleaning(string playerBuildingId) =>
        LoadWorkshop<GetCleaningResponse>(EndpointType.GetCleaningInfo, playerBuildingId);

    public static Task<WebResult<CleaningSlotResponse>> AddItemCleaning(string playerBuildingId, int slotNumber, string playerItemId) =>
        PostWorkshopRequest<CleaningSlotResponse>(EndpointType.PostAddItemCleaning,
            new AddWorkshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId });

    public static Task<WebResult<CleaningSlotResponse>> HurryUpCleaning(string playerBuildingId, int slotNumber, bool paysWithGems, bool paysWithAd) =>
        PostWorkshopRequest<CleaningSlotResponse>(EndpointType.PostHurryUpCleaning,
            new HurryUpWorkshopRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, boughtHC = paysWithGems, boughtAD = paysWithAd });

    public static Task<WebResult<CleaningCollectSlotResponse>> CollectItemResponse(string playerBuildingId, int slotNumber) =>
        PostWorkshopRequest<CleaningCollectSlotResponse>(EndpointType.PostCollectCleaning,
            new RequestWithWorkshopSlot { playerBuildingId = playerBuildingId, slotNumber = slotNumber });

    public static Task<WebResult<GetCleaningResponse>> BuySlotResponse(string playerBuildingId) =>
        PostWorkshopRequest<GetCleaningResponse>(EndpointType.PostBuySlotCleaning, new BuildingInteriorRequestBase { playerBuildingId = playerBuildingId });

    public static Task<WebResult<GetCleaningResponse>> RentSlotResponse(string playerBuildingId, string adControlId) =>
        PostWorkshopRequest<GetCleaningResponse>(EndpointType.PostRentSlotCleaning,
            new RentWorkshopSlotRequest { playerBuildingId = playerBuildingId, adControlId = adControlId });
}
