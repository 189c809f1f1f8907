using static Vantor.EndpointType;

namespace Tests.Server.Decoration;

public sealed class StatueOperationsTests : OperationsTest
{
    readonly string squareId;

    public StatueOperationsTests() => squareId = OpenBuilding("statue_square_path");

    /// <summary>Sets how often the player has completed a collection. This is the highest level that its statue can have: bronze, silver or gold.</summary>
    void SetTimesCompleted(string collectionId, int timesCompleted)
    {
        var collections = Player.Get<CollectionsRecord>().collections;
        collections.RemoveAll(collection => collection.collectionId == collectionId);
        collections.Add(new() { collectionId = collectionId, timesCompleted = timesCompleted });
    }

    /// <summary>Places the statue of a collection on the square. Returns the time at which its income can be collected.</summary>
    DateTime PlaceStatue(string collectionId) => SendRequest<ResponsePostAddSquareStatueBuilding>(PostAddSquareStatueBuilding,
        new { placementBuildingId = squareId, statueConfigId = collectionId }).statueSquareBuilding!.endDateTime!.Value;

    /// <summary>Upgrades the statue on the square, and returns its new level.</summary>
    int UpgradeStatue() =>
        SendRequest<ResponsePostUpgradeStatue>(PostUpgradeSquareStatueBuilding, new { placementBuildingId = squareId }).statueSquareData[0].level;

    [Fact]
    public void A_statue_turns_silver_before_it_turns_golden()
    {
        const int silverLevel = 2, goldenLevel = 3;

        // the player has completed the collection once, so its statue is of bronze
        SetTimesCompleted("garage_band", 1);
        PlaceStatue("garage_band");

        // with two further completions, the player can upgrade the statue twice
        SetTimesCompleted("garage_band", 3);
        Assert.Equal(silverLevel, UpgradeStatue());
        Assert.Equal(goldenLevel, UpgradeStatue());
        Assert.Equal(goldenLevel, UpgradeStatue()); // there is no higher level
    }

    [Theory]
    [InlineData("garage_band", 3, true)] // golden after three completions
    [InlineData("lost_luggage", 1, true)] // golden from the start
    [InlineData("garage_band", 2, false)] // silver
    public void Replacing_a_statue_keeps_the_income_timer_only_for_the_same_metal(string nextCollectionId, int timesCompleted, bool keepsTimer)
    {
        // the first statue is golden, too
        SetTimesCompleted("opera_night", 3);
        var firstIncomeTime = PlaceStatue("opera_night");

        // the next statue replaces it an hour later, so a new timer would end an hour later
        Now = Now.AddHours(1);
        SetTimesCompleted(nextCollectionId, timesCompleted);
        var nextIncomeTime = PlaceStatue(nextCollectionId);
        Assert.Equal(keepsTimer ? firstIncomeTime : firstIncomeTime.AddHours(1), nextIncomeTime);
    }
}
