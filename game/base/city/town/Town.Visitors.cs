namespace Vantor;

/// <summary>
/// Adds cars that come from outside the city. Each enters on one road, follows the outermost lane and leaves on the next road, so that it never crosses the
/// cars that circle the blocks.
/// </summary>
public static partial class Town
{
    const float VisitorSpeed = 8, LaneAside = 1.7f;

    /// <param name="roads">The roads in the order in which the outermost lane passes them.</param>
    static void BuildVisitors(SceneObject visitors, Path3[] roads, ModelView bridge)
    {
        var stops = new List<Vector3>(Follow(roads[0], isOut: false));
        for (var index = 0; index < roads.Length; index++)
        {
            var (from, to) = (roads[index], roads[(index + 1) % roads.Length]);
            var (before, after) = (AlongRing(from), AlongRing(to));
            var corner = from.At(0) + before * Vector3.Dot(to.At(0) - from.At(0), before);
            stops.AddRange([from.At(0) + before * 6, corner - before * 6, corner + (after - before) * 1.8f, corner + after * 6, to.At(0) - after * 6]);
            stops.AddRange(Follow(to, isOut: true));
            if (index < roads.Length - 1)
                stops.AddRange(Follow(to, isOut: false));
        }
        for (var index = 0; index < stops.Count; index++)
            stops[index] = stops[index] with { Y = bridge.Meet(new Ray(stops[index] with { Y = 50 }, -Vector3.UnitY)) is { } distance ? 50 - distance : 0.04f };
        var round = new Path3([.. stops]);
        var seconds = round.Length / VisitorSpeed;
        (string Model, string Skin)[] cars = [("car", "white"), ("van", ""), ("car", "yellow"), ("truck", ""), ("car", "blue"), ("bus", ""), ("van", "mail")];
        for (var index = 0; index < cars.Length; index++)
        {
            var car = Put(visitors, cars[index].Model, round.At(0), skin: cars[index].Skin, isRestless: true).Object;
            car.Add<WaitingDriver>(driver => driver.Drive = new PathTween(car, round)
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
    static Vector3 AlongRing(Path3 road)
    {
        var outwards = Vector3.Normalize(road.At(0.01f) - road.At(0));
        return new Vector3(outwards.Z, 0, -outwards.X);
    }

    /// <summary>Returns points on the right lane of a road, from the city to the tunnel or back.</summary>
    static IEnumerable<Vector3> Follow(Path3 road, bool isOut)
    {
        const int Steps = 30;
        for (var step = 1; step <= Steps; step++)
        {
            var share = (isOut ? step : Steps + 1 - step) / (float)Steps;
            var aside = Vector3.Cross(Vector3.Normalize(road.At(share) - road.At(share - 0.01f)), Vector3.UnitY) * LaneAside;
            yield return road.At(share) + (isOut ? aside : -aside);
        }
    }
}
