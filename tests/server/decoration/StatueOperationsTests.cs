using static Vantor.EndpointType;

namespace Tests.Server.Decoration;

public sealed class StatueOperationsTests : OperationsTest
{
    string SetTimesCompleted(string collectionId, int timesCompleted)
    {
        var ownCollections = Player.Get<CollectionsRecord>();
        ownCollections.collections.RemoveAll(collection => collection.collectionId == collectionId);
        ownCollections.collections.Add(new() { collectionId = collectionId, timesCompleted = timesCompleted });
        return collectionId;
    }

    [Fact]
    public void A_statue_turns_silver_before_it_turns_golden()
    {
        var placementBuildingId = OpenBuilding("statue_square_path");
        SendRequest<ResponsePostAddSquareStatueBuilding>(PostAddSquareStatueBuilding,
            new { placementBuildingId, statueConfigId = SetTimesCompleted("garage_band", 1) });
        SetTimesCompleted("garage_band", 3);
        int[] levels = [.. Enumerable.Range(0, 3)
            .Select(_ => SendRequest<ResponsePostUpgradeStatue>(PostUpgradeSquareStatueBuilding, new { placementBuildingId }).statueSquareData[0].level)];
        Assert.Equal([2, 3, 3], levels);
    }

    [Theory]
    [InlineData("garage_band", 3, true)]
    [InlineData("lost_luggage", 1, true)]
    [InlineData("garage_band", 2, false)]
    public void Replacing_a_statue_keeps_the_income_timer_only_for_the_same_metal(string nextCollectionId, int timesCompleted, bool keepsEndTime)
    {
        var placementBuildingId = OpenBuilding("statue_square_path");
        var end = SendRequest<ResponsePostAddSquareStatueBuilding>(PostAddSquareStatueBuilding,
            new { placementBuildingId, statueConfigId = SetTimesCompleted("opera_night", 3) }).statueSquareBuilding!.endDateTime;
        Now += TimeSpan.FromHours(1);
        var after = SendRequest<ResponsePostAddSquareStatueBuilding>(PostAddSquareStatueBuilding,
            new { placementBuildingId, statueConfigId = SetTimesCompleted(nextCollectionId, timesCompleted) }).statueSquareBuilding!.endDateTime;
        Assert.Equal(keepsEndTime ? end : end + TimeSpan.FromHours(1), after);
    }
}
