using static Vantor.WorkshopRequests;

namespace Vantor;

/// <summary>Sends the college page's requests to the server.</summary>
public static class CollegeRequests
{
    public static Task<WebResult<ResponseGetCollege>> GetCollege(string playerBuildingId) =>
        LoadWorkshop<ResponseGetCollege>(EndpointType.GetCollegeInfo, playerBuildingId);

    public static Task<WebResult<ResponsePostItemToCollege>> AddItem(string playerBuildingId, int slotNumber, string playerItemId)
    {
        var body = new AddWorkshopItemRequest { playerBuildingId = playerBuildingId, slotNumber = slotNumber, playerItemId = playerItemId };
        return PostWorkshopRequest<ResponsePostItemToCollege>(EndpointType.PostItemToCollege, body);
    }

    /// <summary>Finishes an appraisal immediately for gems, or shortens it after an ad.</summary>
    public static Task<WebResult<ResponseHurryUpCollegeItem>> HurryUp(string playerBuildingId, int slotNumber, bool paysWithGems, bool paysWithAd)
    {
        var body = new HurryUpWorkshopRequest
        {
            playerBuildingId = playerBuildingId,
            slotNumber = slotNumber,
            boughtHC = paysWithGems,
            boughtAD = paysWithAd,
        };
        return PostWorkshopRequest<ResponseHurryUpCollegeItem>(EndpointType.PostCollegeHurryUpItem, body);
    }

    /// <summary>Collects the item without sending the event about new items, because the player already owned it before the appraisal.</summary>
    public static Task<WebResult<ResponseCollectCollegeItem>> CollectItem(string playerBuildingId, int slotNumber)
    {
        var body = new RequestWithWorkshopSlot { playerBuildingId = playerBuildingId, slotNumber = slotNumber };
        var updates = new GameUpdateSettings();
        updates.AddGameUpdate(GameUpdateType.Inventory, new UpdateSettings(checkChanges: false));
        return PostWorkshopRequest<ResponseCollectCollegeItem>(EndpointType.PostCollegeCollectItem, body, updates);
    }

    /// <summary>Buys the next slot.</summary>
    public static Task<WebResult<ResponseGetCollege>> BuySlotResponse(string playerBuildingId)
    {
        var body = new BuildingInteriorRequestBase { playerBuildingId = playerBuildingId };
        return PostWorkshopRequest<ResponseGetCollege>(EndpointType.PostBuySlotCollege, body);
    }

    /// <summary>Rents a slot for some time. The player has watched an ad for it.</summary>
    public static Task<WebResult<ResponseRentCollegeSlot>> PostRentSlotCollege(string playerBuildingId, string adControlId)
    {
        var body = new RentWorkshopSlotRequest { playerBuildingId = playerBuildingId, adControlId = adControlId };
        return PostWorkshopRequest<ResponseRentCollegeSlot>(EndpointType.PostRentSlotCollege, body, CreateSettingsForAdPaidRequest());
    }

    /// <summary>Pays for another appraisal of an item that turned out to be a replica.</summary>
    public static Task<WebResult<ResponseRetryCollegeItem>> PostCollegeRetry(string playerBuildingId, int slotNumber)
    {
        var body = new RequestWithWorkshopSlot { playerBuildingId = playerBuildingId, slotNumber = slotNumber };
        return PostWorkshopRequest<ResponseRetryCollegeItem>(EndpointType.PostCollegeRetry, body);
    }
}
