namespace Vantor;

/// <summary>The player, as the store's rules see him.</summary>
public sealed class StoreCustomer : IStoreCustomer
{
    static StoreCustomer Now => World.Current.Slot<StoreCustomer>();

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    public static IStoreCustomer Current => Now;

    public PlayerStoreData Store => Player.playerStoreData;
    public PlayerWalletData Wallet => Player.playerWallet;
    public PlayerStatusData Status => Player.playerStatus;
    public PlayerHaulShopData HaulShop => Player.playerHaulShop;
    public bool CanPayMoney => IAPController.InstanceOrNone is { hasSuccessfullyInitialized: true };

    /// <summary>The device's own time.</summary>
    DateTime IStoreCustomer.Now => World.Current.Clock.GetUtcNow().UtcDateTime;
}
