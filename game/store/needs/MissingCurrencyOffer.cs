namespace Vantor;

/// <summary>A currency that the player lacks, and the offer that fills the gap.</summary>
/// <param name="Cost">The price that the player wants to pay.</param>
/// <param name="Missing">How much of it he lacks.</param>
/// <param name="Pack">The product that fills the gap; null if gems are exchanged for exactly the missing amount.</param>
/// <param name="GemPrice">Price of the offer in gems; 0 for a pack that is paid with real money.</param>
public sealed record MissingCurrencyOffer(CostData Cost, int Missing, ProductData? Pack, int GemPrice)
{
    /// <summary>The amount that the offer brings.</summary>
    public int Amount => Pack is { rewards: [var first, ..] } ? first.value : Missing;

    /// <summary>Returns null if nothing is missing, or if the store has no pack for the missing amount.</summary>
    public static MissingCurrencyOffer? Find(CostData cost)
    {
        var (wallet, economy) = (DataContainers.Get<RuntimePlayerWalletScriptable>().Data, DataContainers.Get<SettingsEconomyConfigScriptable>().Data);
        var currency = cost.currencySubType;
        if (currency is CurrencyType.TOOL or CurrencyType.BRICK)
            return wallet.GetAmountMissingMaterials([cost]) is > 0 and var material
                ? new(cost.Clone(), material, null, economy.GetMaterialsValue(material)) : null;
        var missing = wallet.GetMissingCurrency(currency, cost.price);
        if (missing <= 0
            || economy.lowResourcesConfig?.GetPack(currency, missing, DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level) is not { } id)
            return null;
        if (DataContainers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(id) is { } pack)
            return new(cost.Clone(), missing, pack, pack.productCostType == CurrencyType.HC ? pack.pricing.cost : 0);
        VtrLogger.LogException($"Invalid pack for missing currency {currency} of amount {missing}");
        return null;
    }
}
