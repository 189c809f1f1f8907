namespace Vantor;

/// <summary>Adds the moving objects of the map: a train, ships, gulls, clouds, vehicles on the highway and a steamer on the river.</summary>
static class MapTrafficBuilder
{
    const float LaneOffset = 0.78f, TunnelHillRadius = 6;

    static readonly (string Model, string Skin)[] roadVehicles =
        [("map_truck", ""), ("map_car", "blue"), ("map_car", ""), ("map_truck", "green"), ("map_car", "yellow"), ("map_truck", "blue"), ("map_car", "white")];

    static readonly (string Model, string Skin)[] trainVehicles =
        [("map_engine", ""), ("map_wagon", ""), ("map_wagon", "yellow"), ("map_wagon", "green"), ("map_wagon", "")];

    public static readonly Path3D RailwayPath = new([new(-104, 0.1f, -39.5f), new(-66, 0.1f, -50), new(-35, 0.1f, -46), new(-27, 0.1f, -25),
        new(-8, 0.1f, -19.8f), new(26, 0.1f, -19.2f), new(60, 0.1f, -17.5f), new(75, 0.1f, -15.2f)], PathType.CatmullRom);

    /// <summary>The two ends of the railway, each with a point on the tracks that lies two metres before it.</summary>
    static readonly (Vector3 End, Vector3 PreviousPoint)[] railwayEnds =
    [
        (RailwayPath.GetPoint(0), RailwayPath.GetPoint(2 / RailwayPath.Length)),
        (RailwayPath.GetPoint(1), RailwayPath.GetPoint(1 - 2 / RailwayPath.Length)),
    ];

    static readonly (float X, float Z)[] cloudPositions =
    [
        (-130, -104), (-60, -106), (14, -104), (92, -118), (168, -122), (-180, -14), (208, -66), (150, 40), (52, 92), (-70, 76), (-150, 60),
    ];

    /// <summary>The ground of the hills that hide the two ends of the railway.</summary>
    public static GroundCircle[] TunnelHills => [.. railwayEnds.Select(static railwayEnd => GetTunnelHill(railwayEnd.End, railwayEnd.PreviousPoint))];

    /// <summary>Returns the ground of a hill. It begins where the tracks end.</summary>
    static GroundCircle GetTunnelHill(Vector3 end, Vector3 previousPoint)
    {
        var centre = GetPointInTunnel(end, previousPoint, TunnelHillRadius);
        return new(centre.X, centre.Z, TunnelHillRadius);
    }

    /// <summary>Returns the point that lies this number of metres behind the entrance of a tunnel.</summary>
    static Vector3 GetPointInTunnel(Vector3 end, Vector3 previousPoint, float metres) =>
        end + Vector3.Normalize(end - previousPoint) * metres;

    /// <param name="coast">Path along the whole coast, on which the ships sail.</param>
    public static void BuildTraffic(SceneObject parent, Path3D coast, Path3D river, Path3D highway)
    {
        BuildRailway(parent);
        AddSteamer(parent, river);
        AddRoadVehicles(parent, highway);

        // the bridge of the highway has the normal width, and that of the railway is narrower
        AddBridge(parent, highway, river, widthFactor: 1);
        AddBridge(parent, RailwayPath, river, widthFactor: 0.55f);
        AddShips(parent, coast);

        // both flocks stay over the sea, where they touch neither signs nor houses
        AddGulls(parent, x: -208, z: 4);
        AddGulls(parent, x: 169, z: -8);
        AddClouds(parent);
    }

    static void AddClouds(SceneObject parent)
    {
        const float height = 13;
        foreach (var (x, z) in cloudPositions)
        {
            // turns each cloud by a different angle, so that they don't look the same
            var angle = x % 40;
            var cloud = MapLandscapeBuilder.AddModel(parent, "map_cloud", new(x, height, z), angle, castsShadow: false);
            cloud.Object.Add<FloatingObjectAnimation>();
        }
    }

