using static Vantor.WorkshopRequests;

namespace Vantor;

/// <summary>Sends the college page's requests to the server.</summary>
public static class CollegeRequests
{
    public static Task<WebResult<ResponseGetCollege>> GetCollege(string playerBuildingId) =>
        LoadWorkshop<ResponseGetCollege>(EndpointType.GetCollegeInfo, playerBuildingId);

    public static Task<WebResult<ResponsePostItemToCollege>> AddItem(string playerBuildingId, int slotNumber, string playerItemId) =>
        PostWorkshopRequest<ResponsePostItemToCollege>(EndpointType.PostItemToCollege,
            new AddWorkshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId });

    public static Task<WebResult<ResponseHurryUpCollegeItem>> HurryUp(string playerBuildingId, int slotNumber, bool paysWithGems, bool paysWithAd) =>
        PostWorkshopRequest<ResponseHurryUpCollegeItem>(EndpointType.PostCollegeHurryUpItem,
            new HurryUpWorkshopRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, boughtHC = paysWithGems, boughtAD = paysWithAd });

    /// <summary>Collects the item without sending the event about new items, because the player already owned it before the appraisal.</summary>
    public static Task<WebResult<ResponseCollectCollegeItem>> CollectItem(string playerBuildingId, int slotNumber)
    {
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.Inventory, new UpdateSettings(checkChanges: false));
        return PostWorkshopRequest<ResponseCollectCollegeItem>(EndpointType.PostCollegeCollectItem,
            new RequestWithWorkshopSlot { playerBuildingId = playerBuildingId, slotNumber = slotNumber }, updates);
    }

    public static Task<WebResult<ResponseGetCollege>> BuySlotResponse(string playerBuildingId) =>
        PostWorkshopRequest<ResponseGetCollege>(EndpointType.PostBuySlotCollege, new BuildingInteriorRequestBase { playerBuildingId = playerBuildingId });

    public static Task<WebResult<ResponseRentCollegeSlot>> PostRentSlotCollege(string playerBuildingId, string adControlId) =>
        PostWorkshopRequest<ResponseRentCollegeSlot>(EndpointType.PostRentSlotCollege,
            new RentWorkshopSlotRequest { playerBuildingId = playerBuildingId, adControlId = adControlId }, CreateSettingsForAdPaidRequest());

    public static Task<WebResult<ResponseRetryCollegeItem>> PostCollegeRetry(string playerBuildingId, int slotNumber) =>
        PostWorkshopRequest<ResponseRetryCollegeItem>(EndpointType.PostCollegeRetry,
            new RequestWithWorkshopSlot { playerBuildingId = playerBuildingId, slotNumber = slotNumber });
}
