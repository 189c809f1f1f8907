namespace Tests.Game.Core.Common;

public sealed class MotionTests : WorldTest
{
    /// <summary>The points of the path. It has a straight line of 10 metres, a right angle, and a straight line of 5 metres.</summary>
    static readonly Vector3 start = Vector3.Zero, corner = new(10, 0, 0), end = new(10, 0, 5);

    /// <summary>The object that moves.</summary>
    readonly SceneObject car;

    /// <summary>Its three children stand at the points of the path.</summary>
    readonly SceneObject pathMarks;

    public MotionTests()
    {
        car = new("car");
        pathMarks = new("marks");
        foreach (var position in (Vector3[])[start, corner, end])
            new SceneObject("mark", pathMarks) { LocalPosition = position };
    }

    [Fact]
    public void Vehicle_keeps_a_constant_speed_between_waypoints_and_waits_at_stops()
    {
        // at the usual 5 metres per second, the car needs 2 seconds to the corner, stops there for 1.5 seconds, and needs 1 second to the end
        var marks = pathMarks.Children;
        var movement = car.Add<WaypointMovementTimed>(component =>
        {
            component.vehicle = car;
            component.waypointsData = [new(marks[0]), new(marks[1], waitTime: 1.5f), new(marks[2])];
        });
        var halfwayToCorner = Vector3.Lerp(start, corner, 0.5f);
        var halfwayToEnd = Vector3.Lerp(corner, end, 0.5f);

        // from the start to second 2, the car drives to the corner
        AssertCarIsAt(halfwayToCorner, afterSeconds: 1);

        // until second 3.5, it stops there
        AssertCarIsAt(corner, afterSeconds: 2);

        // until second 4.5, it drives to the end, and looks in this direction
        AssertCarIsAt(halfwayToEnd, afterSeconds: 1);
        Assert.True(car.Forward.Z > 0.99f);

        // then the whole movement must begin again at the start
        AssertCarIsAt(halfwayToCorner, afterSeconds: 1.5f);

        // without the component, the car must stand still
        movement.Enabled = false;
        AssertCarIsAt(halfwayToCorner, afterSeconds: 1);
    }

    void AssertCarIsAt(Vector3 expectedPosition, float afterSeconds)
    {
        StepWorld((int)(afterSeconds * GameTime.StepsPerSecond));
        Assert.True(Vector3.Distance(expectedPosition, car.Position) < 0.2f, $"{car.Position} is not {expectedPosition}");
    }

    [Fact]
    public void Vehicle_on_a_smooth_path_returns_to_its_first_waypoint()
    {
        // this component needs one second for the whole path, including the way back to the start
        car.Add<WaypointMovement>(component =>
        {
            component.vehicle = car;
            component.parentObject = pathMarks;
            component.loopTheFirstWaypoint = true;
        });

        // after half a second, it must be far away from the start
        StepWorld(30);
        Assert.True(car.Position.X > 5);

        // after a second, it must be at the start again
        StepWorld(31);
        Assert.True(Vector3.Distance(car.Position, start) < 0.1f, $"{car.Position}");
    }

    [Fact]
    public void Objects_move_back_and_forth_and_rotate_at_their_set_speed()
    {
        // at 15 metres per second, the car reaches the end of the path after one second
        AddLoopedMovement(LoopType.Yoyo, pathBased: true);
        StepWorld(61);
        Assert.True(Vector3.Distance(car.Position, end) < 0.5f);

        // half a second later, it has moved back by 7.5 metres: 5 to the corner, and 2.5 towards the start
        StepWorld(30);
        Assert.True(Vector3.Distance(car.Position, corner - new Vector3(2.5f, 0, 0)) < 0.5f, $"{car.Position}");
        AssertObjectsRotateForOneSecond();
    }

    void AssertObjectsRotateForOneSecond()
    {
        // turns one object around the y axis by 10 degrees per second, which is the normal speed
        var slowObject = pathMarks;
        slowObject.Add<AutoRotate>(static component => component.rotation = new(0, 1, 0));

        // turns another one twice as fast around the z axis, from a start angle of 5 degrees
        var fastObject = new SceneObject("wheels");
        pathMarks.Add<SyncAutoRotation>(component =>
        {
            component.transformRotationList = [fastObject];
            component.directionRotation = new(0, 0, 2);
            component.startRotation = new(0, 0, 5);
        });

        StepWorld(GameTime.StepsPerSecond);
        Assert.Equal(10f, MathF.Round(slowObject.LocalEulerAngles.Y, 1));
        Assert.Equal(5f + 2 * 10, MathF.Round(fastObject.LocalEulerAngles.Z, 1));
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

        // these points lie on the x axis; each of the two sections between them is drawn with five points
        Vector3 middle = Vector3.UnitX, last = 2 * Vector3.UnitX;
        curve.SetPath([Vector3.Zero, middle, last]);
        var drawnPoints = curve.GetLineRenderer.Points;
        Assert.Equal(10, drawnPoints.Count);

        // both sections must end at their point, and the whole curve must stay on the x axis
        Assert.Equal(middle, drawnPoints[4]);
        Assert.Equal(last, drawnPoints[9]);
        Assert.All(drawnPoints, static point => Assert.Equal(0f, point.Y));
        Assert.All(drawnPoints, static point => Assert.Equal(0f, point.Z));

        // a single section needs no curve, so only its two ends must be drawn
        curve.SetPath([Vector3.Zero, middle]);
        Assert.Equal(2, curve.GetLineRenderer.Points.Count);
    }
}
