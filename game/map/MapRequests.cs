namespace Vantor;

/// <summary>Sends the server requests that collect a pin's scavenge hunt or buy a pin.</summary>
public static class MapRequests
{
    public static Task<WebResult<ResponsePostCollectScavenge>> PostCollectScavenge(string pinConfigId, bool watchedAd) =>
        new PostAPIWebRequest(EndpointType.PostCollectScavenge) { Body = new CollectScavengeRequest { pinConfigId = pinConfigId, watchedAd = watchedAd } }
            .Request<ResponsePostCollectScavenge>();

    public static Task<WebResult<ResponsePostPurchaseMapPin>> PostPurchaseMapPin(string pinConfigId) =>
        new PostAPIWebRequest(EndpointType.PostPurchaseMapPin) { Body = new PurchaseMapPinRequest { pinConfigId = pinConfigId } }
            .Request<ResponsePostPurchaseMapPin>();

    extension(PlayerMapPinServerData pins)
    {
        /// <param name="isAd">True when the player has watched an ad for a larger reward.</param>
        public async Task<WebResult<ResponsePostCollectScavenge>> CollectScavengeHunt(string pinId, bool isAd)
        {
            var answer = await PostCollectScavenge(pinId, isAd);
            if (answer.isSuccess)
                pins.SetMapPinStateData([answer.Result?.playerPinData]);
            return answer;
        }

        public async Task<WebResult<ResponsePostPurchaseMapPin>> BuyPin(string pinId)
        {
            var answer = await PostPurchaseMapPin(pinId);
            if (answer.isSuccess)
                pins.SetMapPinStateData([answer.Result?.playerPinData]);
            return answer;
        }
    }
}
