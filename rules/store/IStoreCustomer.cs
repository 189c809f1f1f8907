namespace Vantor.SettingsData;

/// <summary>What the store's rules ask about the player.</summary>
public interface IStoreCustomer
{
    PlayerStoreData Store { get; }
    PlayerWalletData Wallet { get; }
    PlayerStatusData Status { get; }
    PlayerHaulShopData HaulShop { get; }

    /// <summary>The payment service works.</summary>
    bool CanPayMoney { get; }
    DateTime Now { get; }
}
