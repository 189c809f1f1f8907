namespace Vantor;

/// <summary>The store, and whatever sells its products elsewhere.</summary>
public sealed class StoreFeature : IFeature
{
    public void AddTo(World world)
    {
        PurchasePopups.Register(world);
        StoreLayer.Add(world, StorePages.Store, StoreController.Build);
        StoreLayer.Add(world, StorePages.BuyMore, StoreBuyMorePopup.Build);
        LastingSystems.Add<StoreDoor>(world);
        LastingSystems.Add<MissingMoney>(world);
        StoreSamples.Register(world);
        CitySystems.Add<IAPInitializationInterfaceController>(world);
    }
}

/// <summary>Starts the payment service whenever the player comes to his city.</summary>
public sealed class IAPInitializationInterfaceController : Component
{
    protected override void OnStarted() => IAPController.Instance.DoInitialize();
}
