namespace Vantor;

/// <summary>Builds the highway on the world map, which connects the pins of the main auctions.</summary>
static class MapHighwayBuilder
{
    const float PathPointDistance = 2, RoadPointDistance = 1, RoadHeight = 0.2f, DashSpacing = 4, HouseRadius = 7.6f;
    const int SmoothingPasses = 16;

    /// <summary>Offset from a map pin's position to the highway that connects the pins. It passes in front of the pin's sign.</summary>
    static readonly Vector3 offsetFromPin = new(0, RoadHeight, 3.4f);

    public static TrailLineCreator BuildHighwayAndTrailLine(SceneObject map)
    {
        var path = GetHighwayPath();
        var points = Enumerable.Range(0, (int)(path.Length / RoadPointDistance) + 1)
            .Select(step => path.GetPoint(step * RoadPointDistance / path.Length)).ToArray();
        var trail = new SceneObject("trail", map);
        foreach (var end in (ReadOnlySpan<float>)[0, 1])
            MapLandscapeBuilder.AddModel(trail, "map_road_end", path.GetPoint(end) with { Y = 0 }, castsShadow: false);
        for (var distance = DashSpacing; distance < path.Length - DashSpacing; distance += DashSpacing)
            MapLandscapeBuilder.AddModel(trail, "map_dash", path.GetPoint(distance / path.Length) with { Y = 0.23f }, castsShadow: false).Object.LocalRotation =
                Maths.DirectionToRotation(path.GetPoint((distance + 1) / path.Length) - path.GetPoint(distance / path.Length));
        AddLine("verge", Colour.FromHex("EFE3C2"), 4.6f, 0.16f);
        return trail.Add<TrailLineCreator>(lines =>
        {
            lines.lineRenderer = AddLine("road", Colour.FromHex("6B7280"), 3.2f, 0.2f);
            lines.lineRendererDynamic = AddLine("travelled", Theme.GoldFrame, 1.8f, 0.26f);
            lines.lineRendererDynamic.SetPoints([]);
        });

        LineView AddLine(string name, Colour colour, float width, float height)
        {
            var line = new SceneObject(name, trail).Add<LineView>(view =>
            {
                view.LineWidthMetres = width;
                view.LiesFlatOnGround = true;
                view.Colour = colour;
            });
            line.SetPoints([.. points.Select(point => point with { Y = height })]);
            return line;
        }
    }

    /// <summary>
    /// Returns the path of the highway on the map. It connects the pins of the main auctions in soft curves, always leads eastwards and avoids the houses.
    /// </summary>
    public static Path3D GetHighwayPath()
    {
        var pins = GameData.MapPinSettings.gameplayPinsData;
        Vector3[] stops = [.. pins.Where(static pin => pin.IsMainTrail()).OrderBy(static pin => pin.progressionPinNumber)
            .Select(static pin => new Vector3(pin.pinPosition.X, 0, pin.pinPosition.Y) + offsetFromPin)];
        Vector3[] houses = [.. MapLandscapeBuilder.PinPositionsOnMap.Select(static sign => new Vector3(sign.X, 0, sign.Y) + MapPinFactory.HouseOffsetFromPin)];
        var straight = new Path3D(stops, PathType.CatmullRom);
        var points = Enumerable.Range(0, (int)(straight.Length / PathPointDistance) + 1)
            .Select(step => straight.GetPoint(step * PathPointDistance / straight.Length)).ToArray();
        var segments = Array.ConvertAll(points, point => Math.Clamp(Array.FindLastIndex(stops, stop => stop.X <= point.X), 0, stops.Length - 2));

        // calculates how far each point of the path is moved away from the houses. Points at the map pins aren't moved.
        var offsets = new Vector3[points.Length];
        for (var pass = 0; pass < SmoothingPasses; pass++)
        {
            for (var index = 1; index < points.Length - 1; index++)
            {
                var position = AvoidHouses(points[index] + offsets[index], houses);
                offsets[index] = position with { X = Math.Clamp(position.X, stops[segments[index]].X, stops[segments[index] + 1].X) } - points[index];
            }

            for (var index = 1; index < points.Length - 1; index++)
                offsets[index] = Array.Exists(stops, stop => Vector3.Distance(stop, points[index]) < PathPointDistance) ? Vector3.Zero
                    : (offsets[index - 1] + 2 * offsets[index] + offsets[index + 1]) / 4;
        }

        return new([.. points.Zip(offsets, static (point, offset) => point + offset)], PathType.CatmullRom);
    }

    static Vector3 AvoidHouses(Vector3 point, Vector3[] houses)
    {
        foreach (var house in houses)
            if (point - house is var offset && MathF.Sqrt(offset.X * offset.X + offset.Z * offset.Z) is > 0 and < HouseRadius and var distance)
                point += new Vector3(offset.X, 0, offset.Z) * (HouseRadius / distance - 1);
        return point;
    }
}
