namespace Vantor.Web;

/// <summary>Sends purchases in the store to the server, and saves on this device what was bought.</summary>
public static class PlayerStoreRequests
{
    const int RetryCount = 2;

    extension(PlayerStoreData store)
    {
        /// <summary>Buys a product. If the server accepts this, saves the purchase on this device.</summary>
        /// <param name="receipt">The receipt of the payment service, or null if the product isn't sold for real money.</param>
        /// <param name="canFail">True if the caller handles a refused request itself. Otherwise, a popup informs the player.</param>
        public Task<WebResult<GameResponseBase>> PostPurchaseStoreItem(string productId, string? receipt, bool canFail) =>
            store.PostPurchaseStoreItem(PlayerStoreData.GetStorePurchaseRequest(productId, receipt), canFail);

        /// <summary>Sends a prepared request for a purchase. If the server accepts it, saves the purchase on this device.</summary>
        /// <param name="canFail">True if the caller handles a refused request itself. Otherwise, a popup informs the player.</param>
        /// <param name="hasLoading">True shows the loading screen. False for purchases that are delivered in the background.</param>
        public async Task<WebResult<GameResponseBase>> PostPurchaseStoreItem(SendPurchaseRequest request, bool canFail, bool hasLoading = true)
        {
            var result = await new PostAPIWebRequest(EndpointType.PostPurchaseStoreItem)
            {
                Body = request,
                canFail = canFail,
                canFailAutoRetriesCount = RetryCount,
                hasLoading = hasLoading,
            }.Request<GameResponseBase>();
            if (result.isSuccess)
                store.SaveStorePurchase(request.gameProductId, World.Current.Clock.GetUtcNow().UtcDateTime);
            return result;
        }

        /// <summary>Creates the request for a purchase, with the data about this device.</summary>
        /// <exception cref="FormatException">The receipt can't be read, so the server couldn't tell which payment it belongs to.</exception>
        public static SendPurchaseRequest GetStorePurchaseRequest(string productId, string? receipt, BuildingPurchaseParameters? building = null)
        {
            var purchaseToken = HelperCore.GetCleanIAPTokenReceipt(receipt);
            if (purchaseToken is null)
                throw new FormatException("The receipt can't be read");

            return new()
            {
                store = HelperCore.GetStoreName(),
                gameProductId = productId,
                receipt = purchaseToken,
                extraLogInfo = HelperCore.GetExtraLogInfo(),
                buildingInfo = building,
            };
        }
    }

    extension(StoreAvailabilityData availability)
    {
        /// <summary>
        /// Resets the product's availability after one second, so that it can be offered again. Does nothing if a reset is already scheduled.
        /// </summary>
        public void ScheduleReset()
        {
            if (availability.isScheduledReset)
                return;

            availability.isScheduledReset = true;
            ResetAfterOneSecond(availability).Forget();
        }
    }

    static async Task ResetAfterOneSecond(StoreAvailabilityData availability)
    {
        await Wait.Milliseconds(1000);
        availability.Reset();
    }
}
