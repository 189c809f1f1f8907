namespace Vantor.Server;

/// <summary>Sells the return to an auction, after a rival has kicked the player out. The client lets the player return; the server only checks that an auction
/// is running.</summary>
public sealed class AuctionReentryPurchaseHandler : PurchaseHandler
{
    public override bool CanHandle(ProductData product, Settings settings) =>
        settings.Get<SettingsBidderBotScriptable>().Data.powerUps.kick.retryGameProductIds.Contains(product.gameProductId);

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now) => player.Get<CurrentAuctionRecord>().lot is not null;

    public override IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now) => [];
}
