namespace Vantor;

/// <summary>Adds the light, weather, objects and people that belong to a skin of the city. For example, the winter skin has snow and skaters.</summary>
public sealed class CitySkinEffects : Component
{
    const string WinterSkin = "skin_winter_town", AutumnSkin = "skin_autumn_town", LanternSkin = "skin_lantern_town";

    /// <summary>The height in metres from which snow and leaves fall.</summary>
    const float SnowHeight = 17;

    /// <summary>The height in metres from which paper lanterns rise.</summary>
    const float LanternHeight = 5;

    /// <summary>The position of snow, leaves or lanterns between the camera (0) and the point on the ground that the camera looks at (1).</summary>
    const float WeatherDistance = 0.86f;

    // skaters move along an ellipse on the pond; half its width and half its depth, in metres
    const float SkatingHalfWidth = 2.5f, SkatingHalfDepth = 1.9f;

    /// <summary>How far a skater moves on the ellipse in one second, in radians.</summary>
    const float SkatingSpeed = 0.62f;

    static readonly ParticleStyle
        snow = new()
        {
            ModelName = "snow_flake", ParticlesPerSecond = 26, MaxParticleCount = 170, LifetimeSeconds = 6.5f, StartArea = new(74, 8, 66),
            Speed = new(0.5f, -2.6f, 0.2f), SpeedSpread = new(0.5f, 0.4f, 0.5f), SizeOverTime = new(1, 1, 1),
        },
        leaves = new()
        {
            ModelName = "falling_leaf", ParticlesPerSecond = 9, MaxParticleCount = 64, LifetimeSeconds = 7, StartArea = new(74, 10, 66),
            Speed = new(1.5f, -1.9f, 0.4f), SpeedSpread = new(0.9f, 0.5f, 0.9f), SizeOverTime = new(1, 1, 1), MaxTumbleDegreesPerSecond = 150,
        },
        lanterns = new()
        {
            ModelName = "sky_lantern", ParticlesPerSecond = 3.4f, MaxParticleCount = 44, LifetimeSeconds = 12, StartArea = new(78, 6, 70),
            Speed = new(0.5f, 1.1f, 0.3f), SpeedSpread = new(0.4f, 0.3f, 0.4f), SizeOverTime = new(0.4f, 1.1f, 0.7f),
        };

    static readonly Lighting
        winterLight = Lighting.Daylight with
        {
            SunColour = Colour.FromHex("FFF6EA"),
            SunStrength = 1.08f,
            SkyColour = Colour.FromHex("C9DAF5"),
            ZenithColour = Colour.FromHex("8FBBE0"),
            HorizonColour = Colour.FromHex("EEF5FA"),
            HazeStart = 190,
            SnowStrength = 0.85f,
        },
        autumnLight = Lighting.Daylight with
        {
            SunDirection = Vector3.Normalize(new(-1, 0.62f, 0.15f)),
            SunColour = Colour.FromHex("FFE0AE"),
            SunStrength = 1.4f,
            HorizonColour = Colour.FromHex("F6E6CC"),
        },
        eveningLight = Lighting.Daylight with
        {
            SunDirection = Vector3.Normalize(new(-1, 0.42f, 0.2f)),
            SunColour = Colour.FromHex("FF9A66"),
            SunStrength = 0.95f,
            SkyColour = Colour.FromHex("7C8CE0"),
            SkyStrength = 0.56f,
            GroundColour = Colour.FromHex("8C84B4"),
            ZenithColour = Colour.FromHex("34408C"),
            HorizonColour = Colour.FromHex("D98A8C"),
            HazeStart = 240,
            CloudStrength = 0,
        };

    /// <summary>The skaters on the pond. The start angle, in radians, is where each one begins on the ellipse.</summary>
    readonly List<(SceneObject Skater, float StartAngle)> skaters = [];

    /// <summary>Strings of paper lanterns across the streets.</summary>
    readonly List<SceneObject> lanternLines = [];

    /// <summary>Falling snow, falling leaves or rising paper lanterns.</summary>
    ParticleEffect? weather;
    Vector3 pondCentre;

    static Vector3 ParkCentre => CityModelBuilder.GetBlockCentre(1, 1);

    static Vector3 SquareCentre => CityModelBuilder.GetBlockCentre(2, 2);

    /// <summary>Returns whether the skin also changes how buildings look, for example by lighting their windows.</summary>
    public static bool ChangesBuildings(string skinId) => skinId is WinterSkin or LanternSkin;

    /// <summary>Creates the effects of a skin in the city. Returns null if the city has no skin, or if the skin has no effects.</summary>
    /// <param name="skinId">The id of the skin; empty if the city has none.</param>
    public static CitySkinEffects? Create(string skinId, SceneObject parent) => skinId switch
    {
        WinterSkin => BuildEffects(parent, winterLight, static effects => effects.AddWinterEffects()),
        AutumnSkin => BuildEffects(parent, autumnLight, static effects => effects.AddAutumnEffects()),
        LanternSkin => BuildEffects(parent, eveningLight, static effects => effects.AddLanternEffects()),
        _ => null,
    };

    static CitySkinEffects BuildEffects(SceneObject parent, Lighting light, Action<CitySkinEffects> addEffects)
    {
        var effectsObject = new SceneObject("look of the town", parent);
        effectsObject.Add<SceneLighting>(sceneLighting => sceneLighting.LightingWhileEnabled = light);
        return effectsObject.Add<CitySkinEffects>(addEffects);
    }

    public void Remove() => Object.Destroy();

