namespace Vantor.Analytics.List;

public static class CleaningStarted
{
    public const string ANALYTIC_NAME = "cleaning_started";

    public static AnalyticsData GetAnalytics(BuildingSaveData building, OnCleaningItemAdded added) =>
        new(ANALYTIC_NAME, building.CreateWorkshopParameters(added.slotsAvailable)
            .AddEventItem(added.item)
            .With("SC_spent", added.priceToClean)
            .With("time_to_complete", added.secondsToComplete));
}

public static class CleaningFinished
{
    public const string ANALYTIC_NAME = "cleaning_finished";

    public static AnalyticsData GetAnalytics(BuildingSaveData building, RuntimeItemData item, int slotsAvailable, string? usedHurryUp) =>
        new(ANALYTIC_NAME, building.CreateWorkshopParameters(slotsAvailable).AddEventItem(item).AddUsedHurryUp(usedHurryUp));
}

public static class ResearchStarted
{
    public const string ANALYTIC_NAME = "research_started";

    public static AnalyticsData GetAnalytics(BuildingSaveData building, OnCollegeItemAdded added) =>
        new(ANALYTIC_NAME, building.CreateWorkshopParameters(added.slotsAvailable)
            .AddEventItem(added.itemCollegeData.item!)
            .With("time_to_complete", added.secondsToComplete));
}

public static class ResearchFinished
{
    public const string ANALYTIC_NAME = "research_finished";

    public static AnalyticsData GetAnalytics(BuildingSaveData building, RuntimeItemData item,
        int slotsAvailable, string? usedHurryUp, int rerolls, EconomyConfigData economy) =>
        new(ANALYTIC_NAME, building.CreateWorkshopParameters(slotsAvailable)
            .With("result", item.GetAppraisalStatus(economy))
            .With("used_rerolls", rerolls)
            .AddEventItem(item)
            .AddUsedHurryUp(usedHurryUp));
}

public static class RepairStarted
{
    public const string ANALYTIC_NAME = "repair_started";

    public static AnalyticsData GetAnalytics(BuildingSaveData building, OnRepairItemAdded added)
    {
        var currency = added.successRate.costSubType;
        var priceOption = currency == CurrencyType.NONE ? "FREE" : $"{currency}";

        // as a decimal, a chance of 0.65 isn't reported as 0.6499999761581421
        var chanceOfSuccess = (decimal)added.successRate.value;
        var remainingTime = added.slotData.endTime - GameTimeController.GetServerCurrentTime();
        return new(ANALYTIC_NAME, building.CreateWorkshopParameters(added.slotsAvailable)
            .AddEventItem(added.slotData.item!)
            .With("price_option_chosen", priceOption)
            .With("chance_of_sucess", chanceOfSuccess)
            .With("time_to_complete", remainingTime?.TotalSeconds ?? 0));
    }
}

public static class RepairFinished
{
    public const string ANALYTIC_NAME = "repair_finished";

    /// <param name="getMetadata">Returns a note about the repair, such as how the player has shortened it; null if there is none.</param>
    public static AnalyticsData GetAnalytics(BuildingSaveData building, OnRepairItemCollect collected, Func<MetadataInfo, string?> getMetadata)
    {
        // after a failed repair, the player can pay gems to keep the item
        var wasKept = getMetadata(MetadataInfo.RECOVERED_ITEM) ?? bool.FalseString;
        var gemsPaid = getMetadata(MetadataInfo.RECOVERY_PRICE);

        // for example "{HC: 20}"
        var recoveryPrice = gemsPaid is null ? "" : $"{{HC: {gemsPaid}}}";
        return new(ANALYTIC_NAME, building.CreateWorkshopParameters(collected.slotsAvailable)
            .AddEventItem(collected.itemCollected)
            .With("sucessful_repair", collected.status)
            .AddUsedHurryUp(getMetadata(MetadataInfo.HURRY_UP))
            .With("recovered_item", wasKept)
            .With("recovery_price", recoveryPrice));
    }
}

public static class DismantleStarted
{
    public const string ANALYTIC_NAME = "dismantle_started";

    public static AnalyticsData GetAnalytics(BuildingSaveData building, OnDismantleItemAdded added)
    {
        var parameters = building.CreateWorkshopParameters(added.slotsAvailable)
            .With("item_dismantled", added.item.itemConfigId)
            .With("time_to_complete", added.secondsToDismantleItem);

        foreach (var reward in added.rewards)
            if (reward.materialType is CurrencyType.TOOL or CurrencyType.BRICK)
                parameters.With($"reward_{reward.materialType}".ToLowerInvariant(), reward.amount);
        return new(ANALYTIC_NAME, parameters);
    }
}

public static class MountingStarted
{
    public const string ANALYTIC_NAME = "mounting_started";

    public static AnalyticsData GetAnalytics(BuildingSaveData building, OnAssemblyFrameAdded added)
    {
        var parameters = building.CreateWorkshopParameters(added.slotsAvailable)
            .AddEventItem(added.frame)
            .With("time_to_complete", added.secondsToAssemble);

        var partNumber = 0;
        foreach (var part in added.parts)
        {
            partNumber++;
            parameters.With($"item_used_id_{partNumber}", part.itemConfigId);
            parameters.With($"item_amount_id_{partNumber}", part.total - part.missing);
        }

        return new(ANALYTIC_NAME, parameters);
    }
}

public static class MountingFinished
{
    public const string ANALYTIC_NAME = "mounting_finished";

    /// <param name="sellPrice">The price for which the player sold the unfinished vehicle; null if the vehicle was finished.</param>
    public static AnalyticsData GetAnalytics(BuildingSaveData building, int slotsAvailable, RuntimeItemData frame, string? usedHurryUp, int? sellPrice) =>
        new(ANALYTIC_NAME, building.CreateWorkshopParameters(slotsAvailable)
            .AddEventItem(frame)
            .AddUsedHurryUp(usedHurryUp)
            .With("item_sold", sellPrice is not null)
            .With("vl_item_sold", sellPrice ?? 0));
}

static class WorkshopAnalyticsExtensions
{
    public static AnalyticsParameters CreateWorkshopParameters(this BuildingSaveData building, int freeSlotCount) => new AnalyticsParameters()
        .AddEventTime()
        .With("building_level", building.level)
        .With("slots_available", freeSlotCount);
}
