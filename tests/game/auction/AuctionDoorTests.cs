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
        LoneAuction.Hold(World, AuctionPlaces.Garage.Id);
        AuctionCameraAnimation? opening = null;
        RunUntil(() => (opening = World.Scenes.Find<AuctionCameraAnimation>()) is { Object.ActiveInHierarchy: true });
        Step(steps);
        opening!.Skip();
        Step(150);
        var unit = Containers.Get<RuntimeGameplayScriptable>().Data.GetCurrentUnit();
        Assert.True(unit.unitView!.Object.GetInBranch<AuctionDoor>(withInactive: true)!.doorTransition.hasEntered);
    }
}
