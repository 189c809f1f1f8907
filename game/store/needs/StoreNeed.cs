namespace Vantor;

/// <summary>What the player lacks, and the one way to get it that is offered first.</summary>
/// <param name="Cost">What he wants to pay.</param>
/// <param name="Missing">How much of it he hasn't got.</param>
/// <param name="Pack">What fills the gap; none where gems are changed into just what is missing.</param>
/// <param name="GemPrice">0 for a pack that is paid with money.</param>
public sealed record StoreNeed(CostData Cost, int Missing, ProductData? Pack, int GemPrice)
{
    /// <summary>How much the offer brings.</summary>
    public int Gain => Pack is { rewards: [var first, ..] } ? first.value : Missing;

    /// <summary>None for what has no pack, or isn't missing any more.</summary>
    public static StoreNeed? Of(CostData cost)
    {
        var (wallet, economy) = (Containers.Get<RuntimePlayerWalletScriptable>().Data, Containers.Get<SettingsEconomyConfigScriptable>().Data);
        var currency = cost.currencySubType;
        if (currency is CurrencyType.TOOL or CurrencyType.BRICK)
            return wallet.GetAmountMissingMaterials([cost]) is > 0 and var material ? new(cost.Clone(), material, null, economy.GetMaterialsValue(material)) : null;
        var missing = wallet.GetMissingCurrency(currency, cost.price);
        if (missing <= 0 || economy.lowResourcesConfig?.GetPack(currency, missing, Containers.Get<RuntimePlayerStatusScriptable>().Data.level) is not { } id)
            return null;
        if (Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(id) is { } pack)
            return new(cost.Clone(), missing, pack, pack.productCostType == CurrencyType.HC ? pack.pricing.cost : 0);
        VtrLogger.LogException($"Invalid pack for missing currency {currency} of amount {missing}");
        return null;
    }
}
