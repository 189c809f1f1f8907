namespace Vantor;

/// <summary>Builds the 3D landscape of the world map: coasts, deserts, mountains, fields and lakes, with small towns, ships and a train.</summary>
static partial class MapLandscapeBuilder
{
    static readonly Lighting daylight = Lighting.Daylight with
    {
        SunDirection = Vector3.Normalize(new(-0.74f, 0.8f, 0.42f)),
        SunColour = Colour.FromHex("FFF1D0"),
        SunStrength = 1.2f,
        CloudStrength = 0.28f,
        ZenithColour = Colour.FromHex("7CC4EE"),
        HorizonColour = Colour.FromHex("E4F4FB"),
        HazeStart = 230,
        HazeEnd = 900,
    };

    /// <summary>Names of the flat ground models, from the lowest layer to the highest.</summary>
    static readonly string[] groundModels = ["map_sea", "map_land_west", "map_land_middle", "map_land_east", "map_land_glades"];

    static readonly string[] hillModels = ["map_hills_lawn", "map_hills_dune", "map_hills_wood", "map_hills_snow", "map_hills_straw"];

    /// <summary>
    /// The groups of houses for the thirty cities, in the order of <see cref="CityLocation"/>. Each has the building style of its region and a position.
    /// </summary>
    static readonly (string Manner, float X, float Z)[] cityHouses =
    [
        ("coast", -126.1f, 22.6f), ("coast", -126.6f, 10.1f), ("desert", -108.6f, 28.5f), ("desert", -87, 47.7f), ("mountain", -90.4f, -7.2f),
        ("desert", -41, 25.8f), ("desert", -64.5f, 45.9f), ("mountain", -31, -8.5f), ("plains", -23.3f, 53.5f), ("south", -19.8f, 75.5f),
        ("south", -34.8f, 64.2f), ("south", 25.7f, 64.5f), ("plains", -6.9f, 25.5f), ("plains", -5.2f, -7.6f), ("lakes", 29.9f, 6.7f),
        ("plains", 12.4f, -49.7f), ("lakes", 34, -35.6f), ("east", 58.6f, -22), ("south", 30, 31.8f), ("south", 58.1f, 27.1f),
        ("lakes", 82, -30.4f), ("lakes", 96.1f, -7.3f), ("lakes", 110.6f, -57.2f), ("east", 130.6f, -8.1f), ("east", 134.2f, -36.2f),
        ("east", 151.8f, -50.8f), ("lakes", 144.9f, -61.5f), ("lakes", 170.5f, -75.6f), ("east", 159.2f, -81.7f), ("lakes", 188.1f, -87.7f),
    ];

    /// <summary>Positions of all pins on the map, including positions where a pin is shown only at times.</summary>
    public static Vector2[] PinPositionsOnMap => DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data is var map
        ? [.. map.gameplayPinsData.Select(static pin => pin.pinPosition), .. map.pinTypesShowLimitData.SelectMany(static limit => limit.showLimit)
            .Where(static place => place.fixedPinPosition != default).Select(static place => place.fixedPinPosition)] : [];

    /// <summary>
    /// Starts to load the map's 3D models in the background, while clouds cover the screen. Code that needs a model earlier waits until it is loaded.
    /// </summary>
    public static void PreloadModels()
    {
        var usedPlaces = DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .Select(static pin => $"map_place_{pin.cityPlace}".ToLowerInvariant()).ToHashSet();
        var models = ModelLibrary.Shared;
        Task.Run(() => models.BuildMeshes(models.ModelNames.Where(name => name.StartsWith("map_", StringComparison.Ordinal)
            && !name.StartsWith("map_view", StringComparison.Ordinal)
            && (!name.StartsWith("map_place_", StringComparison.Ordinal) || usedPlaces.Contains(name))).Select(static name => (name, "")))).Forget();
    }

    /// <param name="ambientSoundListener">The object at which the camera looks. Its distance from the coast decides which ambient sound is played.</param>
    public static void BuildLandscape(SceneObject parent, SceneObject ambientSoundListener)
    {
        parent.Add<SceneLighting>(static lighting => lighting.LightingWhileEnabled = daylight);
        foreach (var layer in groundModels)
            AddModel(parent, layer, Vector3.Zero, castsShadow: false);
        var landModel = AddModel(parent, "map_land", Vector3.Zero, castsShadow: false).Model;
        var river = AddModel(parent, "map_water", Vector3.Zero, castsShadow: false).Model.GetPath("river");
        var lanesModel = AddModel(parent, "map_lanes", Vector3.Zero, castsShadow: false).Model;
        var trail = MapHighwayBuilder.GetHighwayPath();
        foreach (var (style, x, z) in cityHouses)
            AddModel(parent, $"map_homes_{style}", new(x, 0, z), scale: style is "east" or "lakes" ? 1 : 1.2f);
        var outline = GetOutline(landModel.GetPath("coast"));
        var freeGround = new FreeGroundTracker(outline,
            [.. hillModels.Select(hill => AddModel(parent, hill, Vector3.Zero, castsShadow: false).Model.GetHills("hills"))]);
        foreach (var circle in (IEnumerable<Vector3>)
            [.. GetCirclesAlong(trail, 2, 3), .. GetCirclesAlong(river, 2, 4), .. GetCirclesAlong(MapTrafficBuilder.RailwayPath, 2, 1.8f),
                .. lanesModel.PathNames.SelectMany(laneName => GetCirclesAlong(lanesModel.GetPath(laneName), 1.5f, 1)), .. lakeCircles,
                .. MapTrafficBuilder.TunnelHillCentresAndRadii, .. cityHouses.Select(static houses => new Vector3(houses.X, houses.Z, 5.4f))])
            freeGround.MarkCircleOccupied(circle);
        PlaceScenery(parent, freeGround);
        BuildShore(parent, outline);
        parent.Add<MapAmbientSound>(sound =>
        {
            sound.cameraTarget = ambientSoundListener;
            sound.coastPoints = outline;
        });
        MapTrafficBuilder.BuildTraffic(new SceneObject("traffic", parent), landModel.GetPath("bank"), river, trail);
    }

