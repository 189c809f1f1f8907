namespace Vantor;

/// <summary>Builds the highway on the world map, which connects the pins of the main auctions.</summary>
static class MapHighwayBuilder
{
    const float PathPointDistance = 2, RoadPointDistance = 1, RoadHeight = 0.2f, DashSpacing = 4;

    /// <summary>Minimum distance between the middle of the highway and the middle of a house, in metres.</summary>
    const float HouseRadius = 7.6f;
    const int SmoothingPasses = 16;

    /// <summary>Offset from a map pin's position to the highway that connects the pins. It passes in front of the pin's sign.</summary>
    static readonly Vector3 offsetFromPin = new(0, RoadHeight, 3.4f);

    /// <summary>Builds the highway, and on it the golden line that shows the player's progress.</summary>
    public static TrailLineCreator BuildHighwayAndTrailLine(SceneObject map)
    {
        var path = GetHighwayPath();
        var trail = new SceneObject("trail", map);
        AddRoadModels(trail, path);

        // the lines lie on top of each other, so each one is a little higher than the one before
        var points = GetPointsOnPath(path, RoadPointDistance);
        AddLine(trail, points, "verge", Colour.FromHex("EFE3C2"), width: 4.6f, heightAboveGround: 0.16f);
        return trail.Add<TrailLineCreator>(trailLine =>
        {
            trailLine.lineRenderer = AddLine(trail, points, "road", Colour.FromHex("6B7280"), width: 3.2f, heightAboveGround: 0.2f);

            // the golden line has no points at first. TrailLineCreator extends it to the pin that the player has reached
            trailLine.lineRendererDynamic = AddLine(trail, points, "travelled", Theme.GoldFrame, width: 1.8f, heightAboveGround: 0.26f);
            trailLine.lineRendererDynamic.SetPoints([]);
        });
    }

    /// <summary>Adds the round ends of the road and the dashes in its middle.</summary>
    static void AddRoadModels(SceneObject trail, Path3D path)
    {
        AddRoadEnd(path.GetPoint(0));
        AddRoadEnd(path.GetPoint(1));

        for (var distance = DashSpacing; distance < path.Length - DashSpacing; distance += DashSpacing)
        {
            var position = path.GetPoint(distance / path.Length);
            var nextPosition = path.GetPoint((distance + 1) / path.Length);
            var dash = MapLandscapeBuilder.AddModel(trail, "map_dash", position with { Y = 0.23f }, castsShadow: false);
            dash.Object.LocalRotation = Maths.DirectionToRotation(nextPosition - position);
        }

        void AddRoadEnd(Vector3 position) => MapLandscapeBuilder.AddModel(trail, "map_road_end", position with { Y = 0 }, castsShadow: false);
    }

    static LineView AddLine(SceneObject trail, Vector3[] points, string name, Colour colour, float width, float heightAboveGround)
    {
        var line = new SceneObject(name, trail).Add<LineView>(view =>
        {
            view.LineWidthMetres = width;
            view.LiesFlatOnGround = true;
            view.Colour = colour;
        });
        line.SetPoints([.. points.Select(point => point with { Y = heightAboveGround })]);
        return line;
    }

    /// <summary>Returns points on a path at regular distances, which are given in metres.</summary>
    static Vector3[] GetPointsOnPath(Path3D path, float pointDistance)
    {
        var points = new Vector3[(int)(path.Length / pointDistance) + 1];
        for (var index = 0; index < points.Length; index++)
            points[index] = path.GetPoint(index * pointDistance / path.Length);
        return points;
    }

