namespace Vantor.Server;

/// <summary>Handles requests for the store: purchases with money and other currencies, and gifts from the support team.</summary>
public sealed class StoreEndpoints : FeatureEndpoints
{
    readonly Settings settings;
    readonly PracticeCard card;

    public StoreEndpoints(Settings settings)
    {
        this.settings = settings;
        card = new(settings);
        Post<SendPurchaseRequest>(EndpointType.PostPurchaseStoreItem, Purchase);
        Post<ConvertCurrencyRequest>(EndpointType.PostConvertCurrency, Convert);
        Get(EndpointType.GetSupportRefunds, CollectGifts);
        Post<RefundGroup>("admin/tools/support-reward", PutAside);
        Get("store/payments", card.GetPayments);
        Post<PayRequest>("store/pay", Pay);
    }

    StoreData Catalogue => settings.Get<SettingsIAPStoreScriptable>().Data.storeData;

    GameResponseBase Purchase(Player player, SendPurchaseRequest request, DateTime now)
    {
        if (request.receipt.Length > 0)
            return Fetch(player, request, now);
        var product = Catalogue.GetProductByID(request.gameProductId) ?? throw ApiException.NotFound("The store has no such product");
        ApiException.ThrowUnless(product.productCostType != CurrencyType.REAL_MONEY, "This is sold for money, and nobody has paid");
        // does nothing and costs nothing, if the player already owns everything that the product contains
        if (product.rewards.Count > 0 && product.rewards.TrueForAll(reward => RewardHandler.Find(reward)?.IsOwned(player, reward) == true))
            return new();
        ApiException.ThrowUnless(CanSell(player, product, now), "The player can't buy this now");
        player.Pay(Currencies.CreateCost(product.productCostType, product.pricing.cost), product.gameProductId, settings, now);
        return Deliver(player, product, request, now);
    }

    /// <summary>Delivers an order that the player has paid for, once. This works even if the store no longer sells the product.</summary>
    GameResponseBase Fetch(Player player, SendPurchaseRequest request, DateTime now)
    {
        var order = PracticeCard.FindOrder(player, request.receipt);
        if (order?.gameProductId != request.gameProductId)
            throw new ApiException(StatusCodes.Status410Gone, 41000, "Nobody has paid this");
        if (order.isFetched)
            return new();
        order.isFetched = true;
        request.buildingInfo = order.buildingInfo ?? request.buildingInfo;
        return Deliver(player, order.product, request, now);
    }

    PayResponse Pay(Player player, PayRequest request, DateTime now)
    {
        if (Catalogue.GetProductByStoreProductID(request.storeProductId) is not { productCostType: CurrencyType.REAL_MONEY } product
            || !CanSell(player, product, now)
            || product.IsSoldOncePerPlayer && PracticeCard.HasUndeliveredOrder(player, product) || request.until <= now)
            return new() { problem = PaymentProblem.NOT_FOR_SALE };
        var response = card.Pay(player, product, now);
        if (response.order is { } paidOrder && PurchaseHandler.Find(product, settings) is { } handler)
        {
            var order = PracticeCard.FindOrder(player, paidOrder.receipt)!;
            (order.product, order.buildingInfo) = (handler.GetPaidProduct(player, product, now), request.buildingInfo);
        }
        return response;
    }

    /// <summary>Returns whether the product can be sold: the player may buy it now, and the server can give everything that it contains.</summary>
    bool CanSell(Player player, ProductData product, DateTime now)
    {
        if (!product.CanBeBoughtBy(new StoreCustomer(player, settings, now))
            || product.rewards.Exists(reward => RewardHandler.Find(reward)?.IsForSale(player, reward, settings) != true))
            return false;
        return PurchaseHandler.Find(product, settings) is { } handler ? handler.CanBuy(player, product, settings, now) : product.rewards.Count > 0;
    }

    GameResponseBase Deliver(Player player, ProductData product, SendPurchaseRequest request, DateTime now)
    {
        List<RewardValueDataWithString> rewards =
            [.. product.rewards, .. PurchaseHandler.Find(product, settings)?.Deliver(player, request, settings, now) ?? []];
        player.Give(rewards, settings, now);
        player.Get<PlayerStoreData>().SaveStorePurchase(product.gameProductId, now);
        player.Report(new ProductBoughtEvent(product));
        return new()
        {
            rewardsData = [.. rewards.Select(static reward =>
                new RewardValueData { rewardType = reward.rewardType, rewardSubType = reward.GetRewardSubType(), value = reward.value })],
        };
    }

    GameResponseBase Convert(Player player, ConvertCurrencyRequest request, DateTime now)
    {
        ApiException.ThrowUnless(request.amount > 0 && request.currencySubType is CurrencyType.TOOL or CurrencyType.BRICK, "This can't be had for gems");
        // calculates with long, because an overflow would make huge amounts cheap
        var price = (long)request.amount * settings.Economy.costPerMaterial;
        ApiException.ThrowUnless(price <= player.Wallet.hc, "The player can't pay this");
        player.Pay([Currencies.CreateCost(CurrencyType.HC, (int)price)]);
        player.AddToWallet(request.currencySubType, request.amount);
        return new();
    }

    /// <summary>Saves rewards that the staff gives to a player, for example after an error. The player receives them later.</summary>
    static object PutAside(Player player, RefundGroup gift, DateTime now)
    {
        ApiException.ThrowUnless(gift.rewardsData.Length > 0
            && Array.TrueForAll(gift.rewardsData, static reward => reward.value > 0 && RewardHandler.Find(reward) is not null), "Nobody can give this");
        player.Get<SupportGiftsRecord>().gifts.Add(gift);
        return new { code = 200 };
    }

    ResponseGetSupportRefunds CollectGifts(Player player, DateTime now)
    {
        var record = player.Get<SupportGiftsRecord>();
        ResponseGetSupportRefunds response = new() { rewardList = [.. record.gifts] };
        foreach (var gift in record.gifts)
            player.Give(gift.rewardsData, settings, now);
        record.gifts = [];
        return response;
    }
}
