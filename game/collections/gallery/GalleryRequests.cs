namespace Vantor;

/// <summary>Sends the requests of the gallery pages to the server.</summary>
public static class GalleryRequests
{
    /// <summary>Loads the player's own gallery. The player's currencies and the haul shop, which the response also contains, aren't updated.</summary>
    public static Task<WebResult<GalleryResponse>> GetGallery(string playerBuildingId, bool canFail)
    {
        var updates = new GameUpdateSettings();
        updates.RemoveGameUpdate(GameUpdateType.Wallet);
        updates.RemoveGameUpdate(GameUpdateType.HaulShop);
        var request = new GetAPIWebRequest(EndpointType.GetGallery) { canFail = canFail, gameUpdateSettings = updates };
        request.AddHeader("playerBuildingId", playerBuildingId);
        return request.Request<GalleryResponse>();
    }

    /// <summary>Saves the items of a gallery room on the server.</summary>
    public static Task<WebResult<GalleryResponse>> UpdateGallery(string playerBuildingId, List<GalleryItemData> galleryItems, int roomNumber) =>
        new PutAPIWebRequest(EndpointType.PutGallery) { Body = CreateBody(playerBuildingId, galleryItems, roomNumber) }.Request<GalleryResponse>();

    /// <summary>Loads the galleries of another player.</summary>
    /// <param name="playerId">The player whose galleries are asked for. An empty string lets the server choose.</param>
    /// <param name="isUncounted">True if the request doesn't count as a visit to the gallery.</param>
    public static Task<WebResult<OthersGalleryInfoResponse>> GetOthersGalleryInfo(string playerId, bool canFail, bool isUncounted)
    {
        var request = new GetAPIWebRequest(EndpointType.GetOthersGallery) { canFail = canFail };
        if (playerId.Length > 0)
            request.AddHeader("playerId", playerId);
        if (isUncounted)
            request.AddHeader("isUncounted", "true");
        return request.Request<OthersGalleryInfoResponse>();
    }

    /// <summary>Asks the server to copy the given items into a gallery. The server always refuses this request.</summary>
    public static Task<WebResult<GameResponseBase>> CloneGallery(string playerBuildingId, List<GalleryItemData> galleryItems) =>
        new PostAPIWebRequest(EndpointType.PostCloneGallery) { isAdminEndpoint = true, Body = CreateBody(playerBuildingId, galleryItems, roomNumber: 0) }
            .Request<GameResponseBase>();

    /// <summary>Buys a room of the player's gallery.</summary>
    public static Task<WebResult<GalleryResponse>> PostBuyGalleryRoom(string playerBuildingId, int roomNumber) =>
        new PostAPIWebRequest(EndpointType.PostGalleryBuyRoom)
        {
            Body = new RequestWithGalleryRoom { playerBuildingId = playerBuildingId, roomNumber = roomNumber },
        }.Request<GalleryResponse>();

    static UpdateGalleryRoomRequest CreateBody(string playerBuildingId, List<GalleryItemData> items, int roomNumber) => new()
    {
        playerBuildingId = playerBuildingId,
        roomNumber = roomNumber,
        itemsData = HelperGallery.ConvertItemsData(items),
    };
}