    SceneObject AddModel(string model, Vector3 position, float angle = 0, float scale = 1, string skin = "")
    {
        var modelObject = new SceneObject(model, Object)
        {
            LocalPosition = position,
            LocalEulerAngles = new(0, angle, 0),
            LocalScale = new(scale),
        };
        modelObject.Add<ModelView>(view =>
        {
            view.ModelName = model;
            view.SkinName = skin;
            view.MovesConstantly = true;
        });
        return modelObject;
    }

    void AddWeather(ParticleStyle style, float height)
    {
        var weatherObject = new SceneObject("weather", Object) { Position = new(0, height, 0) };
        weather = weatherObject.Add<ParticleEffect>(particles => particles.Style = style);
    }

    /// <summary>Adds snow, people who skate on the pond in the park, and snowmen.</summary>
    void AddWinterEffects()
    {
        AddWeather(snow, SnowHeight);

        // the skaters follow each other around the pond at equal distances
        pondCentre = ParkCentre + new Vector3(5.2f, 0.33f, -3.6f);
        AddSkater(skin: "", startAngle: 0);
        AddSkater(skin: "teal", startAngle: 2.2f);
        AddSkater(skin: "sun", startAngle: 4.3f);

        AddModel("snowman", ParkCentre + new Vector3(-3, 0.28f, -6), angle: 20, scale: 0.8f);
        AddModel("snowman", ParkCentre + new Vector3(-8, 0.28f, -2.6f), angle: -10, scale: 0.62f);
        AddModel("snowman", SquareCentre + new Vector3(-3.4f, 0.24f, 8.2f), angle: -20, scale: 0.75f);
    }

    void AddSkater(string skin, float startAngle)
    {
        var skater = AddModel("skater", pondCentre, scale: 1.1f, skin: skin);
        skaters.Add((skater, startAngle));
    }

    /// <summary>Adds falling leaves, and people with kites.</summary>
    void AddAutumnEffects()
    {
        AddWeather(leaves, SnowHeight);
        AddModel("kite_flyer", ParkCentre + new Vector3(-2.5f, 0.28f, -6.4f), angle: 30, scale: 0.75f);
        AddModel("kite_flyer", SquareCentre + new Vector3(-3.2f, 0.24f, 8), angle: 60, scale: 0.8f);
        AddModel("kite_flyer", new(44, 0.1f, -82), angle: 10, scale: 1);
    }

    /// <summary>Adds rising paper lanterns, and strings of lanterns across the streets.</summary>
    void AddLanternEffects()
    {
        AddWeather(lanterns, LanternHeight);
        for (var row = 0; row < CityLayout.RowCount - 1; row++)
            for (var column = 0; column < CityLayout.ColumnCount; column++)
                AddLanternLine(column, row);
    }

    /// <summary>Adds a string of lanterns across the street between a block and the next one south of it.</summary>
    void AddLanternLine(int column, int row)
    {
        var middleOfStreet = (CityModelBuilder.GetBlockCentre(column, row) + CityModelBuilder.GetBlockCentre(column, row + 1)) / 2;
        // move the strings alternately to the west and to the east
        var offset = new Vector3((column + row) % 2 * 6 - 3, 0, 0);
        lanternLines.Add(AddModel("lantern_line", middleOfStreet + offset, angle: 90));
    }

    protected override void OnStep()
    {
        // hide lanterns and weather while the player cleans the road, because they would cover it
        var isShown = GameData.Pages.currentPage != CityPages.RoadTrash;
        foreach (var line in lanternLines)
            line.SetActive(isShown);
        if (weather is not null)
        {
            weather.Object.SetActive(isShown);
            MoveToVisibleArea(weather.Object);
        }

        MoveSkaters();
    }

    void MoveSkaters()
    {
        var movedAngle = World.Time.AnimationSeconds * SkatingSpeed;
        foreach (var (skater, startAngle) in skaters)
            PlaceSkater(skater, movedAngle + startAngle);
    }

    /// <summary>Moves the weather to where the camera looks. Its height stays the same.</summary>
    void MoveToVisibleArea(SceneObject weatherObject)
    {
        var view = World.Cameras.CurrentView;
        var distanceToGround = view.Position.Y / MathF.Max(0.2f, -view.Direction.Y);
        var centre = view.Position + view.Direction * (distanceToGround * WeatherDistance);
        weatherObject.Position = centre with { Y = weatherObject.Position.Y };
    }

    /// <summary>Places a skater on the ellipse. The skater looks forward, and leans to the left and to the right with each step.</summary>
    /// <param name="angle">The position on the ellipse, in radians.</param>
    void PlaceSkater(SceneObject skater, float angle)
    {
        // the ellipse lies a little north of the pond's centre
        const float northOffset = 0.3f;
        var (sin, cos) = MathF.SinCos(angle);
        skater.Position = pondCentre + new Vector3(cos * SkatingHalfWidth, 0, sin * SkatingHalfDepth - northOffset);

        // the skater moves in the direction in which the position changes when the angle grows
        var (forwardX, forwardZ) = (-sin * SkatingHalfWidth, cos * SkatingHalfDepth);
        var forwardInDegrees = MathF.Atan2(forwardX, forwardZ) * 180 / MathF.PI;

        const int stepsPerRound = 3, maxLeanInDegrees = 5;
        var leanInDegrees = MathF.Sin(angle * stepsPerRound) * maxLeanInDegrees;
        skater.LocalEulerAngles = new(0, forwardInDegrees, leanInDegrees);
    }
}
