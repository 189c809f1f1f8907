namespace Tests.Engine.Tweens;

public sealed class SequenceTests : WorldTest
{
    readonly SceneObject movedObject;
    readonly List<string> recordedCalls = [];

    public SequenceTests() => movedObject = new("thing");

    [Fact]
    public void Tween_sequence_runs_parts_in_order_or_together_and_repeats()
    {
        var sequence = new TweenSequence(movedObject) { LoopCount = 2, OnEnd = () => recordedCalls.Add("end") }
            .ThenCall(() => recordedCalls.Add("go"))
            .Then(movedObject.TweenPosition(new(10, 0, 0), 1, Ease.Linear))
            .With(movedObject.TweenScale(new(2), 0.5f, Ease.Linear))
            .ThenWait(0.5f)
            .ThenCall(() => recordedCalls.Add("back"))
            .Then(movedObject.TweenPosition(Vector3.Zero, 1, Ease.Linear));
        StepWorld(30);
        Assert.Equal(5f, MathF.Round(movedObject.Position.X, 3));
        Assert.Equal(2f, movedObject.LocalScale.X);
        Assert.Equal(1, World.Tweens.RunningCount);
        StepWorld(45);
        Assert.Equal(10, movedObject.Position.X);
        sequence.IsPaused = true;
        StepWorld(60);
        Assert.Equal(["go"], recordedCalls);
        sequence.IsPaused = false;
        StepWorld(75 + 30);
        Assert.Equal(5, movedObject.Position.X, 0.01f);
        StepWorld(150);
        Assert.Equal(["go", "back", "go", "back", "end"], recordedCalls);
        sequence.Restart();
        StepWorld(30);
        Assert.Equal(5, movedObject.Position.X, 0.01f);
        movedObject.Destroy();
        StepWorld();
        Assert.Equal(0, World.Tweens.RunningCount);
    }

    [Theory]
    [InlineData(PathType.Linear, 0.25f, 5, 0)]
    [InlineData(PathType.Linear, 0.75f, 10, 5)]
    [InlineData(PathType.CatmullRom, 0.5f, 10, 0)]
    public void Path_tween_moves_at_constant_speed_and_faces_along_the_path(PathType type, float progress, float expectedX, float expectedZ)
    {
        var path = new Path3D([Vector3.Zero, new(10, 0, 0), new(10, 0, 10)], type);
        Assert.Equal(20, path.Length, type == PathType.CatmullRom ? 2.5f : 0.001f);
        _ = new PathTween(movedObject, path) { Seconds = 2, Ease = Ease.Linear, LookAheadPathFraction = 0.01f };
        StepWorld((int)(120 * progress));
        Assert.True(Vector3.Distance(new(expectedX, 0, expectedZ), movedObject.Position) < 0.2f, $"{movedObject.Position}");
        Assert.True(movedObject.Forward.Z >= -0.01f && movedObject.Forward.X >= -0.01f, $"{movedObject.Forward}");
        StepWorld(120);
        Assert.Equal(new Vector3(10, 0, 10), movedObject.Position);
        Assert.True(movedObject.Forward.Z > 0.9f, $"{movedObject.Forward}");
    }

    [Fact]
    public void Object_returns_to_its_original_position_after_repeated_shakes()
    {
        movedObject.Position = new(1, 2, 3);
        var farthest = 0f;
        for (var time = 0; time < 3; time++)
        {
            movedObject.TweenPositionShake(0.5f, new(20, 20, 0));
            movedObject.TweenRotationSwing(new(0, 0, 30), 0.5f);
            for (var step = 0; step < 20; step++)
            {
                StepWorld();
                farthest = MathF.Max(farthest, Vector3.Distance(movedObject.Position, new(1, 2, 3)));
            }
        }

        Assert.InRange(farthest, 5, 29);
        StepWorld(30);
        Assert.Equal(new Vector3(1, 2, 3), movedObject.Position);
        Assert.Equal(Quaternion.Identity, movedObject.LocalRotation);
    }
}
