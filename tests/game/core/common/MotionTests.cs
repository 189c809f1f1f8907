namespace Tests.Game.Core.Common;

public sealed class MotionTests : WorldTest
{
    readonly SceneObject car, pathMarks;

    public MotionTests()
    {
        car = new("car");
        pathMarks = new("marks");
        foreach (var position in (Vector3[])[Vector3.Zero, new(10, 0, 0), new(10, 0, 5)])
            new SceneObject("mark", pathMarks) { LocalPosition = position };
    }

    [Fact]
    public void Vehicle_keeps_a_constant_speed_between_waypoints_and_waits_at_stops()
    {
        var drive = car.Add<WaypointMovementTimed>(drive =>
        {
            drive.vehicle = car;
            drive.waypointsData = [.. pathMarks.Children.Select((mark, index) => new WaypointMovementTimed.WaypointData(mark, index == 1 ? 1.5f : 0))];
        });
        AssertAt(60, new(5, 0, 0));
        AssertAt(60 + 60, new(10, 0, 0));
        AssertAt(30 + 30, new(10, 0, 2.5f));
        Assert.True(car.Forward.Z > 0.99f);
        AssertAt(30 + 60, new(5, 0, 0));
        drive.Enabled = false;
        AssertAt(60, new(5, 0, 0));

        void AssertAt(int steps, Vector3 position)
        {
            StepWorld(steps);
            Assert.True(Vector3.Distance(position, car.Position) < 0.2f, $"{car.Position} is not {position}");
        }
    }

    [Fact]
    public void Vehicle_on_a_smooth_path_returns_to_its_first_waypoint()
    {
        car.Add<WaypointMovement>(drive => (drive.vehicle, drive.parentObject, drive.loopTheFirstWaypoint) = (car, pathMarks, true));
        StepWorld(30);
        Assert.True(car.Position.X > 5);
        StepWorld(31);
        Assert.True(car.Position.Length() < 0.1f, $"{car.Position}");
    }

    [Fact]
    public void Objects_move_back_and_forth_and_rotate_at_their_set_speed()
    {
        var glide = car.Add<LoopTweenMovement>(glide =>
            (glide.movementTransform, glide.points, glide.velocity, glide.loopType) = (car, [.. pathMarks.Children], 15, LoopType.Yoyo));
        StepWorld(61);
        Assert.True(Vector3.Distance(car.Position, new(10, 0, 5)) < 0.5f);
        StepWorld(30);
        Assert.True(Vector3.Distance(car.Position, new(7.5f, 0, 0)) < 0.5f, $"{car.Position}");
        pathMarks.Add<AutoRotate>(static turn => turn.rotation = new(0, 1, 0));
        var wheels = new SceneObject("wheels");
        pathMarks.Add<SyncAutoRotation>(turn =>
            (turn.transformRotationList, turn.directionRotation, turn.startRotation) = ([wheels], new(0, 0, 2), new(0, 0, 5)));
        StepWorld(60);
        Assert.Equal(10f, MathF.Round(pathMarks.LocalEulerAngles.Y, 1));
        Assert.Equal(25f, MathF.Round(wheels.LocalEulerAngles.Z, 1));
    }

    /// <summary>The object moves along two straight lines of 10 and 5 metres, at 15 metres per second.</summary>
    [Theory]
    [InlineData(LoopType.Restart, true, 7.5f, 0)]
    [InlineData(LoopType.Incremental, true, 27.5f, 10)]
    [InlineData(LoopType.Incremental, false, 37.5f, 0)]
    public void Looped_movement_restarts_or_continues_depending_on_its_loop_type(LoopType loopType, bool pathBased, float expectedX, float expectedZ)
    {
        car.Add<LoopTweenMovement>(glide =>
            (glide.movementTransform, glide.points, glide.velocity, glide.loopType, glide.pathBased) = (car, [.. pathMarks.Children], 15, loopType, pathBased));
        StepWorld(150);
        Assert.True(Vector3.Distance(car.Position, new(expectedX, 0, expectedZ)) < 0.5f, $"{car.Position}");
    }

    [Fact]
    public void Bezier_curve_passes_through_its_points()
    {
        var curve = new SceneObject("line").Add<BezierCurveController>(static curve => curve._lineRenderer = curve.Object.Add<LineView>());
        curve.SetPath([Vector3.Zero, Vector3.UnitX, 2 * Vector3.UnitX]);
        var points = curve.GetLineRenderer.Points;
        Assert.Equal(10, points.Count);
        Assert.Equal(Vector3.UnitX, points[4]);
        Assert.Equal(2 * Vector3.UnitX, points[9]);
        Assert.All(points, static point => Assert.Equal((0f, 0f), (point.Y, point.Z)));
        curve.SetPath([Vector3.Zero, Vector3.UnitX]);
        Assert.Equal(2, curve.GetLineRenderer.Points.Count);
    }
}
