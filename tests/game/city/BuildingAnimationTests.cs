namespace Tests.Game.City;

public sealed class BuildingAnimationTests : Engine.WorldTest
{
    [Fact]
    public void A_tapped_building_bounces_once_and_stands_as_before()
    {
        new CityTestScenesFeature().AddTo(World);
        World.Scenes.Load(CityModelBuilder.SceneName);
        StepWorld(5);
        var tower = World.Scenes.FindObject("clock_tower")!;
        var initialScale = tower.LocalScale;

        // just after the tap, the tower must have another size
        var towerCentre = tower.Get<BoxCollider>()!.WorldBounds.Centre;
        World.Tap(World.Cameras.WorldToScreen(towerCentre));
        StepWorld(6);
        Assert.NotEqual(initialScale, tower.LocalScale);

        // a second later, it must have its normal size again
        StepWorld(60);
        Assert.Equal(initialScale, tower.LocalScale);
    }

    [Fact]
    public void Ferris_wheel_turns_with_upright_cabins_and_stops_during_maintenance()
    {
        var wheel = new SceneObject("wheel").Add<ModelView>(static view => view.ModelName = "028_ferris_wheel");
        MovingPartAnimator.AddToModel(wheel);
        StepWorld(120);
        var cabin = wheel.FindPart("cabin")!;
        var positionBefore = cabin.Position;

        // five seconds later, the cabin must have moved by more than a metre, but still stand upright
        StepWorld(5 * GameTime.StepsPerSecond);
        Assert.True(Vector3.Distance(positionBefore, cabin.Position) > 1);
        var upDirectionOfCabin = Vector3.Transform(Vector3.UnitY, cabin.Rotation);
        Assert.True(upDirectionOfCabin.Y > 0.99f);

        // during maintenance, the cabin must stand still
        wheel.Look = ModelLook.Maintenance;
        var positionDuringMaintenance = cabin.Position;
        StepWorld(GameTime.StepsPerSecond);
        Assert.Equal(positionDuringMaintenance, cabin.Position);
    }

    /// <param name="seconds">How long the game has been running. After 628.3 seconds, the clock for repeating movements starts again at 0.</param>
    [Theory]
    [InlineData(628)]
    [InlineData(20 * 24 * 3600)]
    public void A_boat_rocks_smoothly_however_long_the_game_has_been_running(float seconds)
    {
        var boat = new SceneObject("boat");
        boat.Add<FloatingObjectAnimation>();

        // lets all these seconds pass in a single step, and returns to the normal speed
        World.Time.TimeScale = seconds * GameTime.StepsPerSecond;
        StepWorld();
        World.Time.TimeScale = 1;
        StepWorld();

        // in each step of the next second, the boat must move, but only by two centimetres at most
        for (var step = 0; step < GameTime.StepsPerSecond; step++)
        {
            var position = boat.LocalPosition;
            StepWorld();
            Assert.InRange(Vector3.Distance(position, boat.LocalPosition), 0.0001f, 0.02f);
        }
    }
}
