namespace Tests.Engine.Tweens;

public sealed class SequenceTests : WorldTest
{
    readonly SceneObject movedObject;
    readonly List<string> recordedCalls = [];

    public SequenceTests() => movedObject = new("thing");

    [Fact]
    public void Tween_sequence_runs_parts_in_order_or_together_and_repeats()
    {
        // each of the two loops takes 150 steps: one second there, half a second of waiting, and one second back
        var sequence = new TweenSequence(movedObject) { LoopCount = 2, OnEnd = () => recordedCalls.Add("end") }
            .ThenCall(() => recordedCalls.Add("there"))
            .Then(movedObject.TweenPosition(new(10, 0, 0), seconds: 1, Ease.Linear))
            .With(movedObject.TweenScale(new(2), seconds: 0.5f, Ease.Linear))
            .ThenWait(0.5f)
            .ThenCall(() => recordedCalls.Add("back"))
            .Then(movedObject.TweenPosition(Vector3.Zero, seconds: 1, Ease.Linear));

        // the scale reaches its end after half a second, while the object is halfway
        StepWorld(30);
        Assert.Equal(5f, MathF.Round(movedObject.Position.X, 3));
        Assert.Equal(2f, movedObject.LocalScale.X);
        Assert.Equal(1, World.Tweens.RunningCount);

        // during the wait, the object stays where it is; a pause of the sequence makes it longer
        StepWorld(45);
        Assert.Equal(10, movedObject.Position.X);
        sequence.IsPaused = true;
        StepWorld(60);
        Assert.Equal(["there"], recordedCalls);

        // 30 steps after the beginning of the second loop
        sequence.IsPaused = false;
        StepWorld(75 + 30);
        Assert.Equal(5, movedObject.Position.X, 0.01f);
        StepWorld(150);
        Assert.Equal(["there", "back", "there", "back", "end"], recordedCalls);

        // after a restart, the object moves away again
        sequence.Restart();
        StepWorld(30);
        Assert.Equal(5, movedObject.Position.X, 0.01f);

        // the sequence of a destroyed object must not go on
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
        // the path first leads 10 metres along the x axis, and then 10 metres along the z axis; a curve is a little longer
        var path = new Path3D([Vector3.Zero, new(10, 0, 0), new(10, 0, 10)], type);
        var lengthTolerance = type == PathType.CatmullRom ? 2.5f : 0.001f;
        Assert.Equal(20, path.Length, lengthTolerance);

        const int seconds = 2;
        _ = new PathTween(movedObject, path) { Seconds = seconds, Ease = Ease.Linear, LookAheadPathFraction = 0.01f };
        StepWorld((int)(seconds * GameTime.StepsPerSecond * progress));
        var expectedPosition = new Vector3(expectedX, 0, expectedZ);
        Assert.True(Vector3.Distance(expectedPosition, movedObject.Position) < 0.2f, $"{movedObject.Position}");

        // the path leads in the positive direction of both axes, so the object must never look in a negative direction
        Assert.True(movedObject.Forward.Z >= -0.01f, $"{movedObject.Forward}");
        Assert.True(movedObject.Forward.X >= -0.01f, $"{movedObject.Forward}");

        // at the end, the object still looks in the last direction of the path
        StepWorld(seconds * GameTime.StepsPerSecond);
        Assert.Equal(new Vector3(10, 0, 10), movedObject.Position);
        Assert.True(movedObject.Forward.Z > 0.9f, $"{movedObject.Forward}");
    }

    [Fact]
    public void Object_returns_to_its_original_position_after_repeated_shakes()
    {
        const int stepsPerShake = GameTime.StepsPerSecond / 2, stepsUntilNextShake = 20;
        var originalPosition = new Vector3(1, 2, 3);
        movedObject.Position = originalPosition;
        var largestDistance = 0f;
        for (var shake = 0; shake < 3; shake++)
        {
            // each shake begins before the previous one has ended
            movedObject.TweenPositionShake(seconds: 0.5f, maxOffset: new(20, 20, 0));
            movedObject.TweenRotationSwing(firstSwingDegrees: new(0, 0, 30), seconds: 0.5f);
            for (var step = 0; step < stepsUntilNextShake; step++)
            {
                StepWorld();
                largestDistance = MathF.Max(largestDistance, Vector3.Distance(movedObject.Position, originalPosition));
            }
        }

        // the object has moved visibly, but not farther than a single shake can move it: 20 units in both directions are a distance of 28.3
        Assert.InRange(largestDistance, 5, 29);

        // when the last shake has ended, the object is at its original place
        StepWorld(stepsPerShake);
        Assert.Equal(originalPosition, movedObject.Position);
        Assert.Equal(Quaternion.Identity, movedObject.LocalRotation);
    }
}
