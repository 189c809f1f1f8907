namespace Vantor.UI;

/// <summary>Brings what was paid earlier, or took long to arrive.</summary>
public sealed class ExternalPurchasesPopup : ParcelPopup
{
    const string BASE_MESSAGE = "external_iap_message";

    ProductData? product;

    protected override Picture? Ware => product is null ? null : Wares.PictureOf(product);

    public static UIPage Build(SceneObject canvas) => Build<ExternalPurchasesPopup>(canvas, StorePages.ExternalPurchases);

    /// <summary>A purchase that can't be shown is left out: those behind it still are.</summary>
    protected override (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? Take()
    {
        while (IAPController.Instance.TakeRestoredPurchase() is { } purchase)
            if (Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(purchase.request.gameProductId) is { } found)
            {
                product = found;
                // how much was in some things is only known now
                return (StringTables.Get(Texts.Base, BASE_MESSAGE), found.rewards.Count > 0 ? found.rewards : purchase.rewards.ConvertAll(static reward => reward.GetRewardValueDataWithString()));
            }
            else
                VtrLogger.LogException($"Product not found in store data when trying to show restored or external purchase: {purchase.productID}");
        return null;
    }
}
