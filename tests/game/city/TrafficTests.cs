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
        Assert.True(TrafficController.DecideWhetherToStop(firstCar));
        Assert.True(TrafficController.DecideWhetherToStop(secondCar));

        TrafficController.ReleaseReservedLane(World);
        Assert.False(TrafficController.DecideWhetherToStop(firstCar));
        Assert.False(TrafficController.DecideWhetherToStop(secondCar));
    }

    [Fact]
    public void People_on_the_pavements_never_walk_through_each_other()
    {
        new CityTestScenesFeature().AddTo(World);
        World.Scenes.Load(CityModelBuilder.SceneName);
        StepWorld(2);
        ModelView[] walkers = [.. World.Scenes.FindAll<ModelView>().Where(static view => IsWalker(view.ModelName))];
        Assert.NotEmpty(walkers);

        // within two minutes, a fast person would overtake a slow one
        const int seconds = 120, checksPerSecond = 2;
        for (var check = 0; check < seconds * checksPerSecond; check++)
        {
            World.Time.TimeScale = GameTime.StepsPerSecond / checksPerSecond;
            StepWorld();
            for (var index = 0; index < walkers.Length; index++)
                for (var other = 0; other < index; other++)
                {
                    var distance = Vector3.Distance(walkers[index].Object.Position, walkers[other].Object.Position);
                    Assert.True(distance > 0.7f, $"{walkers[index].ModelName} touches {walkers[other].ModelName}");
                }
        }
    }

    /// <summary>Returns whether a model is a person who walks. All others in the city sit or stand.</summary>
    static bool IsWalker(string model) => model.StartsWith("person") && model is not ("person_sitting" or "person_standing" or "person_skater");
}
