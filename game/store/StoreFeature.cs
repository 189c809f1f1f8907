namespace Vantor;

/// <summary>Adds the store with its offers and popups.</summary>
public sealed class StoreFeature : IFeature
{
    public void AddTo(World world)
    {
        world.GetSingleton<PlatformServices>().Payments = new ServerPaymentClient();
        PurchasePopups.RegisterPopups(world);
        StorePopupLayer.AddPopup(world, StorePageNames.Store, StoreController.Build);
        StorePopupLayer.AddPopup(world, StorePageNames.BuyMore, StoreBuyMorePopup.Build);
        PersistentSystems.RegisterSystem<StoreOpener>(world);
        PersistentSystems.RegisterSystem<MissingMoneyMessage>(world);
        CityMainPage.AddButton(world, CityPageArea.LeftEdge, positionInArea: 30, CityStoreButton.AddStoreButton);
        CityMainPage.AddButton(world, CityPageArea.ShortTermOffers, positionInArea: 0, StoreBannersController.AddOfferButtons);
        ScenePages.AddPage(world,
            new(StorePageNames.ExternalPurchases, ExternalPurchasesPopup.Build) { IsPopup = true, QueueSettings = (QueuedPageKind.Important, 30) });
        ScenePages.AddPage(world,
            new(StorePageNames.SupportRefunds, SupportRefundsPopup.Build) { IsPopup = true, QueueSettings = (QueuedPageKind.Important, 31) });

        // an offer opens after all other queued pages
        ScenePages.AddPage(world, new(StorePageNames.Offer, OfferBanner.Build) { IsPopup = true, QueueSettings = (QueuedPageKind.Unsolicited, 100) });
        CitySystemRegistry.RegisterSystem<IAPInitializationInterfaceController>(world);
    }
}

/// <summary>Each time the city's scene is loaded, connects to the payment service and shows refunds that the player hasn't seen yet.</summary>
public sealed class IAPInitializationInterfaceController : Component
{
    protected override void OnStarted()
    {
        IAPController.Instance.DoInitialize();
        SupportRefundsPopup.LoadRefunds().Forget();
    }
}