    /// <summary>
    /// Returns the path of the highway on the map. It connects the pins of the main auctions in soft curves, always leads eastwards and avoids the houses.
    /// </summary>
    public static Path3D GetHighwayPath()
    {
        var mainPins = GameData.MapPinSettings.gameplayPinsData.Where(static pin => pin.IsMainTrail()).OrderBy(static pin => pin.progressionPinNumber);
        Vector3[] stops = [.. mainPins.Select(static pin => GetScenePosition(pin.pinPosition) + offsetFromPin)];
        Vector3[] houses = [.. MapLandscapeBuilder.PinPositionsOnMap.Select(static pin => GetScenePosition(pin) + MapPinFactory.HouseOffsetFromPin)];

        // moves the points of the direct path, which can lead through houses
        var directPath = new Path3D(stops, PathType.CatmullRom);
        var points = GetPointsOnPath(directPath, PathPointDistance);
        var offsets = CalculateDetours(points, stops, houses);
        return new([.. points.Zip(offsets, static (point, offset) => point + offset)], PathType.CatmullRom);
    }

    /// <summary>Converts a position on the map, where Y increases to the south, to a position on the ground of the 3D scene.</summary>
    static Vector3 GetScenePosition(Vector2 mapPosition) => new(mapPosition.X, 0, mapPosition.Y);

    /// <summary>Returns how far each point of a path must be moved so that the path avoids the houses. Points at the stops aren't moved.</summary>
    /// <param name="stops">The points at the map's pins, through which the path must lead, from west to east.</param>
    static Vector3[] CalculateDetours(Vector3[] points, Vector3[] stops, Vector3[] houses)
    {
        var neighbouringStops = Array.ConvertAll(points, point => FindNeighbouringStops(point, stops));

        // moves the points away from the houses and then makes the curve softer, again and again
        var offsets = new Vector3[points.Length];
        for (var pass = 0; pass < SmoothingPasses; pass++)
        {
            for (var index = 1; index < points.Length - 1; index++)
            {
                var position = AvoidHouses(points[index] + offsets[index], houses);

                // keeps the point between its two stops, so that the road always leads eastwards
                var (previousStop, nextStop) = neighbouringStops[index];
                position.X = Math.Clamp(position.X, previousStop.X, nextStop.X);
                offsets[index] = position - points[index];
            }

            SmoothOffsets(offsets, points, stops);
        }

        return offsets;
    }

    /// <summary>Returns the last stop before a point of the path, and the next one after it.</summary>
    static (Vector3 Previous, Vector3 Next) FindNeighbouringStops(Vector3 point, Vector3[] stops)
    {
        var lastStopBefore = Array.FindLastIndex(stops, stop => stop.X <= point.X);
        var index = Math.Clamp(lastStopBefore, 0, stops.Length - 2);
        return (stops[index], stops[index + 1]);
    }

    /// <summary>Makes the curve of a path softer: the offset of each point becomes more similar to those of its neighbours.</summary>
    /// <param name="offsets">How far each point is moved from its original position.</param>
    /// <param name="stops">The points at the map's pins, through which the path must lead.</param>
    static void SmoothOffsets(Vector3[] offsets, Vector3[] points, Vector3[] stops)
    {
        for (var index = 1; index < points.Length - 1; index++)
        {
            var point = points[index];
            var isAtStop = Array.Exists(stops, stop => Vector3.Distance(stop, point) < PathPointDistance);
            if (isAtStop)
            {
                // this point stays where it is, so that the path leads through the stop
                offsets[index] = Vector3.Zero;
                continue;
            }

            // the weighted average of three offsets, in which the point's own offset counts twice
            offsets[index] = (offsets[index - 1] + 2 * offsets[index] + offsets[index + 1]) / 4;
        }
    }

    /// <summary>Moves a point away from each house to which it is too close.</summary>
    static Vector3 AvoidHouses(Vector3 point, Vector3[] houses)
    {
        foreach (var house in houses)
        {
            var fromHouse = point - house;
            var distance = MathF.Sqrt(fromHouse.X * fromHouse.X + fromHouse.Z * fromHouse.Z);
            if (distance is > 0 and < HouseRadius)
            {
                // moves the point to the edge of a circle around the house
                var missingFraction = HouseRadius / distance - 1;
                point += new Vector3(fromHouse.X, 0, fromHouse.Z) * missingFraction;
            }
        }

        return point;
    }
}
