namespace Vantor.RuntimeData;

/// <summary>Converts prices to texts.</summary>
public static class PriceTextExtensions
{
    extension(PlayerWalletData)
    {
        /// <summary>Returns the icon and the number of a price.</summary>
        /// <param name="useSpaceFix">True for no space between the icon and the number. Materials always have one.</param>
        public static string GetCostText(CostData? cost, bool useSpaceFix = false)
        {
            if (cost is null)
                return "";

            var isWithoutSpace = useSpaceFix && cost.currencyType != EnumType.MATERIAL;
            var separator = isWithoutSpace ? "" : " ";
            return cost.currencySubType switch
            {
                CurrencyType.FREE => StringTables.Get(TextTables.Common, "free"),
                CurrencyType.REAL_MONEY => GetRealMoneyText(cost.gameProductId ?? ""),
                _ => GetIconAndNumber(cost, separator),
            };
        }

        /// <summary>Returns all prices of a list in one line.</summary>
        /// <param name="useSpaceFix">True for no space between the icons and the numbers, and wider gaps before materials.</param>
        /// <param name="payer">The wallet that pays. Prices that this wallet can't pay are red. Null shows all prices in the normal colour.</param>
        public static string GetCostsText(IReadOnlyList<CostData>? costs, bool useSpaceFix = false, PlayerWalletData? payer = null)
        {
            if (costs is null)
                return "";

            var texts = new string[costs.Count];
            for (var index = 0; index < texts.Length; index++)
            {
                var cost = costs[index];
                var text = PlayerWalletData.GetCostText(cost, useSpaceFix);

                // the price of a material contains a space, and has a wider gap before it
                var needsWideGap = useSpaceFix && index > 0 && cost.currencyType == EnumType.MATERIAL;
                if (needsWideGap)
                    text = "  " + text;

                var isUnpayable = payer is not null && !payer.CheckCost(cost);
                texts[index] = isUnpayable ? $"<color=#{Theme.Red.ToHex()}>{text}</color>" : text;
            }

            return string.Join(' ', texts);
        }
    }

    static string GetRealMoneyText(string gameProductId)
    {
        var storeProductId = GameData.StoreSettings.storeData.GetProductStoreIdByGameId(gameProductId);
        return IAPController.Instance.GetStringProductPriceFromStore(storeProductId);
    }

    static string GetIconAndNumber(CostData cost, string separator)
    {
        var icon = $"<sprite={HelperConvertAndFormat.GetIndexIcon(cost.currencySubType.ToString())}>";
        return icon + separator + HelperConvertAndFormat.FormatNumber(cost.price);
    }
}
