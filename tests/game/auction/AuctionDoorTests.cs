namespace Tests.Game.Auction;

public sealed class AuctionDoorTests : WorldTest
{
    [Theory]
    [InlineData(6)]
    [InlineData(80)]
    public void A_door_stands_open_when_the_player_skips_it(int steps)
    {
        var space = AuctionPlaces.Build(AuctionPlaces.Storage)[0];
        space.thisCamera.Object.SetActive(true);
        var isOpen = false;
        space.StartRoutine(Open());
        Step(steps);
        Assert.False(isOpen);
        EventManager.Instance.DispatchEvent(new TriggerSkipAuctionCameraAnimation(true));
        Step(2);
        Assert.True(isOpen);
        Assert.True(space.Object.Find("door")!.LocalPosition.Y > 2.5f);

        System.Collections.IEnumerator Open()
        {
            yield return space.DoDoorAnimation(true);
            isOpen = true;
        }
    }
}
