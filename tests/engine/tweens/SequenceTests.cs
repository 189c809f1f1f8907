namespace Tests.Engine.Tweens;

public sealed class SequenceTests : WorldTest
{
    /// <summary>How far and how long the object moves away in <see cref="StartSequence"/>, and how long it waits there. The way back takes as long.</summary>
    const float Distance = 10, MoveSeconds = 1, WaitSeconds = 0.5f;

    const float LoopSeconds = MoveSeconds + WaitSeconds + MoveSeconds;

    readonly SceneObject movedObject;
    readonly List<string> recordedCalls = [];

    public SequenceTests() => movedObject = new("thing");

    void RunSeconds(float seconds) => StepWorld((int)MathF.Round(seconds * GameTime.StepsPerSecond));

    /// <summary>Starts a sequence of two equal loops. In each of them, the object moves away and becomes larger, waits, and returns.</summary>
    TweenSequence StartSequence() => new TweenSequence(movedObject) { LoopCount = 2, OnEnd = () => recordedCalls.Add("end") }
        .ThenCall(() => recordedCalls.Add("move away"))
        .Then(movedObject.TweenPosition(new(Distance, 0, 0), MoveSeconds, Ease.Linear))
        .With(movedObject.TweenScale(new(2), MoveSeconds / 2, Ease.Linear))
        .ThenWait(WaitSeconds)
        .ThenCall(() => recordedCalls.Add("return"))
        .Then(movedObject.TweenPosition(Vector3.Zero, MoveSeconds, Ease.Linear));

    [Fact]
    public void Tween_sequence_runs_parts_in_order_or_together_and_repeats()
    {
        // halfway to its destination, the object already has its final size
        var sequence = StartSequence();
        RunSeconds(MoveSeconds / 2);
        Assert.Equal(Distance / 2, MathF.Round(movedObject.Position.X, 3));
        Assert.Equal(2f, movedObject.LocalScale.X);
        Assert.Equal(1, World.Tweens.RunningCount);

        // at its destination, it waits, and a pause of the sequence makes this wait longer
        RunSeconds(MoveSeconds / 2 + WaitSeconds / 2);
        Assert.Equal(Distance, movedObject.Position.X);
        sequence.PlaybackSpeed = 0;
        RunSeconds(1);
        Assert.Equal(["move away"], recordedCalls);

        // after the pause, it returns, and moves away again in the second loop
        sequence.PlaybackSpeed = 1;
        RunSeconds(WaitSeconds / 2 + MoveSeconds + MoveSeconds / 2);
        Assert.Equal(Distance / 2, movedObject.Position.X, 0.01f);

        RunSeconds(LoopSeconds);
        Assert.Equal(["move away", "return", "move away", "return", "end"], recordedCalls);
    }

    [Fact]
    public void Finished_sequence_can_be_restarted_and_ends_with_its_object()
    {
        // the sequence ends after two loops
        var sequence = StartSequence();
        RunSeconds(2 * LoopSeconds + 0.5f);

        // after a restart, the object moves away again
        sequence.Restart();
        RunSeconds(MoveSeconds / 2);
        Assert.Equal(Distance / 2, movedObject.Position.X, 0.01f);

        // the sequence of a destroyed object must not go on
        movedObject.Destroy();
        StepWorld();
        Assert.Equal(0, World.Tweens.RunningCount);
    }

    [Theory]
    [InlineData(PathType.Linear, 0.25f, 5, 0)] // on the way to the corner
    [InlineData(PathType.Linear, 0.75f, 10, 5)] // on the way from the corner to the end
    [InlineData(PathType.CatmullRom, 0.5f, 10, 0)] // at the corner, through which a curve leads too
    public void Path_tween_moves_at_constant_speed_and_faces_along_the_path(PathType type, float progress, float expectedX, float expectedZ)
    {
        Vector3 start = Vector3.Zero, corner = new(10, 0, 0), end = new(10, 0, 10);
        var path = new Path3D([start, corner, end], type);

        // a curve is a little longer than the two straight lines
        var lengthTolerance = type == PathType.CatmullRom ? 2.5f : 0.001f;
        Assert.Equal(20, path.Length, lengthTolerance);

        // while it moves, the object looks at a point of the path that is a little ahead
        const int seconds = 2, stepsForWholePath = seconds * GameTime.StepsPerSecond;
        _ = new PathTween(movedObject, path) { Seconds = seconds, Ease = Ease.Linear, LookAheadPathFraction = 0.01f };
        StepWorld((int)(stepsForWholePath * progress));
        var expectedPosition = new Vector3(expectedX, 0, expectedZ);
        Assert.True(Vector3.Distance(expectedPosition, movedObject.Position) < 0.2f, $"{movedObject.Position}");

        // the path leads along the x axis and then along the z axis, so the object must never look back
        Assert.True(movedObject.Forward.X >= -0.01f, $"{movedObject.Forward}");
        Assert.True(movedObject.Forward.Z >= -0.01f, $"{movedObject.Forward}");

        // at the end, the object still looks in the last direction of the path
        StepWorld(stepsForWholePath);
        Assert.Equal(end, movedObject.Position);
        Assert.True(movedObject.Forward.Z > 0.9f, $"{movedObject.Forward}");
    }

    [Fact]
    public void Object_returns_to_its_original_position_after_repeated_shakes()
    {
        // each shake takes 30 steps, and begins before the previous one has ended
        const float shakeSeconds = 0.5f;
        const int stepsUntilNextShake = 20;
        var originalPosition = new Vector3(1, 2, 3);
        movedObject.Position = originalPosition;
        var largestDistance = 0f;
        for (var shake = 0; shake < 3; shake++)
        {
            movedObject.TweenPositionShake(shakeSeconds, maxOffset: new(20, 20, 0));
            movedObject.TweenRotationSwing(firstSwingDegrees: new(0, 0, 30), shakeSeconds);
            for (var step = 0; step < stepsUntilNextShake; step++)
            {
                StepWorld();
                largestDistance = MathF.Max(largestDistance, Vector3.Distance(movedObject.Position, originalPosition));
            }
        }

        // several shakes together must not move the object farther than a single one: 20 units in both directions, which are a distance of 28.3
        Assert.InRange(largestDistance, 5, 29);

        // after the end of the last shake
        StepWorld(30);
        Assert.Equal(originalPosition, movedObject.Position);
        Assert.Equal(Quaternion.Identity, movedObject.LocalRotation);
    }

    [Fact]
    public void Shaken_object_ends_where_another_movement_has_taken_it()
    {
        // the movement takes 18 steps, and ends during the shake
        var destination = new Vector3(100, 0, 0);
        movedObject.TweenPosition(destination, seconds: 0.3f);
        StepWorld(10);
        movedObject.TweenPositionShake(seconds: 0.5f, maxOffset: new(20, 20, 0));
        StepWorld(60);
        Assert.Equal(destination, movedObject.Position);
    }
}
