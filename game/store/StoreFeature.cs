namespace Vantor;

/// <summary>Adds the store with its offers and popups.</summary>
public sealed class StoreFeature : IFeature
{
    public void AddTo(World world)
    {
        world.GetSingleton<PlatformServices>().Payments = new ServerPaymentClient();
        PurchasePopups.RegisterPopups(world);
        StorePopupLayer.AddPopup(world, StorePageNames.Store, StoreController.Build);
        StorePopupLayer.AddPopup(world, StorePageNames.MissingCurrency, StoreBuyMorePopup.Build);
        PersistentSystems.RegisterSystem<StoreOpener>(world);
        PersistentSystems.RegisterSystem<MissingMoneyMessage>(world);
        CityMainPage.AddButton(world, CityPageArea.LeftEdge, positionInArea: 30, CityStoreButton.AddStoreButton);
        CityMainPage.AddButton(world, CityPageArea.ShortTermOffers, positionInArea: 0, StoreBannersController.AddOfferButtons);
        CitySystemRegistry.RegisterSystem<IAPInitializationInterfaceController>(world);

        // these popups can open by themselves: first the one with the lowest priority number, and an offer after all others
        AddQueuedPopup(world, StorePageNames.ExternalPurchases, ExternalPurchasesPopup.Build, QueuedPageKind.Important, priority: 30);
        AddQueuedPopup(world, StorePageNames.SupportRefunds, SupportRefundsPopup.Build, QueuedPageKind.Important, priority: 31);
        AddQueuedPopup(world, StorePageNames.Offer, OfferBanner.Build, QueuedPageKind.Unsolicited, priority: 100);
    }

    /// <summary>Adds a popup that waits in a queue until it can open by itself.</summary>
    static void AddQueuedPopup(World world, string name, Func<SceneObject, UIPage> build, QueuedPageKind kind, int priority) =>
        ScenePages.AddPage(world, new(name, build) { IsPopup = true, QueueSettings = (kind, priority) });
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
