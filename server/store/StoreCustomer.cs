namespace Vantor.Server;

/// <summary>The player's data that the rules of the store need.</summary>
public sealed class StoreCustomer(Player player, Settings settings, DateTime now) : IStoreCustomer
{
    public PlayerStoreData Store => player.Get<PlayerStoreData>();
    public PlayerWalletData Wallet => player.Wallet;
    public PlayerStatusData Status => player.Status;
    public PlayerHaulShopData HaulShop => player.GetHaulShop(settings, now);
    public bool CanPayMoney => true;
    public DateTime Now => now;
}
