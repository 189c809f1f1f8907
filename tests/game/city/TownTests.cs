namespace Tests.Game.City;

public sealed class TownTests : Engine.WorldTest
{
    [Fact]
    public void A_tapped_building_bounces_once_and_stands_as_before()
    {
        new TownFeature().AddTo(World);
        World.Scenes.Load(Town.SceneName);
        Step(5);
        var house = World.Scenes.FindObject("clock_tower")!;
        var size = house.LocalScale;
        World.Tap(World.Cameras.ToScreen(house.Get<BoxCollider>()!.Bounds.Centre));
        Step(6);
        Assert.NotEqual(size, house.LocalScale);
        Step(60);
        Assert.Equal(size, house.LocalScale);
    }
}
