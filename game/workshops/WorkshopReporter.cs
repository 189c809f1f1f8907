using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Sends analytics events when work in a workshop starts or ends.</summary>
public sealed class WorkshopReporter : AnalyticsReporter
{
    static SlotsMetadata Notes => DataContainers.Get<RuntimeSlotsMetadata>().Data;

    /// <summary>The workshop that the player has entered.</summary>
    static BuildingSaveData Building => DataContainers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.buildingSaveData!;

    static string? FindHurryUp(GameFeature feature, RuntimeItemData item) => Notes.GetMetadata(feature, item.playerItemId, MetadataInfo.HURRY_UP);

    protected override void Subscribe()
    {
        On<OnCleaningItemAdded>(OnCleaningItemAdded);
        On<OnCleaningItemCollect>(OnCleaningItemCollect);
        On<OnCollegeItemAdded>(OnCollegeItemAdded);
        On<OnCollegeItemCollect>(OnCollegeItemCollect);
        On<OnRepairItemAdded>(OnRepairItemAdded);
        On<OnRepairItemCollect>(OnRepairItemCollect);
        On<OnDismantleItemAdded>(OnDismantleItemAdded);
        On<OnAssemblyFrameAdded>(OnAssemblyFrameAdded);
        On<OnAssembleFrameSold>(OnAssembleFrameSold);
        On<OnAssembleCompletedItemCollect>(OnAssembleCompletedItemCollect);
    }

    static void OnCleaningItemAdded(OnCleaningItemAdded added) => Report(CleaningStarted.GetAnalytics(Building, added));

    static void OnCleaningItemCollect(OnCleaningItemCollect collected) =>
        Report(CleaningFinished.GetAnalytics(Building, collected.item, collected.slotsAvailable, FindHurryUp(GameFeature.CLEANING, collected.item)));

    static void OnCollegeItemAdded(OnCollegeItemAdded added) => Report(ResearchStarted.GetAnalytics(Building, added));

    static void OnCollegeItemCollect(OnCollegeItemCollect collected)
    {
        var item = collected.itemCollegeData.item!;
        _ = int.TryParse(Notes.GetMetadata(GameFeature.COLLEGE, item.playerItemId, MetadataInfo.REROLLS), CultureInfo.InvariantCulture, out var rerolls);
        Report(ResearchFinished.GetAnalytics(Building, collected.collectedItem, collected.slotsAvailable, FindHurryUp(GameFeature.COLLEGE, item), rerolls,
            DataContainers.Get<SettingsEconomyConfigScriptable>().Data));
        Notes.ResetMetadata(GameFeature.COLLEGE, item.playerItemId);
    }

    static void OnRepairItemAdded(OnRepairItemAdded added) => Report(RepairStarted.GetAnalytics(Building, added));

    static void OnRepairItemCollect(OnRepairItemCollect collected) =>
        Report(RepairFinished.GetAnalytics(Building, collected,
            info => Notes.GetMetadata(GameFeature.REPAIR_SHOP, collected.itemCollected.playerItemId, info)));

    static void OnDismantleItemAdded(OnDismantleItemAdded added) => Report(DismantleStarted.GetAnalytics(Building, added));

    static void OnAssemblyFrameAdded(OnAssemblyFrameAdded added) => Report(MountingStarted.GetAnalytics(Building, added));

    static void OnAssembleFrameSold(OnAssembleFrameSold sold) =>
        Report(MountingFinished.GetAnalytics(Building, sold.slotsAvailable, sold.frame, FindHurryUp(GameFeature.ASSEMBLY, sold.frame), sold.sellPrice));

    static void OnAssembleCompletedItemCollect(OnAssembleCompletedItemCollect collected) =>
        Report(MountingFinished.GetAnalytics(Building, collected.slotsAvailable, collected.frame,
            FindHurryUp(GameFeature.ASSEMBLY, collected.frame), sellPrice: null));
}
