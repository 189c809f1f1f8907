using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class CollectionGoalTests : GoalCountingTest
{
    /// <summary>The goal that is set, its parameters, the goals that must count the action, and the action. A number after a goal says how often it counts the
    /// action. "much" stands for more than 60 times.</summary>
    public static TheoryData<Enum, string, string, Action<CollectionGoalTests>> CountedActions => new()
    {
        { MissionType.HAVE_X_ITEMS_COLLECTION_Y, "garage_band", "mission", static test => test.PlaceItems("garage_band", count: 1) },
        { MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES, "garage_band", "mission", static test => test.CompleteCollection("garage_band") },
        { MissionType.GALLERY_WITH_X_ITEMS, "", "mission 2", static test => test.ExhibitTwoItems() },
        { MissionType.REACH_X_NW_GALLERY, "", "mission much", static test => test.ExhibitTwoItems() },
        { MissionType.OWN_X_ROOMS_GALLERY, "", "mission 2", static test => test.BuySecondGalleryRoom() },
        { MissionType.NONE, "", "season VISIT_X_GALLERIES", static test => test.VisitGallery() },
        { BigTaskType.OWN_N_COMPLETE_COLLECTIONS_LEVEL_X, "1", "great find", static test => test.CompleteCollection("garage_band") },
        { BigTaskType.REACH_N_NW_MILESTONE_LEVEL, "", "great find 18", static test => test.ExhibitTwoItems() }, // raises the net worth by 18 levels
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void Collection_and_gallery_actions_count_for_the_expected_goals(
        Enum goal, string goalParameters, string expectedGoals, Action<CollectionGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));

    /// <summary>Puts the first items of a collection into their slots. Returns the id of the building with the collections.</summary>
    string PlaceItems(string collectionId, int count)
    {
        var playerBuildingId = OpenBuilding("collection_path");
        var collection = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(collectionId)!;
        foreach (var slot in collection.slotsData.Take(count))
        {
            GiveItem(slot.itemConfigId);
            SendRequest<object>(PostCollectionAddItem, new { playerBuildingId, collectionId, slot.slotNumber });
        }

        return playerBuildingId;
    }

    void CompleteCollection(string collectionId)
    {
        var playerBuildingId = PlaceItems(collectionId, count: 5);
        SendRequest<object>(PostCollectionCollectReward, new { playerBuildingId, collectionId });
    }

    void ExhibitTwoItems() => SendRequest<GalleryResponse>(PutGallery, new UpdateGalleryRoomRequest
    {
        playerBuildingId = OpenBuilding("gallery_path"),
        roomNumber = 1,
        itemsData =
        [
            new() { itemId = GiveItem("sun_mask").playerItemId, itemPosition = new(0, 0.5f, 0) },
            new() { itemId = GiveItem("gold_bar").playerItemId, itemPosition = new(1, 0.5f, 0) },
        ],
    });

    void BuySecondGalleryRoom() =>
        SendRequest<GalleryResponse>(PostGalleryBuyRoom, new { playerBuildingId = OpenBuilding("gallery_path", level: 2), roomNumber = 2 });

    /// <summary>Arrives in another player's city, which must not count, and then visits the gallery there.</summary>
    void VisitGallery()
    {
        OpenBuilding("gallery_path");
        SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId = "neighbour_velvet", isUncounted = true });
        SendRequest<OthersGalleryInfoResponse>(GetOthersGallery, headers: new { playerId = "neighbour_velvet" });
    }
}
