namespace Vantor.UI;

/// <summary>Counts what the store gives for a play that can be watched now.</summary>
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
        var ads = Containers.Get<RuntimeAdsStateScriptable>().Data;
        return Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetShownProducts(StoreCustomer.Current)
            .Count(product => product.productCostType == CurrencyType.AD_WATCH && ads.IsRewardedAdAvailable(product.gameProductId).isAvailable);
    }
}
