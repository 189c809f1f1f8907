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
    static readonly (string Style, float X, float Z)[] cityHouses =
    [
        ("coast", -126.1f, 22.6f), ("coast", -126.6f, 10.1f), ("desert", -108.6f, 28.5f), ("desert", -87, 47.7f), ("mountain", -90.4f, -7.2f),
        ("desert", -41, 25.8f), ("desert", -64.5f, 45.9f), ("mountain", -31, -8.5f), ("plains", -23.3f, 53.5f), ("south", -19.8f, 75.5f),
        ("south", -34.8f, 64.2f), ("south", 25.7f, 64.5f), ("plains", -6.9f, 25.5f), ("plains", -5.2f, -7.6f), ("lakes", 29.9f, 6.7f),
        ("plains", 12.4f, -49.7f), ("lakes", 34, -35.6f), ("east", 58.6f, -22), ("south", 30, 31.8f), ("south", 58.1f, 27.1f),
        ("lakes", 82, -30.4f), ("lakes", 96.1f, -7.3f), ("lakes", 110.6f, -57.2f), ("east", 130.6f, -8.1f), ("east", 134.2f, -36.2f),
        ("east", 151.8f, -50.8f), ("lakes", 144.9f, -61.5f), ("lakes", 170.5f, -75.6f), ("east", 159.2f, -81.7f), ("lakes", 188.1f, -87.7f),
    ];

    /// <summary>Approximate positions of harbours and beaches. Each is built at the nearest point of the coast.</summary>
    static readonly Vector2[] harbourPositions = [new(166, -25), new(184, -52), new(6, 76), new(-166, -30)],
        beachPositions = [new(-154, 18), new(-148, 28), new(-116, 53), new(-84, 59), new(42, 73), new(98, 92), new(101, 110), new(126, 50), new(140, 26),
            new(60, 66)];

    static readonly (float X, float Z, float AngleInDegrees, float Scale)[] islands =
    [
        (-188, 45, 0, 1), (-201, 36, 80, 0.7f), (-124, 100, 30, 1.1f), (142, 91, 60, 1), (155, 100, 160, 0.75f), (46, 118, 10, 0.9f),
        (228, -24, 110, 1.1f), (-214, -62, 40, 1),
    ];

    /// <summary>Positions of all pins on the map, including positions where a pin is shown only at times.</summary>
    public static Vector2[] PinPositionsOnMap
    {
        get
        {
            var map = GameData.MapPinSettings;
            var pinPositions = map.gameplayPinsData.Select(static pin => pin.pinPosition);

            // pins of some types take one of several positions while they are shown
            var temporaryPositions = map.pinTypesShowLimitData
                .SelectMany(static limit => limit.showLimit)
                .Select(static place => place.fixedPinPosition)
                .Where(static position => position != default);
            return [.. pinPositions, .. temporaryPositions];
        }
    }

    /// <summary>
    /// Starts to load the map's 3D models in the background, while clouds cover the screen. Code that needs a model earlier waits until it is loaded.
    /// </summary>
    public static void PreloadModels()
    {
        var placeModels = GameData.MapPinSettings.gameplayPinsData
            .Select(static pin => $"map_place_{pin.cityPlace}".ToLowerInvariant()).ToHashSet();
        var library = ModelLibrary.Shared;
        Task.Run(() =>
        {
            var usedModels = library.ModelNames.Where(name => IsUsedOnMap(name, placeModels));

            // an empty state stands for the normal look of a model
            library.BuildMeshes(usedModels.Select(static name => (Model: name, State: "")));
        }).Forget();
    }

    /// <summary>Returns whether a 3D model is part of the map.</summary>
    /// <param name="placeModels">The houses behind the signs of the map's pins.</param>
    static bool IsUsedOnMap(string modelName, HashSet<string> placeModels)
    {
        var isPlace = modelName.StartsWith("map_place_", StringComparison.Ordinal);
        if (isPlace)
            return placeModels.Contains(modelName);

        // the landscapes named "map_view…" are only used in pictures
        return modelName.StartsWith("map_", StringComparison.Ordinal) && !modelName.StartsWith("map_view", StringComparison.Ordinal);
    }

    /// <summary>Adds the landscape to an object, with its light, traffic and ambient sound.</summary>
    /// <param name="ambientSoundListener">The object at which the camera looks. Its distance from the coast decides which ambient sound is played.</param>
    public static void BuildLandscape(SceneObject parent, SceneObject ambientSoundListener)
    {
        parent.Add<SceneLighting>(static lighting => lighting.LightingWhileEnabled = daylight);

        // the ground consists of several models that cover the whole map
        foreach (var layer in groundModels)
            AddGround(parent, layer);

        // these ground models also contain paths, for example that of the coast
        var land = AddGround(parent, "map_land");
        var river = AddGround(parent, "map_water").GetPath("river");
        var countryLanes = AddGround(parent, "map_lanes");
        AddCityHouses(parent);
        HillsShape[] hills = [.. hillModels.Select(hill => AddGround(parent, hill).GetHills("hills"))];

        // scenery is placed where no road, water or house is
        var coastOutline = GetOutline(land.GetPath("coast"));
        var highway = MapHighwayBuilder.GetHighwayPath();
        var freeGround = new FreeGroundTracker(coastOutline, hills);
        KeepSceneryAway(freeGround, highway, river, countryLanes);
        PlaceAllScenery(parent, freeGround);
        BuildShore(parent, coastOutline);

        parent.Add<MapAmbientSound>(sound =>
        {
            sound.cameraTarget = ambientSoundListener;
            sound.coastPoints = coastOutline;
        });

        // the "bank" is a path in the water around the land, on which the ships sail
        MapTrafficBuilder.BuildTraffic(new SceneObject("traffic", parent), coast: land.GetPath("bank"), river, highway);
    }

    /// <summary>Adds a model that covers the whole map, and whose coordinates are those of the map.</summary>
    static Model AddGround(SceneObject parent, string modelName) => AddModel(parent, modelName, Vector3.Zero, castsShadow: false).Model;

    static void AddCityHouses(SceneObject parent)
    {
        foreach (var (style, x, z) in cityHouses)
        {
            var hasTallHouses = style is "east" or "lakes";
            AddModel(parent, $"map_homes_{style}", new(x, 0, z), scale: hasTallHouses ? 1 : 1.2f);
        }
    }

    /// <summary>Adds a 3D model to the map. <paramref name="angle"/> turns it by this number of degrees.</summary>
    public static ModelView AddModel(SceneObject parent, string modelName, Vector3 position,
        float angle = 0, float scale = 1, string skin = "", bool castsShadow = true, bool movesConstantly = false)
    {
        var sceneObject = new SceneObject(modelName, parent)
        {
            LocalPosition = position,
            LocalEulerAngles = new(0, angle, 0),
            LocalScale = new(scale),
        };
        return sceneObject.Add<ModelView>(view =>
        {
            view.ModelName = modelName;
            view.SkinName = skin;
            view.CastsShadow = castsShadow;
            view.MovesConstantly = movesConstantly;
        });
    }

    // --- ground without scenery

    /// <summary>Marks the ground of roads, railway, water and houses as occupied, so that no scenery is placed there.</summary>
    static void KeepSceneryAway(FreeGroundTracker freeGround, Path3D highway, Path3D river, Model countryLanes)
    {
        MarkPathOccupied(freeGround, highway, circleDistance: 2, radius: 3);
        MarkPathOccupied(freeGround, river, circleDistance: 2, radius: 4);
        MarkPathOccupied(freeGround, MapTrafficBuilder.RailwayPath, circleDistance: 2, radius: 1.8f);
        foreach (var laneName in countryLanes.PathNames)
            MarkPathOccupied(freeGround, countryLanes.GetPath(laneName), circleDistance: 1.5f, radius: 1);

        foreach (var lake in lakeCircles)
            freeGround.MarkCircleOccupied(lake);
        foreach (var tunnelHill in MapTrafficBuilder.TunnelHills)
            freeGround.MarkCircleOccupied(tunnelHill);

        const float houseGroupRadius = 5.4f;
        foreach (var (_, x, z) in cityHouses)
            freeGround.MarkCircleOccupied(new(x, z, houseGroupRadius));
    }

    /// <summary>Covers a path with occupied circles at regular distances.</summary>
    static void MarkPathOccupied(FreeGroundTracker freeGround, Path3D path, float circleDistance, float radius)
    {
        for (var distance = 0f; distance < path.Length; distance += circleDistance)
        {
            var position = path.GetPoint(distance / path.Length);
            freeGround.MarkCircleOccupied(new(position.X, position.Z, radius));
        }
    }

    // --- coast

    /// <summary>Adds harbours and beaches along the coast, and a lighthouse and islands in the sea.</summary>
    static void BuildShore(SceneObject parent, Vector2[] coastOutline)
    {
        foreach (var position in harbourPositions)
            AddToCoast(parent, "map_harbour", position, coastOutline);

        // the sand lies in front of the coastline, and lower than the land
        foreach (var position in beachPositions)
            AddToCoast(parent, "map_beach", position, coastOutline, seaOffset: 1.2f, height: -0.45f);

        // the lighthouse and the islands stand a little below the surface of the sea
        AddModel(parent, "lighthouse", new(-172, -1.4f, 4), scale: 0.5f);
        foreach (var (x, z, angle, scale) in islands)
            AddModel(parent, "map_island", new(x, -1.35f, z), angle, scale);
    }

    /// <summary>Adds a model at the point of the coast that is nearest to a position. The model faces the sea.</summary>
    /// <param name="seaOffset">Distance from the coastline to the model, in the direction of the sea.</param>
    static void AddToCoast(SceneObject parent, string modelName, Vector2 nearPosition, Vector2[] coastOutline, float seaOffset = 0, float height = 0)
    {
        var (coastPoint, seaDirection) = FindNearestCoast(coastOutline, nearPosition);
        var position = coastPoint + seaDirection * seaOffset;
        var model = AddModel(parent, modelName, new(position.X, height, position.Y));
        model.Object.LocalRotation = Maths.DirectionToRotation(new(seaDirection.X, 0, seaDirection.Y));
    }

    /// <summary>Returns the point of the coast that is nearest to a position, and the direction from there to the sea.</summary>
    static (Vector2 CoastPoint, Vector2 SeaDirection) FindNearestCoast(Vector2[] outline, Vector2 position)
    {
        var index = Enumerable.Range(0, outline.Length).MinBy(point => Vector2.DistanceSquared(outline[point], position));
        var coastPoint = outline[index];
        var previousPoint = outline[(index + outline.Length - 1) % outline.Length];
        var nextPoint = outline[(index + 1) % outline.Length];

        // one of the two directions across the coastline leads to the sea, the other one inland
        var alongCoast = nextPoint - previousPoint;
        var acrossCoast = Vector2.Normalize(new(alongCoast.Y, -alongCoast.X));
        var leadsInland = IsInside(coastPoint + acrossCoast * 2, outline, margin: 0);
        return (coastPoint, leadsInland ? -acrossCoast : acrossCoast);
    }

    // --- outlines of areas

    /// <summary>Returns points on a closed path at regular distances, as seen from above.</summary>
    static Vector2[] GetOutline(Path3D path)
    {
        const int pointCount = 160;
        var outline = new Vector2[pointCount];
        for (var index = 0; index < outline.Length; index++)
        {
            var position = path.GetPoint((float)index / outline.Length);
            outline[index] = new(position.X, position.Z);
        }

        return outline;
    }

    /// <summary>Returns whether a position is inside an outline, and not closer than <paramref name="margin"/> to one of its points.</summary>
    static bool IsInside(Vector2 position, Vector2[] outline, float margin)
    {
        // a position is inside if a line from there to the east crosses the outline an odd number of times
        var isInside = false;
        var previous = outline[^1];
        foreach (var point in outline)
        {
            if (Vector2.DistanceSquared(point, position) < margin * margin)
                return false;

            var edgeCrossesLatitude = (point.Y > position.Y) != (previous.Y > position.Y);
            if (edgeCrossesLatitude)
            {
                var crossingX = (previous.X - point.X) * (position.Y - point.Y) / (previous.Y - point.Y) + point.X;
                if (crossingX > position.X)
                    isInside = !isInside;
            }

            previous = point;
        }

        return isInside;
    }
}
