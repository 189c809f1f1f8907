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
        // at the default speed, the car reaches the corner at second 2, waits there until second 3.5, and reaches the end at second 4.5
        var marks = pathMarks.Children;
        var movement = car.Add<WaypointMovementTimed>(component =>
        {
            component.vehicle = car;
            component.waypointsData = [new(marks[0]), new(marks[1], waitTime: 1.5f), new(marks[2])];
        });
        var halfwayToCorner = Vector3.Lerp(start, corner, 0.5f);
        var halfwayToEnd = Vector3.Lerp(corner, end, 0.5f);
        AssertCarIsAt(halfwayToCorner, second: 1);
        AssertCarIsAt(corner, second: 3);
        AssertCarIsAt(halfwayToEnd, second: 4);
        Assert.True(car.Forward.Z > 0.99f, "the car must face the end of the path");

        // the whole movement must begin again at the start
        AssertCarIsAt(halfwayToCorner, second: 5.5f);

        // without the component, the car must stand still
        movement.Enabled = false;
        AssertCarIsAt(halfwayToCorner, second: 6.5f);
    }

    /// <summary>Waits until this second of the test, and checks the car's position.</summary>
    void AssertCarIsAt(Vector3 expectedPosition, float second)
    {
        var expectedStep = (int)(second * GameTime.StepsPerSecond);
        StepWorld(expectedStep - World.Time.StepCount);
        Assert.True(Vector3.Distance(expectedPosition, car.Position) < 0.2f, $"{car.Position} is not {expectedPosition}");
    }

    [Fact]
    public void Vehicle_on_a_smooth_path_returns_to_its_first_waypoint()
    {
        // by default, the car needs one second to move along the whole path, and back to the start
        car.Add<WaypointMovement>(component =>
        {
            component.vehicle = car;
            component.parentObject = pathMarks;
            component.loopTheFirstWaypoint = true;
        });

        // after half of this time, the car must be far away from the start
        StepWorld(30);
        Assert.True(car.Position.X > 5);

        // after the whole time, it must be at the start again
        StepWorld(31);
        Assert.True(Vector3.Distance(car.Position, start) < 0.1f, $"{car.Position}");
    }

    [Fact]
    public void Objects_move_back_and_forth_and_rotate_at_their_set_speed()
    {
        // the car needs one second for the whole path, which is 15 metres long
        AddLoopedMovement(LoopType.Yoyo, pathBased: true);
        StepWorld(61);
        Assert.True(Vector3.Distance(car.Position, end) < 0.5f);

        // half a second later, it must be on its way back, 7.5 metres from the start
        StepWorld(30);
        Assert.True(Vector3.Distance(car.Position, new(7.5f, 0, 0)) < 0.5f, $"{car.Position}");

        AssertObjectsRotate();
    }

    void AssertObjectsRotate()
    {
        // one object turns around the y axis at the default speed, which is 10 degrees per second
        const float DefaultSpeed = 10;
        var slowObject = new SceneObject("slow");
        slowObject.Add<AutoRotate>(static component => component.rotation = new(0, 1, 0));

        // a component on it turns another object around the z axis, twice as fast, and from an angle of 5 degrees
        const float StartAngle = 5;
        var fastObject = new SceneObject("fast");
        slowObject.Add<SyncAutoRotation>(component =>
        {
            component.transformRotationList = [fastObject];
            component.directionRotation = new(0, 0, 2);
            component.startRotation = new(0, 0, StartAngle);
        });

        // checks both angles after one second
        StepWorld(GameTime.StepsPerSecond);
        Assert.Equal(DefaultSpeed, MathF.Round(slowObject.LocalEulerAngles.Y, 1));
        Assert.Equal(StartAngle + 2 * DefaultSpeed, MathF.Round(fastObject.LocalEulerAngles.Z, 1));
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

        // the curve has two sections: from the first point to the middle one, and from there to the last one; by default, each has five points
        const int PointsPerSection = 5;
        Vector3 first = Vector3.Zero, middle = Vector3.UnitX, last = 2 * Vector3.UnitX;
        curve.SetPath([first, middle, last]);
        var drawnPoints = curve.GetLineRenderer.Points;
        Assert.Equal(2 * PointsPerSection, drawnPoints.Count);
        Assert.Equal(middle, drawnPoints[PointsPerSection - 1]);
        Assert.Equal(last, drawnPoints[^1]);

        // the three points lie on the x axis, so the whole curve must stay there
        Assert.All(drawnPoints, static point => Assert.Equal(0f, point.Y));
        Assert.All(drawnPoints, static point => Assert.Equal(0f, point.Z));

        // a line between only two points must stay straight, without further points
        curve.SetPath([first, middle]);
        Assert.Equal(2, curve.GetLineRenderer.Points.Count);
    }
}
