using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CollectionDeedTests : GoalCountingTest
{
    public static TheoryData<Enum, string, string, Action<CollectionDeedTests>> Deeds => new()
    {
        { MissionType.HAVE_X_ITEMS_COLLECTION_Y, "garage_band", "mission", static test => test.Complete("garage_band", placedItems: 1) },
        { MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES, "garage_band", "mission", static test => test.Complete("garage_band") },
        { MissionType.GALLERY_WITH_X_ITEMS, "", "mission 2", static test => test.Exhibit() },
        { MissionType.REACH_X_NW_GALLERY, "", "mission much", static test => test.Exhibit() },
        { MissionType.OWN_X_ROOMS_GALLERY, "", "mission 2", static test =>
        {
            var playerBuildingId = test.OpenBuilding("gallery_path", level: 2);
            test.SendRequest<GalleryResponse>(PostGalleryBuyRoom, new { playerBuildingId, roomNumber = 2 });
        } },
        { MissionType.NONE, "", "season VISIT_X_GALLERIES", static test =>
        {
            test.OpenBuilding("gallery_path");
            // arrives in the other player's city, which must not count, and then visits the gallery
            test.SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId = "neighbour_velvet", isArrival = true });
            test.SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId = "neighbour_velvet" });
        } },
        { BigTaskType.OWN_N_COMPLETE_COLLECTIONS_LEVEL_X, "1", "great find", static test => test.Complete("garage_band") },
        { BigTaskType.REACH_N_NW_MILESTONE_LEVEL, "", "great find 18", static test => test.Exhibit() },
    };

    [Theory]
    [MemberData(nameof(Deeds))]
    public void A_deed_counts_for_every_goal_that_means_it(Enum goal, string goalParameters, string expectedGoals, Action<CollectionDeedTests> performAction) =>
        AssertCounts(goal, goalParameters, expectedGoals, () => performAction(this));

    void Complete(string collectionId, int? placedItems = null)
    {
        var playerBuildingId = OpenBuilding("collection_path");
        foreach (var slot in settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(collectionId)!.slotsData
            .Take(placedItems ?? int.MaxValue))
        {
            GiveItem(slot.itemConfigId);
            SendRequest<object>(PostCollectionAddItem, new { playerBuildingId, collectionId, slot.slotNumber });
        }
        if (placedItems is null)
            SendRequest<object>(PostCollectionCollectReward, new { playerBuildingId, collectionId });
    }

    void Exhibit() => SendRequest<GalleryResponse>(PutGallery, new UpdateGalleryRequest
    {
        playerBuildingId = OpenBuilding("gallery_path"),
        roomNumber = 1,
        itemsData = [.. new[] { "sun_mask", "gold_bar" }
            .Select((kind, index) => new GalleryItemRequest { itemId = GiveItem(kind).playerItemId, itemPosition = new(index, 0.5f, 0) })],
    });
}
