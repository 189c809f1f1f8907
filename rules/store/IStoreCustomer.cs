namespace Vantor.SettingsData;

/// <summary>The data of a player that the store's rules check.</summary>
public interface IStoreCustomer
{
    PlayerStoreData Store { get; }
    PlayerWalletData Wallet { get; }
    PlayerStatusData Status { get; }
    PlayerHaulShopData HaulShop { get; }

    /// <summary>True if payments with real money are possible.</summary>
    bool CanPayMoney { get; }
    DateTime Now { get; }
}
