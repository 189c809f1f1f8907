using static Vantor.WorkshopRequests;

namespace Vantor;

/// <summary>Sends the laundry page's requests to the server.</summary>
public static class CleaningRequests
{
    public static Task<WebResult<GetCleaningResponse>> GetCleaning(string playerBuildingId) =>
        Get<GetCleaningResponse>(EndpointType.GetCleaningInfo, playerBuildingId);

    public static Task<WebResult<CleaningSlotResponse>> AddItemCleaning(string playerBuildingId, int slotNumber, string playerItemId) =>
        Post<CleaningSlotResponse>(EndpointType.PostAddItemCleaning,
            new WorkshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId });

    public static Task<WebResult<CleaningSlotResponse>> HurryUpCleaning(string playerBuildingId, int slotNumber, bool boughtHC, bool boughtAD) =>
        Post<CleaningSlotResponse>(EndpointType.PostHurryUpCleaning,
            new WorkshopHurryRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, boughtHC = boughtHC, boughtAD = boughtAD });

    public static Task<WebResult<CleaningCollectSlotResponse>> CollectItemResponse(string playerBuildingId, int slotNumber) =>
        Post<CleaningCollectSlotResponse>(EndpointType.PostCollectCleaning,
            new WorkshopSlotRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber });

    public static Task<WebResult<GetCleaningResponse>> BuySlotResponse(string playerBuildingId) =>
        Post<GetCleaningResponse>(EndpointType.PostBuySlotCleaning, new BuildingInteriorRequest { playerBuildingId = playerBuildingId });

    public static Task<WebResult<GetCleaningResponse>> RentSlotResponse(string playerBuildingId, string adControlId) =>
        Post<GetCleaningResponse>(EndpointType.PostRentSlotCleaning, new RentSlotRequest { playerBuildingId = playerBuildingId, adControlId = adControlId });
}
