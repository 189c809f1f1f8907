namespace Vantor;

/// <summary>The player, as the store's rules see him.</summary>
public sealed class StoreCustomer : IStoreCustomer
{
    static StoreCustomer Now => World.Current.Slot<StoreCustomer>();

    readonly RuntimePlayerDataScriptable player = Containers.Get<RuntimePlayerDataScriptable>();

    public static IStoreCustomer Current => Now;

    public PlayerStoreData Store => player.Data.playerStoreData;
    public PlayerWalletData Wallet => player.Data.playerWallet;
    public PlayerStatusData Status => player.Data.playerStatus;
    public PlayerHaulShopData HaulShop => player.Data.playerHaulShop;
    public bool CanPayMoney => IAPController.InstanceOrNone is { hasSuccessfullyInitialized: true };

    /// <summary>The device's own time.</summary>
    DateTime IStoreCustomer.Now => World.Current.Clock.GetUtcNow().UtcDateTime;
}
