using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CollectionGoalTests : GoalCountingTest
{
    public static TheoryData<Enum, string, string, Action<CollectionGoalTests>> CountedActions => new()
    {
        { MissionType.HAVE_X_ITEMS_COLLECTION_Y, "garage_band", "mission", static test => test.FillCollection("garage_band", placedItems: 1) },
        { MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES, "garage_band", "mission", static test => test.FillCollection("garage_band") },
        { MissionType.GALLERY_WITH_X_ITEMS, "", "mission 2", static test => test.ExhibitItems() },
        { MissionType.REACH_X_NW_GALLERY, "", "mission much", static test => test.ExhibitItems() },
        { MissionType.OWN_X_ROOMS_GALLERY, "", "mission 2", static test =>
        {
            var playerBuildingId = test.OpenBuilding("gallery_path", level: 2);
            test.SendRequest<GalleryResponse>(PostGalleryBuyRoom, new { playerBuildingId, roomNumber = 2 });
        } },
        { MissionType.NONE, "", "season VISIT_X_GALLERIES", static test =>
        {
            test.OpenBuilding("gallery_path");
            // arrives in the other player's city, which must not count, and then visits the gallery
            test.SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId = "neighbour_velvet", isUncounted = true });
            test.SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId = "neighbour_velvet" });
        } },
        { BigTaskType.OWN_N_COMPLETE_COLLECTIONS_LEVEL_X, "1", "great find", static test => test.FillCollection("garage_band") },
        { BigTaskType.REACH_N_NW_MILESTONE_LEVEL, "", "great find 18", static test => test.ExhibitItems() },
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void Collection_and_gallery_actions_count_for_the_expected_goals(Enum goal, string goalParameters, string expectedGoals, Action<CollectionGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));

    void FillCollection(string collectionId, int? placedItems = null)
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

    void ExhibitItems() => SendRequest<GalleryResponse>(PutGallery, new UpdateGalleryRoomRequest
    {
        playerBuildingId = OpenBuilding("gallery_path"),
        roomNumber = 1,
        itemsData = [.. new[] { "sun_mask", "gold_bar" }
            .Select((kind, index) => new GalleryItemRequest { itemId = GiveItem(kind).playerItemId, itemPosition = new(index, 0.5f, 0) })],
    });
}
