namespace Vantor;

/// <summary>Adds the moving objects of the map: a train, ships, gulls, clouds, vehicles on the highway and a steamer on the river.</summary>
static class MapTrafficBuilder
{
    const float SeaLevel = -1.3f, LaneOffset = 0.78f, TunnelHillRadius = 6;

    static readonly (string Model, string Skin)[] roadVehicles =
        [("map_truck", ""), ("map_car", "blue"), ("map_car", ""), ("map_truck", "green"), ("map_car", "yellow"), ("map_truck", "blue"), ("map_car", "white")];

    static readonly (string Model, string Skin)[] trainVehicles =
        [("map_engine", ""), ("map_wagon", ""), ("map_wagon", "yellow"), ("map_wagon", "green"), ("map_wagon", "")];

    public static readonly Path3D RailwayPath = new([new(-104, 0.1f, -39.5f), new(-66, 0.1f, -50), new(-35, 0.1f, -46), new(-27, 0.1f, -25),
        new(-8, 0.1f, -18.6f), new(26, 0.1f, -18), new(56, 0.1f, -16.4f), new(75, 0.1f, -13.8f)], PathType.CatmullRom);

    /// <summary>Circles of the hills that hide the two ends of the railway. X and Y are the position on the map, Z is the radius.</summary>
    public static Vector3[] TunnelHillCentresAndRadii => [GetTunnelHill(RailwayPath.GetPoint(0), RailwayPath.GetPoint(2 / RailwayPath.Length)),
        GetTunnelHill(RailwayPath.GetPoint(1), RailwayPath.GetPoint(1 - 2 / RailwayPath.Length))];

    static Vector3 GetTunnelHill(Vector3 end, Vector3 previousPoint) =>
        end + Vector3.Normalize(end - previousPoint) * TunnelHillRadius is var middle ? new(middle.X, middle.Z, TunnelHillRadius) : default;

