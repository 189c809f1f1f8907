using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Sends analytics events when work in a workshop starts or ends.</summary>
public sealed class WorkshopReporter : AnalyticsReporter
{
    static SlotsMetadata SlotMetadata => GameData.Get<RuntimeSlotsMetadata>().Data;

    /// <summary>The workshop that the player has entered.</summary>
    static BuildingSaveData EnteredBuilding => GameData.SelectedBuilding.buildingSaveData!;

    static string? FindUsedHurryUp(GameFeature feature, RuntimeItemData item) => SlotMetadata.GetMetadata(feature, item.playerItemId, MetadataInfo.HURRY_UP);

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

    static void OnCleaningItemCollect(OnCleaningItemCollect collected) =>
        Report(CleaningFinished.GetAnalytics(EnteredBuilding, collected.item, collected.slotsAvailable, FindUsedHurryUp(GameFeature.CLEANING, collected.item)));

    static void OnCollegeItemAdded(OnCollegeItemAdded added) => Report(ResearchStarted.GetAnalytics(EnteredBuilding, added));

    static void OnCollegeItemCollect(OnCollegeItemCollect collected)
    {
        var item = collected.itemCollegeData.item!;
        _ = int.TryParse(SlotMetadata.GetMetadata(GameFeature.COLLEGE, item.playerItemId, MetadataInfo.REROLLS), CultureInfo.InvariantCulture, out var rerolls);
        Report(ResearchFinished.GetAnalytics(EnteredBuilding, collected.collectedItem,
            collected.slotsAvailable, FindUsedHurryUp(GameFeature.COLLEGE, item), rerolls,
            GameData.EconomySettings));
        SlotMetadata.ResetMetadata(GameFeature.COLLEGE, item.playerItemId);
    }

    static void OnRepairItemAdded(OnRepairItemAdded added) => Report(RepairStarted.GetAnalytics(EnteredBuilding, added));

    static void OnRepairItemCollect(OnRepairItemCollect collected) =>
        Report(RepairFinished.GetAnalytics(EnteredBuilding, collected,
            info => SlotMetadata.GetMetadata(GameFeature.REPAIR_SHOP, collected.itemCollected.playerItemId, info)));

    static void OnDismantleItemAdded(OnDismantleItemAdded added) => Report(DismantleStarted.GetAnalytics(EnteredBuilding, added));

    static void OnAssemblyFrameAdded(OnAssemblyFrameAdded added) => Report(MountingStarted.GetAnalytics(EnteredBuilding, added));

    static void OnAssembleFrameSold(OnAssembleFrameSold sold) =>
        Report(MountingFinished.GetAnalytics(EnteredBuilding, sold.slotsAvailable, sold.frame,
            FindUsedHurryUp(GameFeature.ASSEMBLY, sold.frame), sold.sellPrice));

    static void OnAssembleCompletedItemCollect(OnAssembleCompletedItemCollect collected) =>
        Report(MountingFinished.GetAnalytics(EnteredBuilding, collected.slotsAvailable, collected.frame,
            FindUsedHurryUp(GameFeature.ASSEMBLY, collected.frame), sellPrice: null));
}
