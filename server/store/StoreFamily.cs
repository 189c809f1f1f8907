namespace Vantor.Server;

/// <summary>Handles requests for the store: purchases with money and other currencies, and gifts from the support team.</summary>
public sealed class StoreFamily : Family
{
    readonly Settings settings;
    readonly PracticeCard card;

    public StoreFamily(Settings settings)
    {
        this.settings = settings;
        card = new(settings);
        Post<SendPurchaseRequest>(EndpointType.PostPurchaseStoreItem, Purchase);
        Post<ConvertCurrencyRequest>(EndpointType.PostConvertCurrency, Convert);
        Get(EndpointType.GetSupportRefunds, CollectGifts);
        Post<RefundGroup>("admin/tools/support-reward", PutAside);
        Get("store/payments", card.Describe);
        Post<PayRequest>("store/pay", Pay);
    }

    StoreData Catalogue => settings.Get<SettingsIAPStoreScriptable>().Data.storeData;

    GameResponseBase Purchase(Player player, SendPurchaseRequest request, DateTime now)
    {
        if (request.receipt.Length > 0)
            return Fetch(player, request, now);
        var product = Catalogue.GetProductByID(request.gameProductId) ?? throw Refusal.NotFound("The store has no such product");
        Refusal.Unless(product.productCostType != CurrencyType.REAL_MONEY, "This is sold for money, and nobody has paid");
        // buying something again that the player already owns costs nothing
        if (product.rewards.Count > 0 && product.rewards.TrueForAll(reward => RewardKind.Of(reward)?.IsOwned(player, reward) == true))
            return new();
        Refusal.Unless(CanSell(player, product, now), "The player can't buy this now");
        player.Pay(Currencies.CreateCost(product.productCostType, product.pricing.cost), product.gameProductId, settings, now);
        return Deliver(player, product, request, now);
    }

    /// <summary>Delivers a paid order, once. Works even if the store no longer sells the product.</summary>
    GameResponseBase Fetch(Player player, SendPurchaseRequest request, DateTime now)
    {
        var order = PracticeCard.Find(player, request.receipt);
        if (order?.gameProductId != request.gameProductId)
            throw new Refusal(StatusCodes.Status410Gone, 41000, "Nobody has paid this");
        if (order.isFetched)
            return new();
        order.isFetched = true;
        request.buildingInfo = order.buildingInfo ?? request.buildingInfo;
        return Deliver(player, order.product, request, now);
    }

    PayResponse Pay(Player player, PayRequest request, DateTime now)
    {
        if (Catalogue.GetProductByStoreProductID(request.storeProductId) is not { productCostType: CurrencyType.REAL_MONEY } product || !CanSell(player, product, now)
            || product.IsSoldOnce && PracticeCard.IsOnItsWay(player, product) || request.until <= now)
            return new() { problem = PaymentProblem.NOT_FOR_SALE };
        var answer = card.Pay(player, product, now);
        if (answer.order is { } paid && ProductEffect.Of(product, settings) is { } effect)
        {
            var order = PracticeCard.Find(player, paid.receipt)!;
            (order.product, order.buildingInfo) = (effect.KeepAsPaid(player, product, now), request.buildingInfo);
        }
        return answer;
    }

    /// <summary>Returns whether the product can be sold: the player may buy it now, and the server can give everything that it contains.</summary>
    bool CanSell(Player player, ProductData product, DateTime now)
    {
        if (!product.MaySellTo(new StoreCustomer(player, settings, now)) || product.rewards.Exists(reward => RewardKind.Of(reward)?.IsForSale(player, reward, settings) != true))
            return false;
        return ProductEffect.Of(product, settings) is { } effect ? effect.CanHappen(player, product, settings, now) : product.rewards.Count > 0;
    }

    GameResponseBase Deliver(Player player, ProductData product, SendPurchaseRequest request, DateTime now)
    {
        List<RewardValueDataWithString> rewards = [.. product.rewards, .. ProductEffect.Of(product, settings)?.Happen(player, request, settings, now) ?? []];
        player.Give(rewards, settings, now);
        player.Get<PlayerStoreData>().SaveStorePurchase(product.gameProductId, now);
        player.Report(new ProductBought(product));
        return new()
        {
            rewardsData = [.. rewards.Select(static reward => new RewardValueData { rewardType = reward.rewardType, rewardSubType = reward.GetRewardSubType(), value = reward.value })],
        };
    }

    GameResponseBase Convert(Player player, ConvertCurrencyRequest request, DateTime now)
    {
        Refusal.Unless(request.amount > 0 && request.currencySubType is CurrencyType.TOOL or CurrencyType.BRICK, "This can't be had for gems");
        // uses long, because an overflow would make huge amounts cheap
        var price = (long)request.amount * settings.Economy.costPerMaterial;
        Refusal.Unless(price <= player.Wallet.hc, "The player can't pay this");
        player.Pay([Currencies.CreateCost(CurrencyType.HC, (int)price)]);
        player.AddToWallet(request.currencySubType, request.amount);
        return new();
    }

    /// <summary>Saves rewards that the staff gives to a player, for example after an error.</summary>
    static object PutAside(Player player, RefundGroup gift, DateTime now)
    {
        Refusal.Unless(gift.rewardsData.Length > 0 && Array.TrueForAll(gift.rewardsData, static reward => reward.value > 0 && RewardKind.Of(reward) is not null), "Nobody can give this");
        player.Get<SupportGifts>().gifts.Add(gift);
        return new { code = 200 };
    }

    ResponseGetSupportRefunds CollectGifts(Player player, DateTime now)
    {
        var gifts = player.Get<SupportGifts>();
        ResponseGetSupportRefunds answer = new() { rewardList = [.. gifts.gifts] };
        foreach (var gift in gifts.gifts)
            player.Give(gift.rewardsData, settings, now);
        gifts.gifts = [];
        return answer;
    }
}
