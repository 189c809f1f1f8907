namespace Vantor.Server;

/// <summary>The data of a player that the rules of the store need, for example to decide what the player can buy.</summary>
public sealed class StoreCustomer(Player player, Settings settings, DateTime now) : IStoreCustomer
{
    public PlayerStoreData StoreHistory => player.Get<PlayerStoreData>();
    public PlayerWalletData Wallet => player.Wallet;
    public PlayerStatusData LevelAndNetworth => player.Status;
    public PlayerHaulShopData HaulShop => player.GetHaulShop(settings, now);
    public bool CanPayWithRealMoney => true;
    public DateTime Now => now;
}
