namespace Vantor;

/// <summary>What an item is worth: in single precision, so that client and server round alike.</summary>
public static class ItemValue
{
    /// <summary>Of what strangers sell on the market, and of what Dora brings, all is known: nobody lives on buying finds for the college.</summary>
    public const AppraisalStatus Known = AppraisalStatus.UNAPPRAISABLE;

    /// <summary>Only what is rare and belongs to no collection, frame or season has something to find out.</summary>
    public static bool IsUnappraisableItem(ItemData? item) =>
        item is null || item.HasCollection() || item.IsFrame() || item.rarity is Rarity.COMMON or Rarity.UNCOMMON || item.isRelicItem;

    public static AppraisalStatus GetAppraisalStatusItem(ItemData? item) =>
        IsUnappraisableItem(item) ? AppraisalStatus.UNAPPRAISABLE : AppraisalStatus.UNAPPRAISED;

    /// <summary>What an item sells for.</summary>
    public static int CalcPriceItem(ItemData? item, ItemState state, AppraisalStatus appraisalStatus, EconomyConfigData economy) =>
        item is null ? 0 : Calculate(item.price, item.rarity, economy.appraisalSCMultipliers, state, appraisalStatus, economy);

    public static int CalcNetworthItem(ItemData? item, ItemState state, AppraisalStatus appraisalStatus, EconomyConfigData economy) =>
        item is null ? 0 : Calculate(item.networth, item.rarity, economy.appraisalNWMultipliers, state, appraisalStatus, economy);

    static int Calculate(int value, Rarity rarity, AppraisalMultipliers multipliers, ItemState state, AppraisalStatus appraisalStatus, EconomyConfigData economy)
    {
        var worth = multipliers.GetMultiplierValue(rarity, appraisalStatus) * value;
        return (int)MathF.Ceiling(worth * (1 - economy.GetPriceMultiplierByItemState(state)));
    }

    /// <summary>A range around a value that does not give away where in it the value lies.</summary>
    public static (int Lower, int Upper) GetEstimationRange(int actualValue, float estimationVariation, Random chance)
    {
        var width = (int)MathF.Floor(actualValue * estimationVariation);
        var centre = Math.Max(actualValue + (width > 0 ? chance.Next(-width, width) : 0), width);
        return (centre - width, centre + width);
    }
}
