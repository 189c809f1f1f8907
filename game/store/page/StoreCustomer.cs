namespace Vantor;

/// <summary>Gives the store's rules access to the player's data.</summary>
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

    /// <summary>The time of the player's device, not the server's.</summary>
    DateTime IStoreCustomer.Now => World.Current.Clock.GetUtcNow().UtcDateTime;
}
