namespace Vantor.SettingsData;

/// <summary>The player's data that the store needs to check the rules of its products.</summary>
public interface IStoreCustomer
{
    PlayerStoreData StoreHistory { get; }
    PlayerWalletData Wallet { get; }
    PlayerStatusData LevelAndNetworth { get; }
    PlayerHaulShopData HaulShop { get; }

    /// <summary>True if the player can pay with real money at the moment.</summary>
    bool CanPayWithRealMoney { get; }
    DateTime Now { get; }
}
