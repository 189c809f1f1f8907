using Vantor.Events.Gameplay;

namespace Tests.Game.Auction;

public sealed class AuctionDoorTests : WorldTest
{
    static GameplayUnitModel Unit => Containers.Get<RuntimeGameplayScriptable>().Data.GetCurrentUnit();

    public AuctionDoorTests() => Features.AddAllTo(World);

    [Theory]
    [InlineData(1)]
    [InlineData(30)]
    [InlineData(100)]
    public void Whenever_the_opening_is_skipped_the_door_stands_open(int steps)
    {
        LoneAuction.Hold(World, AuctionPlaces.Garage.Id);
        AuctionCameraAnimation? opening = null;
        RunUntil(() => (opening = World.Scenes.Find<AuctionCameraAnimation>()) is { Object.ActiveInHierarchy: true });
        Step(steps);
        opening!.Skip();
        Step(150);
        Assert.True(Unit.unitView!.Object.GetInBranch<AuctionDoor>(withInactive: true)!.doorTransition.hasEntered);
    }

    [Fact]
    public void Each_door_of_the_quiz_is_reached_from_outside_also_the_second_time()
    {
        var (reached, begun) = (0, 0);
        EventManager.Instance.AddListener<OnAuctionCameraMovedToUnit>(_ => reached++);
        EventManager.Instance.AddListener<OnGuessThePriceRoundStarted>(_ => begun++);
        LoneAuction.Hold(World, AuctionPlaces.Stage.Id);
        var (gameplay, quiz) = (Containers.Get<RuntimeGameplayScriptable>().Data, Containers.Get<RuntimeGuessThePriceScriptable>().Data);
        RunUntil(() => gameplay.finishedPositioningItems);
        var doors = World.Scenes.Find<AuctionGenerator>()!.auctionSpaces;
        // he comes back to the first one
        gameplay.auctionUnitModels[1].SetAuctionSpace(4, doors[4]);
        for (var round = 1; round <= 3; round++)
        {
            RunUntil(() => reached == round);
            Assert.Same(Unit.unitView!.doorCamera, World.Cameras.Active!.Object);
            RunUntil(() => begun == round);
            quiz.gameplayView!.ChoosePrice(quiz.GetCorrectAlternativeIndex());
        }
    }
}
