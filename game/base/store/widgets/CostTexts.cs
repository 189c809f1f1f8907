namespace Vantor.RuntimeData;

/// <summary>How prices read.</summary>
public static class CostTexts
{
    extension(PlayerWalletData)
    {
        /// <summary>Icon and number of a price.</summary>
        public static string GetCostText(CostData? cost, bool useSpaceFix = false) => cost switch
        {
            null => "",
            { currencySubType: CurrencyType.FREE } => StringTables.Get(Texts.Base, "free"),
            { currencySubType: CurrencyType.REAL_MONEY } => IAPController.Instance.GetStringProductPriceFromStore(Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductStoreIdByGameId(cost.gameProductId ?? "")),
            _ => $"<sprite={HelperConvertAndFormat.GetIndexIcon(cost.currencySubType.ToString())}>"
                + (useSpaceFix && cost.currencyType != EnumType.MATERIAL ? "" : " ") + HelperConvertAndFormat.FormatNumber(cost.price),
        };

        /// <summary>All prices of a list, one behind the other.</summary>
        /// <param name="payer">Given when what he lacks shall stand out.</param>
        public static string GetCostsText(IReadOnlyList<CostData>? costs, bool useSpaceFix = false, PlayerWalletData? payer = null) => costs is null ? "" : string.Join(' ',
            costs.Select((cost, index) =>
            {
                var text = (useSpaceFix && index > 0 && cost.currencyType == EnumType.MATERIAL ? "  " : "") + PlayerWalletData.GetCostText(cost, useSpaceFix);
                return payer?.CheckCost(cost) == false ? $"<color=#{Theme.Red.ToHex()}>{text}</color>" : text;
            }));
    }
}
