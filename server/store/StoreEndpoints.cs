namespace Vantor.Server;

/// <summary>Handles requests for the store: purchases with money and other currencies, and gifts from the support team.</summary>
public sealed class StoreEndpoints : FeatureEndpoints
{
    readonly Settings settings;
    readonly PlayMoneyPaymentService paymentService;

    public StoreEndpoints(Settings settings)
    {
        this.settings = settings;
        paymentService = new(settings);
        MapPost<SendPurchaseRequest>(EndpointType.PostPurchaseStoreItem, BuyProduct);
        MapPost<ConvertCurrencyRequest>(EndpointType.PostConvertCurrency, BuyMaterial);
        MapGet(EndpointType.GetSupportRefunds, CollectGifts);
        MapPost<RefundGroup>("admin/tools/support-reward", SaveGift);
        MapGet("store/payments", paymentService.GetPricesAndOrders);
        MapPost<ChargePlayerRequest>("store/pay", PayWithMoney);
    }

    StoreData Products => settings.Get<SettingsIAPStoreScriptable>().Data.storeData;

    /// <summary>Delivers a product. If it was paid with money, the request contains the receipt. All other prices are taken from the player now.</summary>
    GameResponseBase BuyProduct(Player player, SendPurchaseRequest request, DateTime now)
    {
        var hasReceipt = request.receipt.Length > 0;
        if (hasReceipt)
            return DeliverPaidOrder(player, request, now);

        var product = Products.GetProductByID(request.gameProductId) ?? throw ApiException.NotFound("The store has no such product");
        ApiException.ThrowUnless(product.productCostType != CurrencyType.REAL_MONEY, "This is sold for money, and nobody has paid");

        var ownsWholeProduct = product.rewards.Count > 0 && product.rewards.TrueForAll(reward => OwnsReward(player, reward));
        if (ownsWholeProduct)
            return new();

        ApiException.ThrowUnless(CanSell(player, product, now), "The player can't buy this now");
        var price = Currencies.CreateCost(product.productCostType, product.pricing.cost);
        player.PayWithCurrencyOrAd(price, adLocationId: product.gameProductId, settings, now);
        return DeliverProduct(player, product, request, now);
    }

    static bool OwnsReward(Player player, RewardValueDataWithString reward) => RewardHandler.FindHandler(reward)?.IsAlreadyOwned(player, reward) == true;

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

        // delivers to the building for which the player has paid, even if the request names another one
        request.buildingInfo = order.buildingInfo ?? request.buildingInfo;
        return DeliverProduct(player, order.product, request, now);
    }

    /// <summary>Takes the money for a product. The client then sends the receipt to get the product.</summary>
    PaymentResponse PayWithMoney(Player player, ChargePlayerRequest request, DateTime now)
    {
        var product = Products.GetProductByStoreProductID(request.storeProductId);
        var hasOfferEnded = request.until <= now;
        if (product is null || !CanSellForMoney(player, product, now) || hasOfferEnded)
            return new() { problem = PaymentProblem.NOT_FOR_SALE };

        var response = paymentService.PayForProduct(player, product, now);
        var paidOrder = response.order;
        if (paidOrder is not null)
            PrepareDelivery(player, product, paidOrder.receipt, request.buildingInfo, now);
        return response;
    }

    /// <summary>Stores in the paid order what the product's handler needs when it delivers the product.</summary>
    void PrepareDelivery(Player player, ProductData product, string receipt, BuildingPurchaseParameters? buildingInfo, DateTime now)
    {
        var handler = PurchaseHandler.FindHandler(product, settings);
        if (handler is null)
            return;

        var order = PlayMoneyPaymentService.FindOrder(player, receipt)!;
        order.product = handler.FinalizePaidProduct(player, product, now);
        order.buildingInfo = buildingInfo;
    }

    bool CanSellForMoney(Player player, ProductData product, DateTime now)
    {
        if (product.productCostType != CurrencyType.REAL_MONEY || !CanSell(player, product, now))
            return false;

        // until the first order is delivered, CanSell doesn't know that the player has already bought the product
        var isAlreadyPaid = product.IsSoldOncePerPlayer && PlayMoneyPaymentService.HasUndeliveredOrder(player, product);
        return !isAlreadyPaid;
    }

    /// <summary>Returns whether the product can be sold: the player may buy it now, and the server can give everything that it contains.</summary>
    bool CanSell(Player player, ProductData product, DateTime now)
    {
        if (!product.CanBeBoughtBy(new StoreCustomer(player, settings, now)))
            return false;

        var canBuyAllRewards = product.rewards.TrueForAll(reward => CanBuyReward(player, reward));
        if (!canBuyAllRewards)
            return false;

        var handler = PurchaseHandler.FindHandler(product, settings);
        if (handler is not null)
            return handler.CanBuy(player, product, settings, now);

        // without a handler, the player gets only the product's rewards, so there must be at least one
        return product.rewards.Count > 0;
    }

    bool CanBuyReward(Player player, RewardValueDataWithString reward) => RewardHandler.FindHandler(reward)?.CanBuy(player, reward, settings) == true;

    /// <summary>Gives the player everything that belongs to the product, and records the purchase. The price must already be paid.</summary>
    GameResponseBase DeliverProduct(Player player, ProductData product, SendPurchaseRequest request, DateTime now)
    {
        var handler = PurchaseHandler.FindHandler(product, settings);
        var additionalRewards = handler?.DeliverPurchase(player, request, settings, now) ?? [];
        List<RewardValueDataWithString> rewards = [.. product.rewards, .. additionalRewards];

        player.GiveRewards(rewards, settings, now);
        player.Get<PlayerStoreData>().SaveStorePurchase(product.gameProductId, now);
        player.ReportEvent(new ProductBoughtEvent(product));
        return new()
        {
            rewardsData = [.. rewards.Select(static reward =>
                new RewardValueData { rewardType = reward.rewardType, rewardSubType = reward.GetRewardSubType(), value = reward.value })],
        };
    }

    /// <summary>Sells tools or bricks for gems.</summary>
    GameResponseBase BuyMaterial(Player player, ConvertCurrencyRequest request, DateTime now)
    {
        var isSoldForGems = request.currencySubType is CurrencyType.TOOL or CurrencyType.BRICK;
        ApiException.ThrowUnless(request.amount > 0 && isSoldForGems, "This can't be had for gems");

        // calculates with long, because an overflow would make huge amounts cheap
        var price = (long)request.amount * settings.Economy.costPerMaterial;
        ApiException.ThrowUnless(price <= player.Wallet.Gems, "The player can't pay this");

        player.PayCosts([Currencies.CreateCost(CurrencyType.HC, (int)price)]);
        player.AddToWallet(request.currencySubType, request.amount);
        return new();
    }

    /// <summary>Saves rewards that the staff gives to a player, for example after an error. The player receives them later.</summary>
    static object SaveGift(Player player, RefundGroup gift, DateTime now)
    {
        var canGiveAll = Array.TrueForAll(gift.rewardsData, static reward => reward.value > 0 && RewardHandler.FindHandler(reward) is not null);
        ApiException.ThrowUnless(gift.rewardsData.Length > 0 && canGiveAll, "Nobody can give this");
        player.Get<SupportGiftsRecord>().gifts.Add(gift);
        return new { code = 200 };
    }

    /// <summary>Gives the player the rewards from the support team, and returns them. Each is given only once.</summary>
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
