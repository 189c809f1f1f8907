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
            if (product.productCostType != CurrencyType.AD_WATCH)
                continue;

            var ad = GameData.AdsState.IsRewardedAdAvailable(product.gameProductId);
            if (ad.isAvailable)
                amount++;
            nextUpdateTime.AddCandidateTime(ad.adState?.nextAvailableOn);
        }

        return amount;
    }
}
