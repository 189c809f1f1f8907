namespace Vantor.UI;

/// <summary>A badge with the number of store products that the player can get now by watching an ad.</summary>
public class FreeItemsShopNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override void OnCreated()
    {
        base.OnCreated();
        StoreController.OnNewsChanged += UpdateNotificationState;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StoreController.OnNewsChanged -= UpdateNotificationState;
    }

    protected override int GetNotificationAmount()
    {
        var amount = 0;
        foreach (var product in GameData.StoreSettings.storeData.GetAvailableProducts(StoreCustomer.Current))
        {
            var isPaidWithAd = product.productCostType == CurrencyType.AD_WATCH;
            if (!isPaidWithAd)
                continue;

            var ad = GameData.AdsState.IsRewardedAdAvailable(product.gameProductId);
            if (ad.isAvailable)
                amount++;

            // counts again when the next ad is available
            nextUpdateTime.AddCandidateTime(ad.adState?.nextAvailableOn);
        }

        return amount;
    }
}
