namespace Vantor.Server;

/// <summary>Handles requests for the store: purchases with money and other currencies, and gifts from the support team.</summary>
public sealed class StoreEndpoints : FeatureEndpoints
{
    readonly Settings settings;
    readonly PlayMoneyPaymentService practiceCard;

    public StoreEndpoints(Settings settings)
    {
        this.settings = settings;
        practiceCard = new(settings);
        MapPost<SendPurchaseRequest>(EndpointType.PostPurchaseStoreItem, BuyProduct);
        MapPost<ConvertCurrencyRequest>(EndpointType.PostConvertCurrency, BuyMaterial);
        MapGet(EndpointType.GetSupportRefunds, CollectGifts);
        MapPost<RefundGroup>("admin/tools/support-reward", SaveGift);
        MapGet("store/payments", practiceCard.GetPricesAndOrders);
        MapPost<ChargePlayerRequest>("store/pay", PayProduct);
    }

    StoreData Products => settings.Get<SettingsIAPStoreScriptable>().Data.storeData;

    GameResponseBase BuyProduct(Player player, SendPurchaseRequest request, DateTime now)
    {
        if (request.receipt.Length > 0)
            return DeliverPaidOrder(player, request, now);

        var product = Products.GetProductByID(request.gameProductId) ?? throw ApiException.NotFound("The store has no such product");
        ApiException.ThrowUnless(product.productCostType != CurrencyType.REAL_MONEY, "This is sold for money, and nobody has paid");

        // does nothing and costs nothing, if the player already owns everything that the product contains
        if (product.rewards.Count > 0 && product.rewards.TrueForAll(reward => RewardHandler.FindHandler(reward)?.IsAlreadyOwned(player, reward) == true))
            return new();

        ApiException.ThrowUnless(CanSell(player, product, now), "The player can't buy this now");
        player.PayWithCurrencyOrAd(Currencies.CreateCost(product.productCostType, product.pricing.cost), product.gameProductId, settings, now);
        return DeliverProduct(player, product, request, now);
    }

    /// <summary>Gives the player the product of a paid order. Repeated requests don't deliver it again.
    /// This works even if the store no longer sells the product.</summary>
    GameResponseBase DeliverPaidOrder(Player player, SendPurchaseRequest request, DateTime now)
    {
        var order = PlayMoneyPaymentService.FindOrder(player, request.receipt);
        if (order?.gameProductId != request.gameProductId)
            throw new ApiException(StatusCodes.Status410Gone, 41000, "Nobody has paid this");
        if (order.isFetched)
            return new();

        order.isFetched = true;
        request.buildingInfo = order.buildingInfo ?? request.buildingInfo;
        return DeliverProduct(player, order.product, request, now);
    }

    PaymentResponse PayProduct(Player player, ChargePlayerRequest request, DateTime now)
    {
        if (Products.GetProductByStoreProductID(request.storeProductId) is not { productCostType: CurrencyType.REAL_MONEY } product
            || !CanSell(player, product, now)
            || product.IsSoldOncePerPlayer && PlayMoneyPaymentService.HasUndeliveredOrder(player, product) || request.until <= now)
            return new() { problem = PaymentProblem.NOT_FOR_SALE };

        var response = practiceCard.PayForProduct(player, product, now);
        if (response.order is { } paidOrder && PurchaseHandler.FindHandler(product, settings) is { } handler)
        {
            var order = PlayMoneyPaymentService.FindOrder(player, paidOrder.receipt)!;
            order.product = handler.FinalizePaidProduct(player, product, now);
            order.buildingInfo = request.buildingInfo;
        }

        return response;
    }

    /// <summary>Returns whether the product can be sold: the player may buy it now, and the server can give everything that it contains.</summary>
    bool CanSell(Player player, ProductData product, DateTime now)
    {
        if (!product.CanBeBoughtBy(new StoreCustomer(player, settings, now))
            || product.rewards.Exists(reward => RewardHandler.FindHandler(reward)?.CanBuy(player, reward, settings) != true))
            return false;
        return PurchaseHandler.FindHandler(product, settings) is { } handler ? handler.CanBuy(player, product, settings, now) : product.rewards.Count > 0;
    }

    GameResponseBase DeliverProduct(Player player, ProductData product, SendPurchaseRequest request, DateTime now)
    {
        List<RewardValueDataWithString> rewards =
            [.. product.rewards, .. PurchaseHandler.FindHandler(product, settings)?.DeliverPurchase(player, request, settings, now) ?? []];
        player.GiveRewards(rewards, settings, now);
        player.Get<PlayerStoreData>().SaveStorePurchase(product.gameProductId, now);
        player.ReportEvent(new ProductBoughtEvent(product));
        return new()
        {
            rewardsData = [.. rewards.Select(static reward =>
                new RewardValueData { rewardType = reward.rewardType, rewardSubType = reward.GetRewardSubType(), value = reward.value })],
        };
    }

    GameResponseBase BuyMaterial(Player player, ConvertCurrencyRequest request, DateTime now)
    {
        ApiException.ThrowUnless(request.amount > 0 && request.currencySubType is CurrencyType.TOOL or CurrencyType.BRICK, "This can't be had for gems");
        // calculates with long, because an overflow would make huge amounts cheap
        var price = (long)request.amount * settings.Economy.costPerMaterial;
        ApiException.ThrowUnless(price <= player.Wallet.hc, "The player can't pay this");
        player.PayCosts([Currencies.CreateCost(CurrencyType.HC, (int)price)]);
        player.AddToWallet(request.currencySubType, request.amount);
        return new();
    }

    /// <summary>Saves rewards that the staff gives to a player, for example after an error. The player receives them later.</summary>
    static object SaveGift(Player player, RefundGroup gift, DateTime now)
    {
        ApiException.ThrowUnless(gift.rewardsData.Length > 0
            && Array.TrueForAll(gift.rewardsData, static reward => reward.value > 0 && RewardHandler.FindHandler(reward) is not null), "Nobody can give this");
        player.Get<SupportGiftsRecord>().gifts.Add(gift);
        return new { code = 200 };
    }

    ResponseGetSupportRefunds CollectGifts(Player player, DateTime now)
    {
        var record = player.Get<SupportGiftsRecord>();
        ResponseGetSupportRefunds response = new() { rewardList = [.. record.gifts] };
        foreach (var gift in record.gifts)
            player.GiveRewards(gift.rewardsData, settings, now);
        record.gifts = [];
        return response;
    }
}
