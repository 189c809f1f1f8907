namespace Vantor;

/// <summary>
/// Adds cars that drive into the city and out again. In the city, they use the outer lane of the road around it, because the city's own cars use only the inner
/// lane.
/// </summary>
public static partial class CityModelBuilder
{
    const float VisitorSpeed = 8, LaneOffset = 1.7f;

    /// <param name="roads">The roads that lead into the city, in the order in which cars pass them on the road around the city.</param>
    static void BuildThroughTraffic(SceneObject visitors, Path3D[] roads, ModelView bridge)
    {
        var points = new List<Vector3>(GetLanePoints(roads[0], leavesCity: false));
        for (var index = 0; index < roads.Length; index++)
        {
            var from = roads[index];
            var to = roads[(index + 1) % roads.Length];
            var before = GetOuterLaneDirection(from);
            var after = GetOuterLaneDirection(to);
            var corner = from.GetPoint(0) + before * Vector3.Dot(to.GetPoint(0) - from.GetPoint(0), before);
            points.AddRange(
                [from.GetPoint(0) + before * 6, corner - before * 6, corner + (after - before) * 1.8f, corner + after * 6, to.GetPoint(0) - after * 6]);
            points.AddRange(GetLanePoints(to, leavesCity: true));
            if (index < roads.Length - 1)
                points.AddRange(GetLanePoints(to, leavesCity: false));
        }

        for (var index = 0; index < points.Count; index++)
            points[index] = points[index] with
            {
                Y = bridge.FindHitDistance(new Ray(points[index] with { Y = 50 }, -Vector3.UnitY)) is { } distance
                    ? 50 - distance
                    : 0.04f,
            };
        var path = new Path3D([.. points]);
        var seconds = path.Length / VisitorSpeed;
        (string Model, string Skin)[] cars = [("car", "white"), ("van", ""), ("car", "yellow"), ("truck", ""), ("car", "blue"), ("bus", ""), ("van", "mail")];
        for (var index = 0; index < cars.Length; index++)
        {
            var car = AddModel(visitors, cars[index].Model, path.GetPoint(0), skin: cars[index].Skin, movesConstantly: true).Object;
            car.Add<CarMovementPauser>(driver => driver.CarMovement = new PathTween(car, path)
            {
                Seconds = seconds,
                DelaySeconds = -seconds * index / cars.Length,
                Ease = Ease.Linear,
                LoopCount = -1,
                LookAheadPathFraction = 3 / path.Length,
            });
        }
    }

    /// <summary>Returns the direction in which cars drive around the city after they have entered it on this road.</summary>
    static Vector3 GetOuterLaneDirection(Path3D road)
    {
        var outwards = Vector3.Normalize(road.GetPoint(0.01f) - road.GetPoint(0));
        return new Vector3(outwards.Z, 0, -outwards.X);
    }

    /// <summary>Returns points along the right-hand lane of this road, in the direction in which cars leave or enter the city.</summary>
    static IEnumerable<Vector3> GetLanePoints(Path3D road, bool leavesCity)
    {
        const int Steps = 30;
        for (var step = 1; step <= Steps; step++)
        {
            var progress = (leavesCity ? step : Steps + 1 - step) / (float)Steps;
            var laneOffset = Vector3.Cross(Vector3.Normalize(road.GetPoint(progress) - road.GetPoint(progress - 0.01f)), Vector3.UnitY) * LaneOffset;
            yield return road.GetPoint(progress) + (leavesCity ? laneOffset : -laneOffset);
        }
    }
}
