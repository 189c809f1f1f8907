namespace Vantor;

/// <summary>A currency of which the player has too little for a price, with an offer that contains the missing amount.</summary>
/// <param name="RequiredCost">The price that the player wants to pay.</param>
/// <param name="MissingAmount">The amount of the currency that is missing.</param>
/// <param name="OfferedProduct">The product that contains enough of the currency; null if gems are exchanged directly for the missing amount.</param>
/// <param name="GemPrice">The price of the offer in gems; 0 for a product that is paid with real money.</param>
public sealed record MissingCurrencyOffer(CostData RequiredCost, int MissingAmount, ProductData? OfferedProduct, int GemPrice)
{
    /// <summary>The amount of the currency that the player gets with the offer.</summary>
    public int OfferedAmount => OfferedProduct is { rewards.Count: > 0 } ? OfferedProduct.rewards[0].value : MissingAmount;

    /// <summary>Returns an offer for the amount that the player lacks for a price.
    /// null if nothing is missing, or if the store has no suitable product.</summary>
    public static MissingCurrencyOffer? FindOffer(CostData cost) => cost.currencySubType is CurrencyType.TOOL or CurrencyType.BRICK
        ? FindMaterialOffer(cost)
        : FindProductOffer(cost);

    /// <summary>Offers exactly the missing amount of a material, for gems.</summary>
    static MissingCurrencyOffer? FindMaterialOffer(CostData cost)
    {
        var missingAmount = GameData.Wallet.GetAmountMissingMaterials([cost]);
        if (missingAmount <= 0)
            return null;

        var gemPrice = GameData.EconomySettings.GetMaterialsValue(missingAmount);
        return new(cost.Clone(), missingAmount, OfferedProduct: null, gemPrice);
    }

    /// <summary>Offers a product of the store that contains enough of the missing currency.</summary>
    static MissingCurrencyOffer? FindProductOffer(CostData cost)
    {
        var currency = cost.currencySubType;
        var missingAmount = GameData.Wallet.GetMissingCurrency(currency, cost.price);
        if (missingAmount <= 0)
            return null;

        // the settings recommend a product for each range of missing amounts, but not for all currencies
        var productId = GameData.EconomySettings.lowResourcesConfig?.GetPack(currency, missingAmount, GameData.PlayerStatus.level);
        if (productId is null)
            return null;

        var product = GameData.StoreSettings.storeData.GetProductByID(productId);
        if (product is null)
        {
            VtrLogger.LogException($"Invalid pack for missing currency {currency} of amount {missingAmount}");
            return null;
        }

        var isPaidWithGems = product.productCostType == CurrencyType.HC;
        var gemPrice = isPaidWithGems ? product.pricing.cost : 0;
        return new(cost.Clone(), missingAmount, product, gemPrice);
    }
}
