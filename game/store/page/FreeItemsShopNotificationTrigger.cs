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
        var ads = GameData.AdsState;
        var adStates = GameData.StoreSettings.storeData.GetAvailableProducts(StoreCustomer.Current)
            .Where(static product => product.productCostType == CurrencyType.AD_WATCH)
            .Select(product => ads.IsRewardedAdAvailable(product.gameProductId)).ToList();
        adStates.ForEach(ad => nextUpdateTime.AddCandidateTime(ad.adState?.nextAvailableOn));
        return adStates.Count(static ad => ad.isAvailable);
    }
}
