namespace Vantor;

/// <summary>Gives the store's rules access to the player's data.</summary>
public sealed class StoreCustomer : IStoreCustomer
{
    public static IStoreCustomer Current => World.Current.GetSingleton<StoreCustomer>();

    public PlayerStoreData StoreHistory => GameData.Player.playerStoreData;
    public PlayerWalletData Wallet => GameData.Wallet;
    public PlayerStatusData LevelAndNetworth => GameData.PlayerStatus;
    public PlayerHaulShopData HaulShop => GameData.Player.playerHaulShop;
    public bool CanPayWithRealMoney => IAPController.InstanceOrNull is { hasSuccessfullyInitialized: true };

    /// <summary>The time of the player's device, not the server's.</summary>
    DateTime IStoreCustomer.Now => World.Current.Clock.GetUtcNow().UtcDateTime;
}