    public static ModelView AddModel(SceneObject parent, string modelName, Vector3 position,
        float angle = 0, float scale = 1, string skin = "", bool castsShadow = true, bool movesConstantly = false) =>
        new SceneObject(modelName, parent) { LocalPosition = position, LocalEulerAngles = new(0, angle, 0), LocalScale = new(scale) }.Add<ModelView>(view =>
        {
            view.ModelName = modelName;
            view.SkinName = skin;
            view.CastsShadow = castsShadow;
            view.MovesConstantly = movesConstantly;
        });

    /// <summary>Returns circles at regular distances along a path. X and Y of a circle are its position on the map, Z is its radius.</summary>
    static IEnumerable<Vector3> GetCirclesAlong(Path3D path, float spacing, float radius)
    {
        for (var distance = 0f; distance < path.Length; distance += spacing)
            yield return path.GetPoint(distance / path.Length) is var position ? new(position.X, position.Z, radius) : default;
    }

    static Vector2[] GetOutline(Path3D path) =>
        [.. Enumerable.Range(0, 160).Select(step => path.GetPoint(step / 160f)).Select(static position => new Vector2(position.X, position.Z))];

    /// <summary>Adds harbours and beaches along the coast, and a lighthouse and islands in the sea.</summary>
    static void BuildShore(SceneObject parent, Vector2[] outline)
    {
        foreach (var (model, x, z, seaOffset) in (ReadOnlySpan<(string, float, float, float)>)
            [("map_harbour", 166, -25, 0), ("map_harbour", 184, -52, 0), ("map_harbour", 6, 76, 0), ("map_harbour", -166, -30, 0),
                ("map_beach", -154, 18, 1.2f), ("map_beach", -148, 28, 1.2f), ("map_beach", -116, 53, 1.2f),
                ("map_beach", -84, 59, 1.2f), ("map_beach", 42, 73, 1.2f), ("map_beach", 98, 92, 1.2f), ("map_beach", 101, 110, 1.2f),
                ("map_beach", 126, 50, 1.2f), ("map_beach", 140, 26, 1.2f), ("map_beach", 60, 66, 1.2f)])
        {
            var (shore, outwards) = FindNearestShore(outline, new(x, z));
            var position = new Vector3(shore.X + outwards.X * seaOffset, seaOffset > 0 ? -0.45f : 0, shore.Y + outwards.Y * seaOffset);
            AddModel(parent, model, position).Object.LocalRotation =
                Maths.DirectionToRotation(new(outwards.X, 0, outwards.Y));
        }
        AddModel(parent, "lighthouse", new(-172, -1.4f, 4), scale: 0.5f);
        foreach (var (x, z, angle, scale) in (ReadOnlySpan<(float, float, float, float)>)[(-188, 45, 0, 1), (-201, 36, 80, 0.7f),
            (-124, 100, 30, 1.1f), (142, 91, 60, 1), (155, 100, 160, 0.75f), (46, 118, 10, 0.9f), (228, -24, 110, 1.1f), (-214, -62, 40, 1)])
            AddModel(parent, "map_island", new(x, -1.35f, z), angle, scale);
    }

    static (Vector2 Place, Vector2 Outwards) FindNearestShore(Vector2[] outline, Vector2 position)
    {
        var index = Enumerable.Range(0, outline.Length).MinBy(point => Vector2.DistanceSquared(outline[point], position));
        var direction = outline[(index + 1) % outline.Length] - outline[(index + outline.Length - 1) % outline.Length];
        var outwards = Vector2.Normalize(new(direction.Y, -direction.X));
        return (outline[index], IsInside(outline[index] + outwards * 2, outline, 0) ? -outwards : outwards);
    }

    static bool IsInside(Vector2 position, Vector2[] outline, float margin)
    {
        var isInside = false;
        for (var (index, last) = (0, outline.Length - 1); index < outline.Length; last = index++)
        {
            var a = outline[index];
            var b = outline[last];
            if (Vector2.DistanceSquared(a, position) < margin * margin)
                return false;

            if (a.Y > position.Y != b.Y > position.Y && position.X < (b.X - a.X) * (position.Y - a.Y) / (b.Y - a.Y) + a.X)
                isInside = !isInside;
        }

        return isInside;
    }
}
