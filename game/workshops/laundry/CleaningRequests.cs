using static Vantor.WorkshopRequests;

namespace Vantor;

/// <summary>Sends the laundry page's requests to the server.</summary>
public static class CleaningRequests
{
    public static Task<WebResult<GetCleaningResponse>> GetCleaning(string playerBuildingId) =>
        LoadWorkshop<GetCleaningResponse>(EndpointType.GetCleaningInfo, playerBuildingId);

    public static Task<WebResult<CleaningSlotResponse>> AddItemCleaning(string playerBuildingId, int slotNumber, string playerItemId) =>
        PostRequest<CleaningSlotResponse>(EndpointType.PostAddItemCleaning,
            new WorkshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId });

    public static Task<WebResult<CleaningSlotResponse>> HurryUpCleaning(string playerBuildingId, int slotNumber, bool paysWithGems, bool paysWithAd) =>
        PostRequest<CleaningSlotResponse>(EndpointType.PostHurryUpCleaning,
            new HurryUpWorkshopRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, boughtHC = paysWithGems, boughtAD = paysWithAd });

    public static Task<WebResult<CleaningCollectSlotResponse>> CollectItemResponse(string playerBuildingId, int slotNumber) =>
        PostRequest<CleaningCollectSlotResponse>(EndpointType.PostCollectCleaning,
            new WorkshopSlotRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber });

    public static Task<WebResult<GetCleaningResponse>> BuySlotResponse(string playerBuildingId) =>
        PostRequest<GetCleaningResponse>(EndpointType.PostBuySlotCleaning, new BuildingInteriorRequest { playerBuildingId = playerBuildingId });

    public static Task<WebResult<GetCleaningResponse>> RentSlotResponse(string playerBuildingId, string adControlId) =>
        PostRequest<GetCleaningResponse>(EndpointType.PostRentSlotCleaning,
            new RentWorkshopSlotRequest { playerBuildingId = playerBuildingId, adControlId = adControlId });
}
