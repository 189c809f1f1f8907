namespace Vantor.Server;

/// <summary>Lets whom a rival has thrown out back into the auction. That happens on the player's side, but only while there is one.</summary>
public sealed class KickRetry : ProductEffect
{
    public override bool BelongsTo(ProductData product, Settings settings) =>
        settings.Get<SettingsBidderBotScriptable>().Data.powerUps.kick.retryGameProductIds.Contains(product.gameProductId);

    public override bool CanHappen(Player player, ProductData product, Settings settings, DateTime now) => player.Get<PlayerAuction>().lot is not null;

    public override IEnumerable<RewardValueDataWithString> Happen(Player player, SendPurchaseRequest request, Settings settings, DateTime now) => [];
}
