namespace Tests.Game.City;

public sealed class TrafficTests : WorldTest
{
    [Fact]
    public void Cars_wait_one_behind_the_other_before_a_reserved_lane()
    {
        // the lane crosses the road 8 metres ahead of the first car
        var firstCar = new SceneObject("first car") { LocalPosition = new(0, 0, -8) };
        var secondCar = new SceneObject("second car") { LocalPosition = new(0, 0, -14) };
        TrafficController.ReserveLane(World, new Path3D([new(-10, 0, 0), new(10, 0, 0)]));
        Assert.True(TrafficController.MustCarStop(firstCar));
        Assert.True(TrafficController.MustCarStop(secondCar));

        TrafficController.ReleaseReservedLane(World);
        Assert.False(TrafficController.MustCarStop(firstCar));
        Assert.False(TrafficController.MustCarStop(secondCar));
    }
}
