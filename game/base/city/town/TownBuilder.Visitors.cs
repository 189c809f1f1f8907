namespace Vantor;

/// <summary>
/// Adds cars that come from outside the city. Each enters on one road, follows the outermost lane and leaves on the next road, so that it never crosses the
/// cars that circle the blocks.
/// </summary>
public static partial class TownBuilder
{
    const float VisitorSpeed = 8, LaneAside = 1.7f;

    /// <param name="roads">The roads in the order in which the outermost lane passes them.</param>
    static void BuildVisitors(SceneObject visitors, Path3[] roads, ModelView bridge)
    {
        var stops = new List<Vector3>(GetLanePoints(roads[0], isOut: false));
        for (var index = 0; index < roads.Length; index++)
        {
            var (from, to) = (roads[index], roads[(index + 1) % roads.Length]);
            var (before, after) = (GetRingDirection(from), GetRingDirection(to));
            var corner = from.GetPoint(0) + before * Vector3.Dot(to.GetPoint(0) - from.GetPoint(0), before);
            stops.AddRange(
                [from.GetPoint(0) + before * 6, corner - before * 6, corner + (after - before) * 1.8f, corner + after * 6, to.GetPoint(0) - after * 6]);
            stops.AddRange(GetLanePoints(to, isOut: true));
            if (index < roads.Length - 1)
                stops.AddRange(GetLanePoints(to, isOut: false));
        }
        for (var index = 0; index < stops.Count; index++)
            stops[index] = stops[index] with { Y = bridge.Intersect(new Ray(stops[index] with { Y = 50 }, -Vector3.UnitY)) is { } distance ? 50 - distance
                : 0.04f };
        var round = new Path3([.. stops]);
        var seconds = round.Length / VisitorSpeed;
        (string Model, string Skin)[] cars = [("car", "white"), ("van", ""), ("car", "yellow"), ("truck", ""), ("car", "blue"), ("bus", ""), ("van", "mail")];
        for (var index = 0; index < cars.Length; index++)
        {
            var car = AddModel(visitors, cars[index].Model, round.GetPoint(0), skin: cars[index].Skin, isRestless: true).Object;
            car.Add<TrafficPause>(driver => driver.Movement = new PathTween(car, round)
            {
                Seconds = seconds,
                Delay = -seconds * index / cars.Length,
                Ease = Ease.Linear,
                Loops = -1,
                LookAhead = 3 / round.Length,
            });
        }
    }

    /// <summary>Returns the direction of the outermost lane where it passes the start of a road.</summary>
    static Vector3 GetRingDirection(Path3 road)
    {
        var outwards = Vector3.Normalize(road.GetPoint(0.01f) - road.GetPoint(0));
        return new Vector3(outwards.Z, 0, -outwards.X);
    }

    /// <summary>Returns points on the right lane of a road, from the city to the tunnel or back.</summary>
    static IEnumerable<Vector3> GetLanePoints(Path3 road, bool isOut)
    {
        const int Steps = 30;
        for (var step = 1; step <= Steps; step++)
        {
            var share = (isOut ? step : Steps + 1 - step) / (float)Steps;
            var aside = Vector3.Cross(Vector3.Normalize(road.GetPoint(share) - road.GetPoint(share - 0.01f)), Vector3.UnitY) * LaneAside;
            yield return road.GetPoint(share) + (isOut ? aside : -aside);
        }
    }
}
