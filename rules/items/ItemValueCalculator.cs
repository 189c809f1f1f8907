namespace Vantor;

/// <summary>Calculates the price and net worth of items. It calculates with the type float, so that client and server round to the same result.</summary>
public static class ItemValueCalculator
{
    /// <summary>The appraisal status of items that the player gets on the market or in a trade.
    /// They can't be appraised, because players could otherwise earn money by buying and appraising items.</summary>
    public const AppraisalStatus AppraisalStatusAfterTrade = AppraisalStatus.UNAPPRAISABLE;

    /// <summary>Checks whether an item can't be appraised.
    /// These are common and uncommon items, vehicles and their frames, relics of a season, and all items that belong to a collection.</summary>
    public static bool IsUnappraisableItem(ItemData? item) =>
        item is null || item.HasCollection() || item.IsFrame() || item.rarity is Rarity.COMMON or Rarity.UNCOMMON || item.isRelicItem;

    /// <summary>Returns the appraisal status that a new item of this kind has.</summary>
    public static AppraisalStatus GetAppraisalStatusItem(ItemData? item) =>
        IsUnappraisableItem(item) ? AppraisalStatus.UNAPPRAISABLE : AppraisalStatus.UNAPPRAISED;

    /// <summary>Returns the price for which an item with this state and appraisal status can be sold.</summary>
    public static int CalcPriceItem(ItemData? item, ItemState state, AppraisalStatus appraisalStatus, EconomyConfigData economy) =>
        item is null ? 0 : ApplyMultipliers(item.price, item.rarity, economy.appraisalSCMultipliers, state, appraisalStatus, economy);

    public static int CalcNetworthItem(ItemData? item, ItemState state, AppraisalStatus appraisalStatus, EconomyConfigData economy) =>
        item is null ? 0 : ApplyMultipliers(item.networth, item.rarity, economy.appraisalNWMultipliers, state, appraisalStatus, economy);

    static int ApplyMultipliers(int value, Rarity rarity, AppraisalMultipliers multipliers,
        ItemState state, AppraisalStatus appraisalStatus, EconomyConfigData economy)
    {
        var appraisedValue = multipliers.GetMultiplierValue(rarity, appraisalStatus) * value;
        var lostFraction = economy.GetPriceMultiplierByItemState(state);
        return (int)MathF.Ceiling(appraisedValue * (1 - lostFraction));
    }

    /// <summary>Returns an estimate: a range that contains the value at a random position.</summary>
    public static (int Lower, int Upper) GetEstimationRange(int actualValue, float estimationVariation, Random random)
    {
        var halfWidth = (int)MathF.Floor(actualValue * estimationVariation);

        // the centre lies at a random distance from the value, because it would otherwise reveal the value
        var distanceFromValue = halfWidth > 0 ? random.Next(-halfWidth, halfWidth) : 0;
        var centre = actualValue + distanceFromValue;

        // the range must not begin below 0
        centre = Math.Max(centre, halfWidth);
        return (centre - halfWidth, centre + halfWidth);
    }
}