    /// <summary>Adds a steamer that sails up and down the southern part of the river.</summary>
    static void AddSteamer(SceneObject parent, Path3D river)
    {
        // the steamer doesn't fit under the bridges, so it stays south of them. 0 is the river's source, and 1 its mouth
        const float routeStart = 0.62f, height = -0.1f;
        const int sectionCount = 30;
        var points = new Vector3[sectionCount + 1];
        for (var index = 0; index <= sectionCount; index++)
        {
            var placeOnRiver = Maths.Lerp(routeStart, 1, (float)index / sectionCount);
            points[index] = river.GetPoint(placeOnRiver) with { Y = height };
        }

        var route = new Path3D(points);
        var steamer = AddVehicle(parent, (Model: "map_steamer", Skin: ""), scale: 0.8f, route, speed: 1.6f, startDistance: 10);
        steamer.ReversesAtEnd = true;

        // the paddle wheel at the stern turns as fast as the steamer moves
        steamer.Object.Get<ModelView>()?.FindPart("wheel")?.Add<AutoRotate>(static wheel =>
        {
            wheel.rotation = Vector3.UnitX;
            wheel.speed = 135;
        });
    }

    /// <summary>Builds the train, its tracks, and a tunnel at each end of them.</summary>
    static void BuildRailway(SceneObject parent)
    {
        var trainPath = GetTrainPath();
        for (var index = 0; index < trainVehicles.Length; index++)
        {
            // each wagon starts behind the previous one. A negative distance is before the beginning of the tracks
            const float wagonDistance = 3.4f, engineExtraLength = 0.5f;
            var startDistance = index == 0 ? 0 : -wagonDistance * index - engineExtraLength;
            var vehicle = AddVehicle(parent, trainVehicles[index], scale: 1.2f, trainPath, speed: 5, startDistance);
            TurnWheels(vehicle);
            if (index == 0)
                AddSmoke(vehicle);
        }

        // three strips lie on top of each other, and each is narrower than the one below it
        AddTrackStrip(parent, "bed", Colour.FromHex("C9B48E"), width: 2.3f, heightAboveGround: 0.17f);
        AddTrackStrip(parent, "rails", Colour.FromHex("6B5A4E"), width: 1.3f, heightAboveGround: 0.18f);
        AddTrackStrip(parent, "sleepers", Colour.FromHex("B59A7C"), width: 0.86f, heightAboveGround: 0.19f);
        foreach (var (end, previousPoint) in railwayEnds)
            AddTunnel(parent, end, previousPoint);
    }

    /// <summary>Lets the wheels of an engine or a wagon turn as fast as it travels.</summary>
    static void TurnWheels(PathFollower vehicle)
    {
        const float wheelRadius = 0.34f;
        var radiansPerSecond = vehicle.MetresPerSecond / (wheelRadius * vehicle.Object.LocalScale.Y);
        var model = vehicle.Object.Get<ModelView>()!;
        for (var number = 1; model.FindPart($"wheel{number}") is { } wheel; number++)
        {
            wheel.Add<AutoRotate>(rotation =>
            {
                rotation.rotation = Vector3.UnitX;
                rotation.speed = radiansPerSecond * 180 / MathF.PI;
            });
        }
    }

    /// <summary>Lets smoke rise from the engine's chimney. The smoke stays in its place while the train travels on.</summary>
    static void AddSmoke(PathFollower engine)
    {
        var chimney = engine.Object.Get<ModelView>()!.Model.FindPoint("smoke")!.ToPart.Translation;
        engine.Smoke = new SceneObject("smoke", engine.Object) { LocalPosition = chimney }.Add<ParticleEffect>(static smoke =>
        {
            smoke.PlaysOnEnable = false;
            smoke.Style = ParticleStyle.Smoke with { ParticlesPerSecond = 5, LifetimeSeconds = 2.4f, SizeOverTime = new(0.5f, 1.6f, 2.4f) };
        });
    }

    /// <summary>Returns the path of the train. It begins and ends inside the tunnels, where nobody sees how a wagon appears or disappears.</summary>
    static Path3D GetTrainPath()
    {
        const float height = 0.2f, metresInTunnel = 3;
        Vector3[] hiddenEnds =
            [.. railwayEnds.Select(static railwayEnd => GetPointInTunnel(railwayEnd.End, railwayEnd.PreviousPoint, metresInTunnel) with { Y = height })];
        return new([hiddenEnds[0], .. GetParallelPoints(RailwayPath, offset: 0, height), hiddenEnds[1]]);
    }

