namespace Vantor.Web;

/// <summary>Buys in the store, and remembers on this device what was bought.</summary>
public static class PlayerStoreRequests
{
    const int Repeats = 2;

    static Task<WebResult<GameResponseBase>> PostPurchaseStoreItem(SendPurchaseRequest request, bool canFail) => new PostAPIWebRequest(EndpointType.PostPurchaseStoreItem)
    {
        Body = request,
        canFail = canFail,
        canFailAutoRetriesCount = Repeats,
        gameUpdateSettings = GameUpdateSettings.Only(GameUpdateType.Status, GameUpdateType.Wallet, GameUpdateType.Inventory, GameUpdateType.Skins),
    }.Request<GameResponseBase>();

    extension(PlayerStoreData store)
    {
        public async Task<WebResult<GameResponseBase>> PostPurchaseStoreItem(string productId, string? receipt, bool canFail)
        {
            var result = await PostPurchaseStoreItem(new SendPurchaseRequest { store = HelperCore.GetStoreName(), gameProductId = productId, receipt = HelperCore.GetCleanIAPTokenReceipt(receipt) ?? "" }, canFail);
            if (result.isSuccess)
                store.SaveStorePurchase(productId);
            return result;
        }

        void SaveStorePurchase(string productId)
        {
            if (!store.purchasedProducts.TryGetValue(productId, out var product))
                store.purchasedProducts[productId] = product = new();
            product.amountBought++;
            product.lastPurchasedDate = World.Current.Clock.GetUtcNow().UtcDateTime;
            store.purchaseCount++;
        }
    }
}
