namespace Vantor.Server;

/// <summary>"player/purchase-store-item": what the store sells for the game's own currencies.</summary>
public sealed class StoreFamily : Family
{
    readonly Settings settings;

    public StoreFamily(Settings settings)
    {
        this.settings = settings;
        Post<SendPurchaseRequest>(EndpointType.PostPurchaseStoreItem, Purchase);
    }

    GameResponseBase Purchase(Player player, SendPurchaseRequest request, DateTime now)
    {
        var product = settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(request.gameProductId);
        if (product is not { enabled: true })
            throw Refusal.NotFound("The store has no such product");
        Refusal.Unless(product.productCostType is CurrencyType.SC or CurrencyType.HC or CurrencyType.SOCIAL_COIN && product.pricing.cost > 0, "Nobody checks other payments yet");
        Refusal.Unless(product.rewards.TrueForAll(static reward => RewardKind.Of(reward) is not null), "Nobody can give all of this yet");
        // who asks again for what he has pays nothing
        if (product.rewards.Count > 0 && product.rewards.TrueForAll(reward => RewardKind.Of(reward)!.IsOwned(player, reward)))
            return new();
        Refusal.Unless(product.rewards.TrueForAll(reward => RewardKind.Of(reward)!.IsForSale(player, reward, settings)), "The player hasn't come so far yet");
        player.Pay([Currencies.CreateCost(product.productCostType, product.pricing.cost)]);
        player.Give(product.rewards, settings, now);
        return new();
    }
}