    /// <param name="coast">Path along the whole coast, on which the ships sail.</param>
    public static void BuildTraffic(SceneObject parent, Path3D coast, Path3D river, Path3D highway)
    {
        // starts each wagon behind the previous one
        for (var wagon = 0; wagon < trainVehicles.Length; wagon++)
            AddVehicle(parent, trainVehicles[wagon], 1.2f, GetParallelPath(RailwayPath, 0, 0.2f), 5, -3.4f * wagon);
        AddTrackLine(parent, "bed", "C9B48E", 2.3f, 0.17f);
        AddTrackLine(parent, "rails", "6B5A4E", 1.3f, 0.18f);
        AddTrackLine(parent, "sleepers", "B59A7C", 0.86f, 0.19f);
        AddTunnel(parent, RailwayPath.GetPoint(0), RailwayPath.GetPoint(2 / RailwayPath.Length));
        AddTunnel(parent, RailwayPath.GetPoint(1), RailwayPath.GetPoint(1 - 2 / RailwayPath.Length));
        AddVehicle(parent, ("map_steamer", ""), 0.8f, GetParallelPath(river, 0, 0.1f), 1.6f, 60).ReversesAtEnd = true;
        for (var lorry = 0; lorry < roadVehicles.Length * 2; lorry++)
            AddVehicle(parent, roadVehicles[lorry % roadVehicles.Length], 0.95f,
                GetParallelPath(highway, lorry % 2 == 0 ? LaneOffset : -LaneOffset, 0.27f, isReversed: lorry % 2 == 1), 3.4f,
                highway.Length * lorry / roadVehicles.Length / 2);
        AddBridge(parent, highway, river, 1);
        AddBridge(parent, RailwayPath, river, 0.55f);
        var seaRoute = GetParallelPath(coast, 0, SeaLevel, isClosed: true);
        for (var ship = 0; ship < 9; ship++)
            AddVehicle(parent, (ship % 3 == 0 ? "map_ship" : "sail_boat", ""), ship % 3 == 0 ? 1 : 0.9f, seaRoute,
                ship % 3 == 0 ? 1.9f : 1.1f, seaRoute.Length * ship / 9).IsClosedPath = true;
        AddGulls(parent, -186, 4);
        AddGulls(parent, 158, -34);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-130, -104), (-60, -106), (14, -104),
            (92, -118), (168, -122), (-180, -14), (208, -66), (150, 40), (52, 92), (-70, 76), (-150, 60)])
            MapLandscapeBuilder.AddModel(parent, "map_cloud", new(x, 13, z), x % 40, castsShadow: false).Object.Add<FloatingObjectAnimation>();
    }

    /// <summary>Adds a flock of gulls near the coast. The gulls are half as large as those in the city.</summary>
    static void AddGulls(SceneObject parent, float x, float z) =>
        Gull.AddFlock(new SceneObject("gulls", parent) { LocalPosition = new(x, 0, z), LocalScale = new(0.5f) });

    static void AddTunnel(SceneObject parent, Vector3 end, Vector3 previousPoint) =>
        MapLandscapeBuilder.AddModel(parent, "map_tunnel", end with { Y = 0 }).Object.LocalRotation = Maths.DirectionToRotation(previousPoint - end);

    static void AddTrackLine(SceneObject parent, string name, string colour, float width, float height) => new SceneObject(name, parent).Add<LineView>(line =>
    {
        line.LineWidthMetres = width;
        line.LiesFlatOnGround = true;
        line.Colour = Colour.FromHex(colour);
    }).SetPoints([.. Enumerable.Range(0, 101).Select(step => RailwayPath.GetPoint(step / 100f) with { Y = height })]);

    /// <summary>Returns a path that runs parallel to another one at a distance, on its right-hand side.</summary>
    static Path3D GetParallelPath(Path3D path, float offset, float height, bool isReversed = false, bool isClosed = false)
    {
        var steps = (int)(path.Length / 2);
        var points = new Vector3[steps + 1];
        for (var step = 0; step <= steps; step++)
        {
            var position = path.GetPoint((float)step / steps);
            var next = path.GetPoint((step + 0.5f) / steps);
            var along = next == position ? position - path.GetPoint((step - 0.5f) / steps) : next - position;
            points[step] = position with { Y = height } + Vector3.Normalize(new(-along.Z, 0, along.X)) * offset;
        }

        if (isReversed)
            Array.Reverse(points);
        return new(isClosed ? [.. points, points[0]] : points);
    }

    static PathFollower AddVehicle(SceneObject parent, (string Model, string Skin) vehicle, float scale, Path3D path, float speed, float startDistance) =>
        MapLandscapeBuilder.AddModel(parent, vehicle.Model, Vector3.Zero, scale: scale, skin: vehicle.Skin, castsShadow: scale >= 1, movesConstantly: true)
            .Object.Add<PathFollower>(follower =>
            {
                follower.FollowedPath = path;
                follower.MetresPerSecond = speed;
                follower.StartDistanceOnPath = startDistance;
            });

    /// <summary>Adds a bridge where a path crosses the river.</summary>
    static void AddBridge(SceneObject parent, Path3D path, Path3D river, float width)
    {
        var steps = (int)path.Length;
        var water = Enumerable.Range(0, 100).Select(step => river.GetPoint(step / 100f)).ToArray();
        var crossing = Enumerable.Range(1, steps - 1).MinBy(step =>
            path.GetPoint((float)step / steps) is var place ? water.Min(point => Vector2.DistanceSquared(new(point.X, point.Z), new(place.X, place.Z))) : 0);
        var position = path.GetPoint((float)crossing / steps);
        var next = path.GetPoint((crossing + 1f) / steps);
        var bridge = MapLandscapeBuilder.AddModel(parent, "map_bridge", position with { Y = 0 });
        bridge.Object.LocalRotation = Maths.DirectionToRotation(next with { Y = 0 } - position with { Y = 0 }) * Maths.AnglesToRotation(new(0, 90, 0));
        bridge.Object.LocalScale = new(9, 1, width);
    }
}
