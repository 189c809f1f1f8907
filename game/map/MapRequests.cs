namespace Vantor;

/// <summary>The requests for a pin on the map: one collects the reward of the pin's scavenger hunt, the other unlocks the pin for money.</summary>
public static class MapRequests
{
    public static Task<WebResult<ResponsePostCollectScavenge>> PostCollectScavenge(string pinConfigId, bool watchedAd) =>
        new PostAPIWebRequest(EndpointType.PostCollectScavenge)
        {
            Body = new CollectScavengeHuntRewardRequest { pinConfigId = pinConfigId, watchedAd = watchedAd },
        }
            .Request<ResponsePostCollectScavenge>();

    public static Task<WebResult<ResponsePostPurchaseMapPin>> PostPurchaseMapPin(string pinConfigId) =>
        new PostAPIWebRequest(EndpointType.PostPurchaseMapPin) { Body = new BuyMapPinAccessRequest { pinConfigId = pinConfigId } }
            .Request<ResponsePostPurchaseMapPin>();

    extension(PlayerMapPinServerData pins)
    {
        /// <summary>Collects the reward of a pin's scavenger hunt, and stores the new state of the pin.</summary>
        /// <param name="isAd">True if the player has watched an ad for a larger reward.</param>
        public async Task<WebResult<ResponsePostCollectScavenge>> CollectScavengeHunt(string pinId, bool isAd)
        {
            var result = await PostCollectScavenge(pinId, isAd);
            if (result.isSuccess)
                pins.SetMapPinStateData([result.Result?.playerPinData]);
            return result;
        }

        /// <summary>Unlocks a pin for money, and stores its new state.</summary>
        public async Task<WebResult<ResponsePostPurchaseMapPin>> BuyPin(string pinId)
        {
            var result = await PostPurchaseMapPin(pinId);
            if (result.isSuccess)
                pins.SetMapPinStateData([result.Result?.playerPinData]);
            return result;
        }
    }
}
