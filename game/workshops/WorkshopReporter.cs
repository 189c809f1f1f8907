using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Sends analytics events when work in a workshop starts or ends.</summary>
public sealed class WorkshopReporter : AnalyticsReporter
{
    /// <summary>The workshop that the player has entered.</summary>
    static BuildingSaveData EnteredBuilding => GameData.SelectedBuilding.buildingSaveData!;

    /// <summary>Returns how the player has shortened the work on an item, or null if the player has waited.</summary>
    static string? FindUsedHurryUp(GameFeature feature, RuntimeItemData item) =>
        GameData.SlotMetadata.GetMetadata(feature, item.playerItemId, MetadataInfo.HURRY_UP);

    protected override void SubscribeToEvents()
    {
        AddEventReport<OnCleaningItemAdded>(OnCleaningItemAdded);
        AddEventReport<OnCleaningItemCollect>(OnCleaningItemCollect);
        AddEventReport<OnCollegeItemAdded>(OnCollegeItemAdded);
        AddEventReport<OnCollegeItemCollect>(OnCollegeItemCollect);
        AddEventReport<OnRepairItemAdded>(OnRepairItemAdded);
        AddEventReport<OnRepairItemCollect>(OnRepairItemCollect);
        AddEventReport<OnDismantleItemAdded>(OnDismantleItemAdded);
        AddEventReport<OnAssemblyFrameAdded>(OnAssemblyFrameAdded);
        AddEventReport<OnAssembleFrameSold>(OnAssembleFrameSold);
        AddEventReport<OnAssembleCompletedItemCollect>(OnAssembleCompletedItemCollect);
    }

    static void OnCleaningItemAdded(OnCleaningItemAdded added) => Report(CleaningStarted.GetAnalytics(EnteredBuilding, added));

    static void OnCleaningItemCollect(OnCleaningItemCollect collected)
    {
        var usedHurryUp = FindUsedHurryUp(GameFeature.CLEANING, collected.item);
        Report(CleaningFinished.GetAnalytics(EnteredBuilding, collected.item, collected.slotsAvailable, usedHurryUp));
    }

    static void OnCollegeItemAdded(OnCollegeItemAdded added) => Report(ResearchStarted.GetAnalytics(EnteredBuilding, added));

    /// <summary>Reports that the player has collected an appraised item. The analytics service calls an appraisal "research".</summary>
    static void OnCollegeItemCollect(OnCollegeItemCollect collected)
    {
        // the same item before and after its appraisal
        var itemInSlot = collected.itemCollegeData.item!;
        var appraisedItem = collected.collectedItem;

        var usedHurryUp = FindUsedHurryUp(GameFeature.COLLEGE, itemInSlot);
        var retryCount = CountAppraisalRetries(itemInSlot);
        Report(ResearchFinished.GetAnalytics(EnteredBuilding, appraisedItem, collected.slotsAvailable, usedHurryUp, retryCount, GameData.EconomySettings));
        GameData.SlotMetadata.ResetMetadata(GameFeature.COLLEGE, itemInSlot.playerItemId);
    }

    /// <summary>Returns how often the player has had an item appraised again.</summary>
    static int CountAppraisalRetries(RuntimeItemData item)
    {
        var countText = GameData.SlotMetadata.GetMetadata(GameFeature.COLLEGE, item.playerItemId, MetadataInfo.REROLLS);
        return int.TryParse(countText, CultureInfo.InvariantCulture, out var count) ? count : 0;
    }

    static void OnRepairItemAdded(OnRepairItemAdded added) => Report(RepairStarted.GetAnalytics(EnteredBuilding, added));

    static void OnRepairItemCollect(OnRepairItemCollect collected)
    {
        Report(RepairFinished.GetAnalytics(EnteredBuilding, collected, GetMetadata));

        string? GetMetadata(MetadataInfo info) =>
            GameData.SlotMetadata.GetMetadata(GameFeature.REPAIR_SHOP, collected.itemCollected.playerItemId, info);
    }

    static void OnDismantleItemAdded(OnDismantleItemAdded added) => Report(DismantleStarted.GetAnalytics(EnteredBuilding, added));

    static void OnAssemblyFrameAdded(OnAssemblyFrameAdded added) => Report(MountingStarted.GetAnalytics(EnteredBuilding, added));

    static void OnAssembleFrameSold(OnAssembleFrameSold sold)
    {
        var usedHurryUp = FindUsedHurryUp(GameFeature.ASSEMBLY, sold.frame);
        Report(MountingFinished.GetAnalytics(EnteredBuilding, sold.slotsAvailable, sold.frame, usedHurryUp, sold.sellPrice));
    }

    static void OnAssembleCompletedItemCollect(OnAssembleCompletedItemCollect collected)
    {
        var usedHurryUp = FindUsedHurryUp(GameFeature.ASSEMBLY, collected.frame);
        Report(MountingFinished.GetAnalytics(EnteredBuilding, collected.slotsAvailable, collected.frame, usedHurryUp, sellPrice: null));
    }
}
