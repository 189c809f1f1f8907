namespace Vantor.RuntimeData;

/// <summary>Converts prices to texts.</summary>
public static class PriceTextExtensions
{
    extension(PlayerWalletData)
    {
        /// <summary>Returns the icon and the number of a price.</summary>
        /// <param name="useSpaceFix">True to leave out the space between the icon and the number, except for materials.</param>
        public static string GetCostText(CostData? cost, bool useSpaceFix = false)
        {
            if (cost is null)
                return "";

            var leavesOutSpace = useSpaceFix && cost.currencyType != EnumType.MATERIAL;
            var separator = leavesOutSpace ? "" : " ";
            return cost.currencySubType switch
            {
                CurrencyType.FREE => StringTables.Get(TextTables.Common, "free"),
                CurrencyType.REAL_MONEY => GetRealMoneyText(cost.gameProductId ?? ""),
                _ => GetIconAndNumber(cost, separator),
            };
        }

        /// <summary>Returns all prices of a list in one line.</summary>
        /// <param name="useSpaceFix">True to leave out the space between each icon and its number, except for materials.</param>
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

                // a material keeps the space after its icon, so it needs a wider gap before the icon
                var needsWideGap = useSpaceFix && cost.currencyType == EnumType.MATERIAL && index > 0;
                if (needsWideGap)
                    text = "  " + text;

                var canBePaid = payer is null || payer.CheckCost(cost);
                texts[index] = canBePaid ? text : $"<color=#{Theme.Red.ToHex()}>{text}</color>";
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
