namespace Vantor;

/// <summary>Adds the store with its offers and popups.</summary>
public sealed class StoreFeature : IFeature
{
    public void AddTo(World world)
    {
        world.GetSingleton<PlatformServices>().Payments = new ServerPaymentService();
        PurchasePopups.Register(world);
        StorePopupLayer.Add(world, StorePages.Store, StoreController.Build);
        StorePopupLayer.Add(world, StorePages.BuyMore, StoreBuyMorePopup.Build);
        PersistentSystems.Add<StoreOpener>(world);
        PersistentSystems.Add<MissingMoneyMessage>(world);
        CityMainPage.AddButton(world, CityPageArea.Left, 30, CityStoreButton.Build);
        CityMainPage.AddButton(world, CityPageArea.Offers, 0, StoreBannersController.Build);
        ScenePages.Add(world, new(StorePages.ExternalPurchases, ExternalPurchasesPopup.Build) { IsPopup = true, Queue = (QueuedPageKind.Important, 30) });
        ScenePages.Add(world, new(StorePages.SupportRefunds, SupportRefundsPopup.Build) { IsPopup = true, Queue = (QueuedPageKind.Important, 31) });
        // an offer opens after all other queued pages
        ScenePages.Add(world, new(StorePages.Offer, OfferBanner.Build) { IsPopup = true, Queue = (QueuedPageKind.Unsolicited, 100) });
        CitySystems.Add<IAPInitializationInterfaceController>(world);
    }
}

/// <summary>Starts the payment service each time the city opens, and asks the server for refunds from the support.</summary>
public sealed class IAPInitializationInterfaceController : Component
{
    protected override void OnStarted()
    {
        IAPController.Instance.DoInitialize();
        SupportRefundsPopup.LoadGifts().Forget();
    }
}
