namespace Vantor.RuntimeData;

/// <summary>Converts prices to texts.</summary>
public static class PriceTextExtensions
{
    extension(PlayerWalletData)
    {
        /// <summary>Returns the icon and the number of a price.</summary>
        /// <param name="useSpaceFix">True for a compact text, in which only materials have a space between the icon and the number.</param>
        public static string GetCostText(CostData? cost, bool useSpaceFix = false)
        {
            if (cost is null)
                return "";

            var hasSpace = IsMaterial(cost) || !useSpaceFix;
            return cost.currencySubType switch
            {
                CurrencyType.FREE => StringTables.Get(TextTables.Common, "free"),
                CurrencyType.REAL_MONEY => GetRealMoneyText(cost.gameProductId ?? ""),
                _ => GetIconAndNumber(cost, separator: hasSpace ? " " : ""),
            };
        }

        /// <summary>Returns all prices of a list in one line.</summary>
        /// <param name="useSpaceFix">True for a compact text, in which only materials have a space between the icon and the number.</param>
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

                // the gap before a material is wider than the space after its icon
                if (useSpaceFix && IsMaterial(cost) && index > 0)
                    text = "  " + text;

                var canBePaid = payer is null || payer.CheckCost(cost);
                texts[index] = canBePaid ? text : $"<color=#{Theme.Red.ToHex()}>{text}</color>";
            }

            return string.Join(' ', texts);
        }
    }

    static bool IsMaterial(CostData cost) => cost.currencyType == EnumType.MATERIAL;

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
