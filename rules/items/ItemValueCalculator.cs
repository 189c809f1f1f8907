namespace Vantor;

/// <summary>Calculates the value of items. It uses the type float everywhere, so that client and server round to the same result.</summary>
public static class ItemValueCalculator
{
    /// <summary>The appraisal status of items from the market or from item trades. They can't be appraised, so that
    /// the player can't earn money by buying and appraising them.</summary>
    public const AppraisalStatus TradedItemStatus = AppraisalStatus.UNAPPRAISABLE;

    /// <summary>Checks whether an item can't be appraised. Only items above uncommon that belong to no collection, vehicle or season can.</summary>
    public static bool IsUnappraisableItem(ItemData? item) =>
        item is null || item.HasCollection() || item.IsFrame() || item.rarity is Rarity.COMMON or Rarity.UNCOMMON || item.isRelicItem;

    public static AppraisalStatus GetAppraisalStatusItem(ItemData? item) =>
        IsUnappraisableItem(item) ? AppraisalStatus.UNAPPRAISABLE : AppraisalStatus.UNAPPRAISED;

    /// <summary>Returns the price for which an item can be sold.</summary>
    public static int CalcPriceItem(ItemData? item, ItemState state, AppraisalStatus appraisalStatus, EconomyConfigData economy) =>
        item is null ? 0 : Calculate(item.price, item.rarity, economy.appraisalSCMultipliers, state, appraisalStatus, economy);

    public static int CalcNetworthItem(ItemData? item, ItemState state, AppraisalStatus appraisalStatus, EconomyConfigData economy) =>
        item is null ? 0 : Calculate(item.networth, item.rarity, economy.appraisalNWMultipliers, state, appraisalStatus, economy);

    static int Calculate(int value, Rarity rarity, AppraisalMultipliers multipliers,
        ItemState state, AppraisalStatus appraisalStatus, EconomyConfigData economy)
    {
        var worth = multipliers.GetMultiplierValue(rarity, appraisalStatus) * value;
        return (int)MathF.Ceiling(worth * (1 - economy.GetPriceMultiplierByItemState(state)));
    }

    /// <summary>Returns a range that contains the value, at a random position. Its middle therefore doesn't reveal the value.</summary>
    public static (int Lower, int Upper) GetEstimationRange(int actualValue, float estimationVariation, Random chance)
    {
        var width = (int)MathF.Floor(actualValue * estimationVariation);
        var centre = Math.Max(actualValue + (width > 0 ? chance.Next(-width, width) : 0), width);
        return (centre - width, centre + width);
    }
}
