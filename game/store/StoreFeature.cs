namespace Vantor;

/// <summary>Adds the store with its offers and popups.</summary>
public sealed class StoreFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Slot<OutsideServices>().Payments = new ServerPayments();
        PurchasePopups.Register(world);
        StoreLayer.Add(world, StorePages.Store, StoreController.Build);
        StoreLayer.Add(world, StorePages.BuyMore, StoreBuyMorePopup.Build);
        LastingSystems.Add<StoreDoor>(world);
        LastingSystems.Add<MissingMoney>(world);
        CityMainPage.Add(world, CityEdge.Left, 30, StoreButton.Build);
        CityMainPage.Add(world, CityEdge.Offers, 0, StoreBannersController.Build);
        ScenePages.Add(world, new(StorePages.ExternalPurchases, ExternalPurchasesPopup.Build) { IsPopup = true, Queue = (QueueKind.Due, 30) });
        ScenePages.Add(world, new(StorePages.SupportRefunds, SupportRefundsPopup.Build) { IsPopup = true, Queue = (QueueKind.Due, 31) });
        // an offer opens after all other queued pages
        ScenePages.Add(world, new(StorePages.Offer, OfferBanner.Build) { IsPopup = true, Queue = (QueueKind.Unasked, 100) });
        CitySystems.Add<IAPInitializationInterfaceController>(world);
    }
}

/// <summary>Starts the payment service each time the city opens, and asks the server for refunds from the support.</summary>
public sealed class IAPInitializationInterfaceController : Component
{
    protected override void OnStarted()
    {
        IAPController.Instance.DoInitialize();
        SupportRefundsPopup.Ask().Forget();
    }
}
