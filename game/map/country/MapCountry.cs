namespace Vantor;

/// <summary>The small toy country on which the pins stand: coasts, deserts, mountains, wheat and lakes, with tiny towns, ships and a train.</summary>
static partial class MapCountry
{
    /// <summary>How far from a sign nothing else stands, and how much farther before it: tall things there would hide it.</summary>
    const float Beside = 8.5f, Before = 9, Behind = 14;

    static readonly Lighting light = Lighting.Day with
    {
        SunDirection = Vector3.Normalize(new(-0.62f, 0.86f, 0.5f)),
        SunColour = Colour.FromHex("FFF1D0"),
        SunStrength = 1.16f,
        Zenith = Colour.FromHex("7CC4EE"),
        Horizon = Colour.FromHex("E4F4FB"),
        HazeFrom = 230,
        HazeTo = 900,
    };

    /// <param name="camera">What it looks at decides what is heard.</param>
    public static void Build(SceneObject land, SceneObject camera)
    {
        land.Add<Air>(static air => air.Lighting = light);
        Put(land, "map_sea", Vector3.Zero, castsShadow: false);
        var ground = Put(land, "map_land", Vector3.Zero, castsShadow: false).Model;
        var water = Put(land, "map_water", Vector3.Zero, castsShadow: false).Model;
        var (coast, river) = (ground.GetWay("coast"), water.GetWay("river"));
        List<Vector3> taken = [.. Along(MapTrail.GetWay(), 4, 4), .. Along(river, 4, 5), .. lakes];
        BuildHomes(land, taken);
        var outline = Outline(coast);
        PlantLand(land, outline, taken, new Random(21));
        land.Add<MapAir>(air =>
        {
            air.camera = camera;
            air.coast = outline;
        });
        BuildTraffic(land, coast, river);
    }

    static ModelView Put(SceneObject parent, string model, Vector3 at, float turn = 0, float scale = 1, string skin = "", bool castsShadow = true, bool isRestless = false) =>
        new SceneObject(model, parent) { LocalPosition = at, LocalAngles = new(0, turn, 0), LocalScale = new(scale) }.Add<ModelView>(view =>
        {
            view.ModelName = model;
            view.Skin = skin;
            view.CastsShadow = castsShadow;
            view.IsRestless = isRestless;
        });

    /// <summary>Circles along a way: x, z and how far around.</summary>
    static IEnumerable<Vector3> Along(Path3 way, float step, float reach)
    {
        for (var at = 0f; at < way.Length; at += step)
            yield return way.At(at / way.Length) is var place ? new(place.X, place.Z, reach) : default;
    }

    static Vector2[] Outline(Path3 way) => [.. Enumerable.Range(0, 160).Select(step => way.At(step / 160f)).Select(static place => new Vector2(place.X, place.Z))];

    /// <summary>Whether a tall thing can stand at a place without hiding a sign or standing on something.</summary>
    static bool IsFree(Vector2 place, float size, List<Vector3> taken)
    {
        foreach (var one in taken)
            if (Vector2.DistanceSquared(new(one.X, one.Y), place) < (one.Z + size) * (one.Z + size))
                return false;
        foreach (var pin in Containers.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData)
            if (MathF.Abs(place.X - pin.pinPosition.X) < Beside + size && place.Y - pin.pinPosition.Y is var south && south > -Behind - size && south < Before + size * 2)
                return false;
        return true;
    }

    static bool IsInside(Vector2 place, Vector2[] outline, float margin)
    {
        var isInside = false;
        for (var (index, last) = (0, outline.Length - 1); index < outline.Length; last = index++)
        {
            var (a, b) = (outline[index], outline[last]);
            if (Vector2.DistanceSquared(a, place) < margin * margin)
                return false;
            if (a.Y > place.Y != b.Y > place.Y && place.X < (b.X - a.X) * (place.Y - a.Y) / (b.Y - a.Y) + a.X)
                isInside = !isInside;
        }
        return isInside;
    }
}
