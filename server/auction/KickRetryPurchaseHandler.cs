namespace Vantor.Server;

/// <summary>Lets the player return to an auction after being kicked out by a rival. The client does this; the server only checks that an auction is
/// running.</summary>
public sealed class KickRetryPurchaseHandler : PurchaseHandler
{
    public override bool CanHandle(ProductData product, Settings settings) =>
        settings.Get<SettingsBidderBotScriptable>().Data.powerUps.kick.retryGameProductIds.Contains(product.gameProductId);

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now) => player.Get<CurrentAuctionRecord>().lot is not null;

    public override IEnumerable<RewardValueDataWithString> Deliver(Player player, SendPurchaseRequest request, Settings settings, DateTime now) => [];
}
