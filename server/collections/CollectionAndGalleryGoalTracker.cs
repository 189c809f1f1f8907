namespace Vantor.Server;

/// <summary>Updates goals about collections, the gallery, and visits to other galleries.</summary>
public sealed class CollectionAndGalleryGoalTracker : GoalTracker
{
    public CollectionAndGalleryGoalTracker()
    {
        MeasureValue(MissionType.HAVE_X_ITEMS_COLLECTION_Y, CountFilledSlots);
        MeasureValue(MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES, static goal => GetCollections(goal).GetTimesCompleted(goal.TargetName));
        MeasureValue(BigTaskType.OWN_N_COMPLETE_COLLECTIONS_LEVEL_X, CountCompletedCollections);

        MeasureValue(MissionType.GALLERY_WITH_X_ITEMS, static goal => GetGalleryRooms(goal).Sum(static room => room.itemsData.Count));
        MeasureValue(MissionType.OWN_X_ROOMS_GALLERY, static goal => GetGalleryRooms(goal).Count(static room => room.bought));
        MeasureValue(MissionType.REACH_X_NW_GALLERY, static goal => goal.Player.GetReadOnly<PlayerStatusData>().galleryNetWorth);
        CountEvents<GalleryVisitedEvent>([TaskType.VISIT_X_GALLERIES], static (_, _) => 1, canProgress: HasBuilding(BuildingType.GALLERY));
    }

    static CollectionsRecord GetCollections(Goal goal) => goal.Player.GetReadOnly<CollectionsRecord>();

    static List<GalleryRoomData> GetGalleryRooms(Goal goal) => goal.Player.GetReadOnly<GalleryRecord>().rooms;

    /// <summary>Returns how many slots of the goal's collection are filled.</summary>
    static long CountFilledSlots(Goal goal)
    {
        var collection = GetCollections(goal).FindCollection(goal.TargetName);
        if (collection is null)
            return 0;

        // a collection that was completed once counts as full, although its slots are empty again
        if (collection.timesCompleted > 0)
            return goal.Settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(goal.TargetName)?.slotsData.Length ?? 0;

        return collection.placedItemsSlot.Length;
    }

    /// <summary>Returns how many collections the player has completed at least as often as the goal requires.</summary>
    static long CountCompletedCollections(Goal goal)
    {
        if (!int.TryParse(goal.TargetName, CultureInfo.InvariantCulture, out var requiredCompletions))
            return 0;

        return GetCollections(goal).collections.Count(collection => collection.timesCompleted >= Math.Max(1, requiredCompletions));
    }
}
