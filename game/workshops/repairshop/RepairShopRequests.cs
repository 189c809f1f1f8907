using static Vantor.WorkshopRequests;

namespace Vantor;

/// <summary>Sends the repair shop page's requests to the server.</summary>
public static class RepairShopRequests
{
    public static Task<WebResult<ResponseGetRepairShop>> GetRepairShopInfo(string playerBuildingId) =>
        LoadWorkshop<ResponseGetRepairShop>(EndpointType.GetRepairShopInfo, playerBuildingId);

    /// <param name="id">The id of the kind of repair that the player has chosen. Each kind has its own price and chance of success.</param>
    public static Task<WebResult<ReponsePostItemToRepairShop>> PostItemToRepairShop(string playerBuildingId, int slotNumber, string playerItemId, string id) =>
        PostWorkshopRequest<ReponsePostItemToRepairShop>(EndpointType.PostItemToRepairShop,
            new RepairItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId, id = id });

    public static Task<WebResult<ResponseRepairResult>> PostRepairResult(string playerBuildingId, int slotNumber) =>
        PostWorkshopRequest<ResponseRepairResult>(EndpointType.PostRepairResult,
            new RequestWithWorkshopSlot { playerBuildingId = playerBuildingId, slotNumber = slotNumber });

    public static Task<WebResult<ResponseCollectItem>> PostRepairCollectItem(string playerBuildingId, int slotNumber, bool payToCollect) =>
        PostWorkshopRequest<ResponseCollectItem>(EndpointType.PostRepairCollectItem,
            new CollectRepairedItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, payToCollect = payToCollect });

    public static Task<WebResult<ResponseHurryUpItem>> PostRepairHurryUpItem(string playerBuildingId, int slotNumber, bool paysWithGems, bool paysWithAd) =>
        PostWorkshopRequest<ResponseHurryUpItem>(EndpointType.PostRepairHurryUpItem,
            new HurryUpWorkshopRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, boughtHC = paysWithGems, boughtAD = paysWithAd });

    public static Task<WebResult<ResponseGetRepairShop>> PostBuySlotRepairShop(string playerBuildingId) =>
        PostWorkshopRequest<ResponseGetRepairShop>(EndpointType.PostBuySlotRepairShop, new BuildingInteriorRequestBase { playerBuildingId = playerBuildingId });

    public static Task<WebResult<ResponseGetRepairShop>> PostRentSlotRepairShop(string playerBuildingId, string adControlId) =>
        PostWorkshopRequest<ResponseGetRepairShop>(EndpointType.PostRentSlotRepairShop,
            new RentWorkshopSlotRequest { playerBuildingId = playerBuildingId, adControlId = adControlId });
}
