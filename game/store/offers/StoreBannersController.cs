namespace Vantor.UI;

/// <summary>The offer buttons in the lower left corner of the city's page, at most three at a time.</summary>
public sealed class StoreBannersController : BaseStoreController
{
    const int MAX_SIMULATENEOUS_BUNDLES_IN_UI = 3;

    readonly Listeners listeners = new();
    List<OfferIcon> spawnedOfferIcons = [];

    public static void AddOfferButtons(SceneObject corner) => corner.AddColumn(spacing: Theme.SpacingXS, name: "offers").Add<StoreBannersController>();

    protected override void OnCreated() => listeners.Add<TriggerOpenBundle>(static open => StoreOfferQueue.Current.OpenOffer(open.offerBannerData));

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        base.OnDestroyed();
    }

    /// <summary>Adds a button for each offer that is switched on, the most important offer first.</summary>
    protected override void OnStarted()
    {
        foreach (var offer in storeData.offerBanners.OrderByDescending(static offer => offer.offerHomeIconConfig.priority))
        {
            var group = storeData.GetGroupByID(offer.groupId);
            if (group is { enabled: true } && offer.offerHomeIconConfig.enabled)
                spawnedOfferIcons.Add(OfferIcon.AddOfferButton(Object, offer, group, Store, OnClickOfferIcon));
        }

        // if the game was reloaded, some offers may still be waiting to open by themselves
        StoreOfferQueue.Current.QueuePopupForWaitingOffers();
    }

    /// <summary>Opens the offer's popup, or the store if the offer has no popup.</summary>
    void OnClickOfferIcon(OfferIcon icon)
    {
        icon.CancelAutomaticOpening();
        var hasPopup = icon.Offer.offerBannerConfig.enabled;
        if (hasPopup)
            StoreOfferQueue.Current.OpenOffer(icon.Offer);
        else
            Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: icon.Offer.groupId, goDirectlyToStore: true));
    }

    /// <summary>Shows the buttons of the most important offers that are available now.</summary>
    protected override void OnStep()
    {
        // checks the offers only in every 15th frame
        if (!HelperCore.IsFrameToUpdate())
            return;

        var freePlaces = MAX_SIMULATENEOUS_BUNDLES_IN_UI;
        foreach (var icon in spawnedOfferIcons)
        {
            icon.UpdateButton(isInView: freePlaces > 0);
            if (icon.IsOfferAvailable)
                freePlaces--;
        }
    }

    /// <summary>After a payment with real money, shows the bought product and closes the offer. After other purchases, only plays a sound.</summary>
    protected override async Task PostPurchaseProcess(ProductData productBought, StoreProduct? nativeProduct)
    {
        var isPaidWithMoney = nativeProduct is not null;
        if (!isPaidWithMoney)
        {
            HelperCore.TriggerAudio(AudioList.STORE_TILL);
            return;
        }

        // mystery boxes open a page of their own, which shows what the player has got
        if (!productBought.HasMysteryBox)
            await PurchasePopups.ShowSuccess(productBought);
        if (GameData.Pages.IsTopPopup(StorePageNames.Offer))
            Send(new TriggerClosePopup());
    }
}
