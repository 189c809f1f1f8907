namespace Tests.Engine.Tweens;

public sealed class SequenceTests : WorldTest
{
    readonly SceneObject thing;
    readonly List<string> calls = [];

    public SequenceTests() => thing = new("thing");

    [Fact]
    public void Parts_follow_each_other_or_run_together_round_and_round()
    {
        var sequence = new Sequence(thing) { Loops = 2, OnEnd = () => calls.Add("end") }
            .ThenCall(() => calls.Add("go"))
            .Then(thing.TweenPosition(new(10, 0, 0), 1, Ease.Linear))
            .With(thing.TweenScale(new(2), 0.5f, Ease.Linear))
            .ThenWait(0.5f)
            .ThenCall(() => calls.Add("back"))
            .Then(thing.TweenPosition(Vector3.Zero, 1, Ease.Linear));
        Step(30);
        Assert.Equal((5f, 2f), (MathF.Round(thing.Position.X, 3), thing.LocalScale.X));
        Assert.Equal(1, World.Tweens.Count);
        Step(45);
        Assert.Equal(10, thing.Position.X);
        sequence.IsPaused = true;
        Step(60);
        Assert.Equal(["go"], calls);
        sequence.IsPaused = false;
        Step(75 + 30);
        Assert.Equal(5, thing.Position.X, 0.01f);
        Step(150);
        Assert.Equal(["go", "back", "go", "back", "end"], calls);
        sequence.Restart();
        Step(30);
        Assert.Equal(5, thing.Position.X, 0.01f);
        thing.Destroy();
        Step();
        Assert.Equal(0, World.Tweens.Count);
    }

    [Theory]
    [InlineData(PathType.Linear, 0.25f, 5, 0)]
    [InlineData(PathType.Linear, 0.75f, 10, 5)]
    [InlineData(PathType.CatmullRom, 0.5f, 10, 0)]
    public void A_path_is_run_at_one_speed_and_looked_along(PathType type, float progress, float expectedX, float expectedZ)
    {
        var path = new Path3([Vector3.Zero, new(10, 0, 0), new(10, 0, 10)], type);
        Assert.Equal(20, path.Length, type == PathType.CatmullRom ? 2.5f : 0.001f);
        _ = new PathTween(thing, path) { Seconds = 2, Ease = Ease.Linear, LookAhead = 0.01f };
        Step((int)(120 * progress));
        Assert.True(Vector3.Distance(new(expectedX, 0, expectedZ), thing.Position) < 0.2f, $"{thing.Position}");
        Assert.True(thing.Forward.Z >= -0.01f && thing.Forward.X >= -0.01f, $"{thing.Forward}");
        Step(120);
        Assert.Equal(new Vector3(10, 0, 10), thing.Position);
        Assert.True(thing.Forward.Z > 0.9f, $"{thing.Forward}");
    }

    [Fact]
    public void What_shakes_comes_back_to_where_it_stood_however_often_it_is_shaken()
    {
        thing.Position = new(1, 2, 3);
        var farthest = 0f;
        for (var time = 0; time < 3; time++)
        {
            thing.TweenShake(0.5f, new(20, 20, 0));
            thing.TweenPunch(new(0, 0, 30), 0.5f);
            for (var step = 0; step < 20; step++)
            {
                Step();
                farthest = MathF.Max(farthest, Vector3.Distance(thing.Position, new(1, 2, 3)));
            }
        }
        Assert.InRange(farthest, 5, 29);
        Step(30);
        Assert.Equal((new Vector3(1, 2, 3), Quaternion.Identity), (thing.Position, thing.LocalRotation));
    }
}