    /// <summary>Adds vehicles to both lanes of the highway, at regular distances. They turn around where the highway ends.</summary>
    static void AddRoadVehicles(SceneObject parent, Path3D highway)
    {
        const float height = 0.27f;

        // without their first and last points, both lanes end two metres before the highway, which leaves enough space for the turns
        var eastboundLane = GetParallelPoints(highway, LaneOffset, height)[1..^1];
        var westboundLane = GetParallelPoints(highway, -LaneOffset, height)[1..^1];
        Array.Reverse(westboundLane);

        // a closed path ends at its first point
        var easternTurn = GetTurn(eastboundLane, westboundLane);
        var westernTurn = GetTurn(westboundLane, eastboundLane);
        var route = new Path3D([.. eastboundLane, .. easternTurn, .. westboundLane, .. westernTurn, eastboundLane[0]]);

        // each vehicle appears twice
        var vehicleCount = roadVehicles.Length * 2;
        for (var index = 0; index < vehicleCount; index++)
        {
            var vehicle = roadVehicles[index % roadVehicles.Length];
            var startDistance = route.Length * index / vehicleCount;
            AddVehicle(parent, vehicle, scale: 0.95f, route, speed: 3.4f, startDistance).IsClosedPath = true;
        }
    }

    /// <summary>Returns points on the half ellipse that leads from the end of a lane to the beginning of the opposite one.</summary>
    static IEnumerable<Vector3> GetTurn(Vector3[] lane, Vector3[] oppositeLane)
    {
        var centre = (lane[^1] + oppositeLane[0]) / 2;
        var fromCentreToLane = lane[^1] - centre;

        // longer than wide, so that the long trucks turn slowly and stay on the road
        const float turnLength = 2;
        var forwards = Vector3.Normalize(lane[^1] - lane[^2]) * turnLength;
        for (var degrees = 30; degrees < 180; degrees += 30)
        {
            var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
            yield return centre + fromCentreToLane * cos + forwards * sin;
        }
    }

    /// <summary>Adds ships that sail round the country. Each large ship is followed by two sailing boats.</summary>
    static void AddShips(SceneObject parent, Path3D coast)
    {
        const int shipCount = 9;

        // all have the same speed, so that none catches up with the one before it
        const float speed = 1.5f;

        // the lower part of each hull is under water
        const float seaLevel = -1.55f, hullDepth = 0.3f;
        var routePoints = GetParallelPoints(coast, offset: 0, height: seaLevel - hullDepth);

        // a closed path ends at its first point
        var seaRoute = new Path3D([.. routePoints, routePoints[0]]);
        for (var index = 0; index < shipCount; index++)
        {
            var startDistance = seaRoute.Length * index / shipCount;
            var isLargeShip = index % 3 == 0;
            var ship = isLargeShip
                ? AddVehicle(parent, (Model: "map_ship", Skin: ""), scale: 1, seaRoute, speed, startDistance)
                : AddVehicle(parent, (Model: "map_sail_boat", Skin: ""), scale: 0.9f, seaRoute, speed, startDistance);
            ship.IsClosedPath = true;

            // sailing boats are small, but their sails are high above the water
            var model = ship.Object.Get<ModelView>()!;
            model.CastsShadow = true;

            // the hull rocks, while the foam around it stays flat on the water
            model.FindPart("hull")?.Add<FloatingObjectAnimation>(static hull => hull.IsMoored = true);

            // the foam of a large ship is larger by this factor, so that of a sailing boat moves faster in comparison with its own size
            const float largeFoamSize = 2.2f;
            ShipWake.AddToShip(model, speed: isLargeShip ? speed : speed * largeFoamSize);
        }
    }

    /// <summary>Adds a flock of gulls near the coast. The gulls are half as large as those in the city.</summary>
    static void AddGulls(SceneObject parent, float x, float z) =>
        Gull.AddFlock(new SceneObject("gulls", parent) { LocalPosition = new(x, 0, z), LocalScale = new(0.5f) });

    /// <summary>Adds the entrance of a tunnel at an end of the railway. It faces the tracks.</summary>
    static void AddTunnel(SceneObject parent, Vector3 end, Vector3 previousPoint)
    {
        var tunnel = MapLandscapeBuilder.AddModel(parent, "map_tunnel", end with { Y = 0 });
        tunnel.Object.LocalRotation = Maths.DirectionToRotation(previousPoint - end);
    }

