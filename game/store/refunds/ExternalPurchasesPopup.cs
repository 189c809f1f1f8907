namespace Vantor.UI;

/// <summary>Shows purchases that were paid earlier, but have only now been delivered.</summary>
public sealed class ExternalPurchasesPopup : ParcelPopup
{
    const string BASE_MESSAGE = "external_iap_message";

    ProductData? shownProduct;

    protected override Picture? ProductPicture => shownProduct is null ? null : ProductPresentation.GetPicture(shownProduct);

    public static UIPage Build(SceneObject canvas) => Build<ExternalPurchasesPopup>(canvas, StorePageNames.ExternalPurchases);

    /// <summary>Returns the next delivered purchase. Skips those that the store doesn't know.</summary>
    protected override (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? TakeNextParcel()
    {
        while (IAPController.Instance.TakeRestoredPurchase() is { } purchase)
        {
            var boughtProduct = GameData.StoreSettings.storeData.GetProductByID(purchase.request.gameProductId);
            if (boughtProduct is null)
            {
                VtrLogger.LogException($"Product not found in store data when trying to show restored or external purchase: {purchase.productID}");
                continue;
            }

            shownProduct = boughtProduct;

            // some products have no fixed contents. Their rewards are only known after the purchase
            var rewards = boughtProduct.rewards.Count > 0
                ? boughtProduct.rewards
                : purchase.rewards.ConvertAll(static reward => reward.GetRewardValueDataWithString());
            return (StringTables.Get(TextTables.Common, BASE_MESSAGE), rewards);
        }

        return null;
    }
}
