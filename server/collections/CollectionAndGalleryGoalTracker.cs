namespace Vantor.Server;

/// <summary>Updates goals about collections, the gallery, and visits to other galleries.</summary>
public sealed class CollectionAndGalleryGoalTracker : GoalTracker
{
    public CollectionAndGalleryGoalTracker()
    {
        // a collection that was completed once counts as full, although its slots are empty again
        MeasureValue(MissionType.HAVE_X_ITEMS_COLLECTION_Y,
            static goal => goal.Player.GetReadOnly<CollectionsRecord>().FindCollection(goal.TargetName) is { } one
                ? one.timesCompleted > 0
                    ? goal.Settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(goal.TargetName)?.slotsData.Length ?? 0
                    : one.placedItemsSlot.Length
                : 0);
        MeasureValue(MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES,
            static goal => goal.Player.GetReadOnly<CollectionsRecord>().GetTimesCompleted(goal.TargetName));
        MeasureValue(BigTaskType.OWN_N_COMPLETE_COLLECTIONS_LEVEL_X, static goal => goal.Player.GetReadOnly<CollectionsRecord>().collections
            .Count(one => int.TryParse(goal.TargetName, CultureInfo.InvariantCulture, out var level) && one.timesCompleted >= Math.Max(1, level)));
        MeasureValue(MissionType.GALLERY_WITH_X_ITEMS, static goal => goal.Player.GetReadOnly<GalleryRecord>().rooms.Sum(static room => room.itemsData.Count));
        MeasureValue(MissionType.OWN_X_ROOMS_GALLERY, static goal => goal.Player.GetReadOnly<GalleryRecord>().rooms.Count(static room => room.bought));
        MeasureValue(MissionType.REACH_X_NW_GALLERY, static goal => goal.Player.GetReadOnly<PlayerStatusData>().galleryNetWorth);
        CountEvents<GalleryVisitedEvent>([TaskType.VISIT_X_GALLERIES], static (_, _) => 1, HasBuilding(BuildingType.GALLERY));
    }
}
