namespace Vantor;

/// <summary>Asks the server about galleries.</summary>
public static class GalleryRequests
{
    public static Task<WebResult<GalleryResponse>> GetGallery(string playerBuildingId, bool canFail)
    {
        var updates = new GameUpdateSettings();
        updates.RemoveGameUpdate(GameUpdateType.Wallet);
        updates.RemoveGameUpdate(GameUpdateType.HaulShop);
        var request = new GetAPIWebRequest(EndpointType.GetGallery) { canFail = canFail, gameUpdateSettings = updates };
        request.AddHeader("playerBuildingId", playerBuildingId);
        return request.Request<GalleryResponse>();
    }

    /// <summary>Says what stands in a room from now on.</summary>
    public static Task<WebResult<GalleryResponse>> UpdateGallery(string playerBuildingId, List<GalleryItemData> galleryItems, int roomNumber) =>
        new PutAPIWebRequest(EndpointType.PutGallery) { Body = Content(playerBuildingId, galleryItems, roomNumber) }.Request<GalleryResponse>();

    /// <param name="playerId">Without one, the server chooses.</param>
    /// <param name="isArrival">The player only looks whether there is one; it doesn't count as seen.</param>
    public static Task<WebResult<OthersGalleryInfoResponse>> GetOthersGalleryInfo(string playerId, bool canFail, bool isArrival = false)
    {
        var request = new GetAPIWebRequest(EndpointType.GetOthersGallery) { canFail = canFail };
        if (playerId.Length > 0)
            request.AddHeader("playerId", playerId);
        if (isArrival)
            request.AddHeader("isArrival", "true");
        return request.Request<OthersGalleryInfoResponse>();
    }

    /// <summary>For staff: fills a gallery with another one's items.</summary>
    public static Task<WebResult<GameResponseBase>> CloneGallery(string playerBuildingId, List<GalleryItemData> galleryItems) =>
        new PostAPIWebRequest(EndpointType.PostCloneGallery) { isAdminEndpoint = true, Body = Content(playerBuildingId, galleryItems, 0) }.Request<GameResponseBase>();

    public static Task<WebResult<GalleryResponse>> PostBuyGalleryRoom(string playerBuildingId, int roomNumber) =>
        new PostAPIWebRequest(EndpointType.PostGalleryBuyRoom) { Body = new GalleryRoomRequest { playerBuildingId = playerBuildingId, roomNumber = roomNumber } }.Request<GalleryResponse>();

    static UpdateGalleryRequest Content(string playerBuildingId, List<GalleryItemData> items, int roomNumber) => new()
    {
        playerBuildingId = playerBuildingId,
        roomNumber = roomNumber,
        itemsData = HelperGallery.ConvertItemsData(items),
    };
}
