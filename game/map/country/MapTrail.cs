namespace Vantor;

/// <summary>Builds the highway from stop to stop.</summary>
static class MapTrail
{
    const float StepLength = 2, RoadStep = 1, RoadHeight = 0.2f, DashEvery = 4, HouseReach = 7.6f;
    const int Rounds = 16;

    /// <summary>It passes before the signs.</summary>
    static readonly Vector3 beforeSign = new(0, RoadHeight, 3.4f);

    public static TrailLineCreator Build(SceneObject country)
    {
        var way = GetWay();
        var points = Enumerable.Range(0, (int)(way.Length / RoadStep) + 1).Select(step => way.At(step * RoadStep / way.Length)).ToArray();
        var trail = new SceneObject("trail", country);
        foreach (var end in (ReadOnlySpan<float>)[0, 1])
            MapCountry.Put(trail, "map_road_end", way.At(end) with { Y = 0 }, castsShadow: false);
        for (var at = DashEvery; at < way.Length - DashEvery; at += DashEvery)
            MapCountry.Put(trail, "map_dash", way.At(at / way.Length) with { Y = 0.23f }, castsShadow: false).Object.LocalRotation = Maths.LookAlong(way.At((at + 1) / way.Length) - way.At(at / way.Length));
        Line("verge", Colour.FromHex("EFE3C2"), 4.6f, 0.16f);
        return trail.Add<TrailLineCreator>(lines =>
        {
            lines.lineRenderer = Line("road", Colour.FromHex("6B7280"), 3.2f, 0.2f);
            lines.lineRendererDynamic = Line("travelled", Theme.GoldRim, 1.8f, 0.26f);
            lines.lineRendererDynamic.SetPoints([]);
        });

        LineView Line(string name, Colour colour, float width, float height)
        {
            var line = new SceneObject(name, trail).Add<LineView>(view =>
            {
                view.Width = width;
                view.IsFlat = true;
                view.Colour = colour;
            });
            line.SetPoints([.. points.Select(point => point with { Y = height })]);
            return line;
        }
    }

    /// <summary>Through all main stops, in soft curves that never lead back and go around the houses.</summary>
    public static Path3 GetWay()
    {
        var pins = Containers.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData;
        Vector3[] stops = [.. pins.Where(static pin => pin.IsMainTrail()).OrderBy(static pin => pin.progressionPinNumber)
            .Select(static pin => new Vector3(pin.pinPosition.X, 0, pin.pinPosition.Y) + beforeSign)];
        Vector3[] houses = [.. MapCountry.SignPlaces.Select(static place => new Vector3(place.X, 0, place.Y) + GameplayPins.HousePlace)];
        var straight = new Path3(stops, PathType.CatmullRom);
        var points = Enumerable.Range(0, (int)(straight.Length / StepLength) + 1).Select(step => straight.At(step * StepLength / straight.Length)).ToArray();
        var legs = Array.ConvertAll(points, point => Math.Clamp(Array.FindLastIndex(stops, stop => stop.X <= point.X), 0, stops.Length - 2));
        // how far each point makes way; the stops stay where they are
        var aside = new Vector3[points.Length];
        for (var round = 0; round < Rounds; round++)
        {
            for (var index = 1; index < points.Length - 1; index++)
            {
                var place = GoAround(points[index] + aside[index], houses);
                aside[index] = place with { X = Math.Clamp(place.X, stops[legs[index]].X, stops[legs[index] + 1].X) } - points[index];
            }
            for (var index = 1; index < points.Length - 1; index++)
                aside[index] = Array.Exists(stops, stop => Vector3.Distance(stop, points[index]) < StepLength) ? Vector3.Zero : (aside[index - 1] + 2 * aside[index] + aside[index + 1]) / 4;
        }
        return new([.. points.Zip(aside, static (point, way) => point + way)], PathType.CatmullRom);
    }

    static Vector3 GoAround(Vector3 point, Vector3[] houses)
    {
        foreach (var house in houses)
            if (point - house is var way && MathF.Sqrt(way.X * way.X + way.Z * way.Z) is > 0 and < HouseReach and var distance)
                point += new Vector3(way.X, 0, way.Z) * (HouseReach / distance - 1);
        return point;
    }
}
