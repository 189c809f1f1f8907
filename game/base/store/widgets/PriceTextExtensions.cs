namespace Vantor.RuntimeData;

/// <summary>Converts prices to texts.</summary>
public static class PriceTextExtensions
{
    extension(PlayerWalletData)
    {
        /// <summary>Returns the icon and the number of a price.</summary>
        public static string GetCostText(CostData? cost, bool useSpaceFix = false) => cost switch
        {
            null => "",
            { currencySubType: CurrencyType.FREE } => StringTables.Get(TextTables.Common, "free"),
            { currencySubType: CurrencyType.REAL_MONEY } => IAPController.Instance.GetStringProductPriceFromStore(
                GameData.StoreSettings.storeData.GetProductStoreIdByGameId(cost.gameProductId ?? "")),
            _ => $"<sprite={HelperConvertAndFormat.GetIndexIcon(cost.currencySubType.ToString())}>"
                + (useSpaceFix && cost.currencyType != EnumType.MATERIAL ? "" : " ") + HelperConvertAndFormat.FormatNumber(cost.price),
        };

        /// <summary>Returns all prices of a list in one line.</summary>
        /// <param name="payer">The wallet that pays. Prices that this wallet can't pay are red. Null shows all prices in the normal colour.</param>
        public static string GetCostsText(IReadOnlyList<CostData>? costs, bool useSpaceFix = false, PlayerWalletData? payer = null) =>
            costs is null ? "" : string.Join(' ',
                costs.Select((cost, index) =>
                {
                    var text = (useSpaceFix && index > 0 && cost.currencyType == EnumType.MATERIAL ? "  " : "")
                        + PlayerWalletData.GetCostText(cost, useSpaceFix);
                    return payer?.CheckCost(cost) == false ? $"<color=#{Theme.Red.ToHex()}>{text}</color>" : text;
                }));
    }
}
