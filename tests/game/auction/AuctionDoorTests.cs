namespace Tests.Game.Auction;

public sealed class AuctionDoorTests : WorldTest
{
    [Theory]
    [InlineData(1)]
    [InlineData(30)]
    [InlineData(100)]
    public void Whenever_the_opening_is_skipped_the_door_stands_open(int steps)
    {
        Features.AddAllTo(World);
        World.Scenes.Load("auction_garage");
        AuctionCameraAnimation? opening = null;
        for (var waited = 0; opening is not { Object.ActiveInHierarchy: true }; waited++)
        {
            Assert.True(waited < 3000, "it never begins");
            // shapes are worked out on other threads meanwhile
            Thread.Sleep(1);
            Step();
            // models are put together beside the game
            Thread.Sleep(1);
            opening = World.Scenes.Find<AuctionCameraAnimation>();
        }
        Step(steps);
        opening.Skip();
        Step(150);
        var unit = Containers.Get<RuntimeGameplayScriptable>().Data.GetCurrentUnit();
        Assert.True(unit.unitView!.Object.GetInBranch<AuctionDoor>(withInactive: true)!.doorTransition.hasEntered);
    }
}
