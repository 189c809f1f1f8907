namespace Vantor;

/// <summary>A currency of which the player has too little for a price, with an offer that contains the missing amount.</summary>
/// <param name="RequiredCost">The price that the player wants to pay.</param>
/// <param name="MissingAmount">The amount of the currency that is missing.</param>
/// <param name="OfferedProduct">The product that contains enough of the currency; null if gems are exchanged directly for the missing amount.</param>
/// <param name="GemPrice">The price of the offer in gems; 0 for a product that is paid with real money.</param>
public sealed record MissingCurrencyOffer(CostData RequiredCost, int MissingAmount, ProductData? OfferedProduct, int GemPrice)
{
    /// <summary>The amount of the currency that the player gets with the offer.</summary>
    public int OfferedAmount => OfferedProduct is { rewards: [var first, ..] } ? first.value : MissingAmount;

    /// <summary>Returns an offer for the amount that the player lacks for a price.
    /// null if nothing is missing, or if the store has no suitable product.</summary>
    public static MissingCurrencyOffer? FindOffer(CostData cost)
    {
        var wallet = GameData.Wallet;
        var economy = GameData.EconomySettings;
        var currency = cost.currencySubType;
        if (currency is CurrencyType.TOOL or CurrencyType.BRICK)
            return wallet.GetAmountMissingMaterials([cost]) is > 0 and var material
                ? new(cost.Clone(), material, null, economy.GetMaterialsValue(material)) : null;

        var missing = wallet.GetMissingCurrency(currency, cost.price);
        if (missing <= 0
            || economy.lowResourcesConfig?.GetPack(currency, missing, GameData.PlayerStatus.level) is not { } id)
            return null;
        if (GameData.StoreSettings.storeData.GetProductByID(id) is { } pack)
            return new(cost.Clone(), missing, pack, pack.productCostType == CurrencyType.HC ? pack.pricing.cost : 0);

        VtrLogger.LogException($"Invalid pack for missing currency {currency} of amount {missing}");
        return null;
    }
}
