using static Vantor.WorkshopRequests;

namespace Vantor;

/// <summary>Sends the college page's requests to the server.</summary>
public static class CollegeRequests
{
    public static Task<WebResult<ResponseGetCollege>> GetCollege(string playerBuildingId) =>
        LoadWorkshop<ResponseGetCollege>(EndpointType.GetCollegeInfo, playerBuildingId);

    public static Task<WebResult<ResponsePostItemToCollege>> AddItem(string playerBuildingId, int slotNumber, string playerItemId) =>
        PostRequest<ResponsePostItemToCollege>(EndpointType.PostItemToCollege,
            new WorkshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId });

    public static Task<WebResult<ResponseHurryUpCollegeItem>> HurryUp(string playerBuildingId, int slotNumber, bool paysWithGems, bool paysWithAd) =>
        PostRequest<ResponseHurryUpCollegeItem>(EndpointType.PostCollegeHurryUpItem,
            new HurryUpWorkshopRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, boughtHC = paysWithGems, boughtAD = paysWithAd });

    /// <summary>Collects the item without the usual animation for new items, because the player has just seen it.</summary>
    public static Task<WebResult<ResponseCollectCollegeItem>> CollectItem(string playerBuildingId, int slotNumber)
    {
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.Inventory, new UpdateSettings(checkChanges: false));
        return PostRequest<ResponseCollectCollegeItem>(EndpointType.PostCollegeCollectItem,
            new WorkshopSlotRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber }, updates);
    }

    public static Task<WebResult<ResponseGetCollege>> BuySlotResponse(string playerBuildingId) =>
        PostRequest<ResponseGetCollege>(EndpointType.PostBuySlotCollege, new BuildingInteriorRequest { playerBuildingId = playerBuildingId });

    public static Task<WebResult<ResponseRentCollegeSlot>> PostRentSlotCollege(string playerBuildingId, string adControlId) =>
        PostRequest<ResponseRentCollegeSlot>(EndpointType.PostRentSlotCollege,
            new RentWorkshopSlotRequest { playerBuildingId = playerBuildingId, adControlId = adControlId }, CreateAdUpdateSettings());

    public static Task<WebResult<ResponseRetryCollegeItem>> PostCollegeRetry(string playerBuildingId, int slotNumber) =>
        PostRequest<ResponseRetryCollegeItem>(EndpointType.PostCollegeRetry,
            new WorkshopSlotRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber });
}
