namespace Vantor.Server;

/// <summary>Measures the player's collections and gallery, and counts visited galleries, for goals.</summary>
public sealed class CollectionGoals : GoalCounts
{
    public CollectionGoals()
    {
        // a collection that was completed once counts as full, although its slots are empty again
        State(MissionType.HAVE_X_ITEMS_COLLECTION_Y, static goal => goal.Player.Look<PlayerCollections>().Find(goal.About) is { } one
            ? one.timesCompleted > 0 ? goal.Settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(goal.About)?.slotsData.Length ?? 0 : one.placedItemsSlot.Length
            : 0);
        State(MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES, static goal => goal.Player.Look<PlayerCollections>().GetTimesCompleted(goal.About));
        State(BigTaskType.OWN_N_COMPLETE_COLLECTIONS_LEVEL_X, static goal => goal.Player.Look<PlayerCollections>().collections
            .Count(one => int.TryParse(goal.About, CultureInfo.InvariantCulture, out var level) && one.timesCompleted >= Math.Max(1, level)));
        State(MissionType.GALLERY_WITH_X_ITEMS, static goal => goal.Player.Look<PlayerGallery>().rooms.Sum(static room => room.itemsData.Count));
        State(MissionType.OWN_X_ROOMS_GALLERY, static goal => goal.Player.Look<PlayerGallery>().rooms.Count(static room => room.bought));
        State(MissionType.REACH_X_NW_GALLERY, static goal => goal.Player.Look<PlayerStatusData>().galleryNetWorth);
        Deed<GalleryVisited>([TaskType.VISIT_X_GALLERIES], static (_, _) => 1, In(BuildingType.GALLERY));
    }
}
