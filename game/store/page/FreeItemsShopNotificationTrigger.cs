namespace Vantor.UI;

/// <summary>Counts the store's products that the player can get for an ad now.</summary>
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
        var ads = DataContainers.Get<RuntimeAdsStateScriptable>().Data;
        var plays = DataContainers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetAvailableProducts(StoreCustomer.Current)
            .Where(static product => product.productCostType == CurrencyType.AD_WATCH)
            .Select(product => ads.IsRewardedAdAvailable(product.gameProductId)).ToList();
        plays.ForEach(play => nextLook.Add(play.adState?.nextAvailableOn));
        return plays.Count(static play => play.isAvailable);
    }
}
