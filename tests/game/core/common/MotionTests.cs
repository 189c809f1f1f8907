namespace Tests.Game.Core.Common;

public sealed class MotionTests : WorldTest
{
    /// <summary>The object that moves.</summary>
    readonly SceneObject car;

    /// <summary>Its children are the points of a path with two straight lines of 10 and 5 metres.</summary>
    readonly SceneObject pathMarks;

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
        // the car drives at 5 metres per second, and stops for 1.5 seconds at the second mark
        var marks = pathMarks.Children;
        var movement = car.Add<WaypointMovementTimed>(component =>
        {
            component.vehicle = car;
            component.waypointsData = [new(marks[0]), new(marks[1], waitTime: 1.5f), new(marks[2])];
        });

        AssertCarIsAt(new(5, 0, 0), afterSeconds: 1);

        // the car arrives after one second, then waits
        AssertCarIsAt(new(10, 0, 0), afterSeconds: 2);

        // the stop ends after half a second, and the car has turned towards the third mark
        AssertCarIsAt(new(10, 0, 2.5f), afterSeconds: 1);
        Assert.True(car.Forward.Z > 0.99f);

        // half a second later, the movement begins again at the first mark
        AssertCarIsAt(new(5, 0, 0), afterSeconds: 1.5f);

        // without the component, the car stands still
        movement.Enabled = false;
        AssertCarIsAt(new(5, 0, 0), afterSeconds: 1);
    }

    void AssertCarIsAt(Vector3 expectedPosition, float afterSeconds)
    {
        StepWorld((int)(afterSeconds * GameTime.StepsPerSecond));
        Assert.True(Vector3.Distance(expectedPosition, car.Position) < 0.2f, $"{car.Position} is not {expectedPosition}");
    }

    [Fact]
    public void Vehicle_on_a_smooth_path_returns_to_its_first_waypoint()
    {
        // the whole path takes one second
        car.Add<WaypointMovement>(component =>
        {
            component.vehicle = car;
            component.parentObject = pathMarks;
            component.loopTheFirstWaypoint = true;
        });
        StepWorld(30);
        Assert.True(car.Position.X > 5);
        StepWorld(31);
        Assert.True(car.Position.Length() < 0.1f, $"{car.Position}");
    }

    [Fact]
    public void Objects_move_back_and_forth_and_rotate_at_their_set_speed()
    {
        // at 15 metres per second, the car needs one second for the whole path, and then moves back
        AddLoopedMovement(LoopType.Yoyo, pathBased: true);
        StepWorld(61);
        Assert.True(Vector3.Distance(car.Position, new(10, 0, 5)) < 0.5f);

        // half a second later, the car is in the middle of the path
        StepWorld(30);
        Assert.True(Vector3.Distance(car.Position, new(7.5f, 0, 0)) < 0.5f, $"{car.Position}");

        // both components turn by 10 degrees per second, the second one twice as fast and from a start of 5 degrees
        pathMarks.Add<AutoRotate>(static component => component.rotation = new(0, 1, 0));
        var wheels = new SceneObject("wheels");
        pathMarks.Add<SyncAutoRotation>(component =>
        {
            component.transformRotationList = [wheels];
            component.directionRotation = new(0, 0, 2);
            component.startRotation = new(0, 0, 5);
        });
        StepWorld(60);
        Assert.Equal(10f, MathF.Round(pathMarks.LocalEulerAngles.Y, 1));
        Assert.Equal(25f, MathF.Round(wheels.LocalEulerAngles.Z, 1));
    }

    /// <summary>Moves the car along the path again and again, at 15 metres per second.</summary>
    void AddLoopedMovement(LoopType loopType, bool pathBased) => car.Add<LoopTweenMovement>(component =>
    {
        component.movementTransform = car;
        component.points = [.. pathMarks.Children];
        component.velocity = 15;
        component.loopType = loopType;
        component.pathBased = pathBased;
    });

    /// <summary>With pathBased, the car moves along the whole path in one second. Otherwise it only moves along the first 10 metres, in two thirds of a
    /// second.</summary>
    [Theory]
    [InlineData(LoopType.Restart, true, 7.5f, 0)]
    [InlineData(LoopType.Incremental, true, 27.5f, 10)]
    [InlineData(LoopType.Incremental, false, 37.5f, 0)]
    public void Looped_movement_restarts_or_continues_depending_on_its_loop_type(LoopType loopType, bool pathBased, float expectedX, float expectedZ)
    {
        AddLoopedMovement(loopType, pathBased);
        StepWorld(150);
        Assert.True(Vector3.Distance(car.Position, new(expectedX, 0, expectedZ)) < 0.5f, $"{car.Position}");
    }

    [Fact]
    public void Bezier_curve_passes_through_its_points()
    {
        var curve = new SceneObject("line").Add<BezierCurveController>(static curve => curve._lineRenderer = curve.Object.Add<LineView>());

        // there are five points for each of the two sections
        curve.SetPath([Vector3.Zero, Vector3.UnitX, 2 * Vector3.UnitX]);
        var points = curve.GetLineRenderer.Points;
        Assert.Equal(10, points.Count);
        Assert.Equal(Vector3.UnitX, points[4]);
        Assert.Equal(2 * Vector3.UnitX, points[9]);
        Assert.All(points, static point => Assert.Equal(0f, point.Y));
        Assert.All(points, static point => Assert.Equal(0f, point.Z));

        // a line between two points must stay straight
        curve.SetPath([Vector3.Zero, Vector3.UnitX]);
        Assert.Equal(2, curve.GetLineRenderer.Points.Count);
    }
}
