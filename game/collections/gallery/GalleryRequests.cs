namespace Vantor;

/// <summary>Asks the server about galleries.</summary>
public static class GalleryRequests
{
    /// <param name="playerId">Without one, the server chooses.</param>
    public static Task<WebResult<OthersGalleryInfoResponse>> GetOthersGalleryInfo(string playerId, bool canFail)
    {
        var request = new GetAPIWebRequest(EndpointType.GetOthersGallery) { canFail = canFail };
        if (playerId.Length > 0)
            request.AddHeader("playerId", playerId);
        return request.Request<OthersGalleryInfoResponse>();
    }
}