    /// <summary>Adds a coloured strip to the ground, along the whole railway.</summary>
    static void AddTrackStrip(SceneObject parent, string name, Colour colour, float width, float heightAboveGround)
    {
        var strip = new SceneObject(name, parent).Add<LineView>(view =>
        {
            view.LineWidthMetres = width;
            view.LiesFlatOnGround = true;
            view.Colour = colour;
        });

        const int sectionCount = 100;
        var points = Enumerable.Range(0, sectionCount + 1).Select(static step => RailwayPath.GetPoint((float)step / sectionCount));
        strip.SetPoints([.. points.Select(point => point with { Y = heightAboveGround })]);
    }

    /// <summary>Returns a point about every two metres along a path, beside it or exactly above or below it.</summary>
    /// <param name="offset">Distance between the path and the points, in metres. If it is positive, the points are on the right-hand side.</param>
    static Vector3[] GetParallelPoints(Path3D path, float offset, float height)
    {
        var stepCount = (int)(path.Length / 2);
        var points = new Vector3[stepCount + 1];
        for (var step = 0; step <= stepCount; step++)
        {
            // moves the point sideways, at a right angle to the path
            var direction = GetDirection(path, step, stepCount);
            var directionToRight = Vector3.Normalize(new(-direction.Z, 0, direction.X));
            var position = path.GetPoint((float)step / stepCount);
            points[step] = position with { Y = height } + directionToRight * offset;
        }

        return points;
    }

    /// <summary>Returns a vector that shows in which direction a path leads at one of its points.</summary>
    /// <param name="step">The number of the point. The path is divided into <paramref name="stepCount"/> equal steps.</param>
    static Vector3 GetDirection(Path3D path, int step, int stepCount)
    {
        var position = path.GetPoint((float)step / stepCount);
        var pointAhead = path.GetPoint((step + 0.5f) / stepCount);
        if (pointAhead != position)
            return pointAhead - position;

        // the path ends here, so there is no point ahead
        var pointBehind = path.GetPoint((step - 0.5f) / stepCount);
        return position - pointBehind;
    }

    /// <summary>Adds a model that moves along a path.</summary>
    /// <param name="speed">Metres per second.</param>
    static PathFollower AddVehicle(SceneObject parent, (string Model, string Skin) vehicle, float scale, Path3D path, float speed, float startDistance)
    {
        // PathFollower moves the model to its place on the path. Only large models cast a shadow
        var isLarge = scale >= 1;
        var view = MapLandscapeBuilder.AddModel(parent, vehicle.Model, position: Vector3.Zero,
            scale: scale, skin: vehicle.Skin, castsShadow: isLarge, movesConstantly: true);
        return view.Object.Add<PathFollower>(follower =>
        {
            follower.FollowedPath = path;
            follower.MetresPerSecond = speed;
            follower.StartDistanceOnPath = startDistance;
        });
    }

    /// <summary>Adds a bridge where a path crosses the river.</summary>
    static void AddBridge(SceneObject parent, Path3D path, Path3D river, float widthFactor)
    {
        var stepCount = (int)path.Length;
        var crossingStep = FindStepNearestToRiver(path, stepCount, river);

        // the bridge stands on the ground
        var position = path.GetPoint((float)crossingStep / stepCount) with { Y = 0 };
        var nextPosition = path.GetPoint((crossingStep + 1f) / stepCount) with { Y = 0 };
        var bridge = MapLandscapeBuilder.AddModel(parent, "map_bridge", position).Object;

        // the bridge leads in the direction of the path. Its model leads from left to right, so it is turned by 90 degrees more
        bridge.LocalRotation = Maths.DirectionToRotation(nextPosition - position) * Maths.AnglesToRotation(new(0, 90, 0));
        const float lengthFactor = 9;
        bridge.LocalScale = new(lengthFactor, 1, widthFactor);
    }

    /// <summary>Divides a path into equal steps, and returns the number of the one that is nearest to the river.</summary>
    static int FindStepNearestToRiver(Path3D path, int stepCount, Path3D river)
    {
        const int riverPointCount = 100;
        var riverPoints = Enumerable.Range(0, riverPointCount).Select(index => river.GetPoint((float)index / riverPointCount)).ToArray();

        // all steps except for the two ends of the path
        var innerSteps = Enumerable.Range(1, stepCount - 1);
        return innerSteps.MinBy(GetRiverDistanceSquared);

        float GetRiverDistanceSquared(int step)
        {
            var pathPoint = path.GetPoint((float)step / stepCount);
            return riverPoints.Min(riverPoint => Vector2.DistanceSquared(new(riverPoint.X, riverPoint.Z), new(pathPoint.X, pathPoint.Z)));
        }
    }
}
