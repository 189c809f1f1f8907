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

    readonly List<(SceneObject Skater, float Phase)> skaters = [];
    readonly List<SceneObject> lanternLines = [];
    ParticleEffect? weather;
    Vector3 pond;

    /// <summary>Returns whether the skin also changes how buildings look, for example by lighting their windows.</summary>
    public static bool ChangesBuildings(string skinId) => skinId is WinterSkin or LanternSkin;

    /// <summary>Creates the effects of a skin in the city. Returns null if the city has no skin, or if the skin has no effects.</summary>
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

    SceneObject AddModel(string model, Vector3 position, float angle = 0, float scale = 1, string skin = "") =>
        new SceneObject(model, Object) { LocalPosition = position, LocalEulerAngles = new(0, angle, 0), LocalScale = new(scale) }
            .Add<ModelView>(view => (view.ModelName, view.SkinName, view.MovesConstantly) = (model, skin, true)).Object;

    void AddParticles(ParticleStyle style, float height) =>
        weather = new SceneObject("weather", Object) { Position = new(0, height, 0) }.Add<ParticleEffect>(particles => particles.Style = style);

    void AddWinterEffects()
    {
        AddParticles(snow, SnowHeight);
        var park = CityModelBuilder.GetBlockCentre(1, 1);
        var plaza = CityModelBuilder.GetBlockCentre(2, 2);
        pond = park + new Vector3(5.2f, 0.33f, -3.6f);
        foreach (var (skin, phase) in (ReadOnlySpan<(string, float)>)[("", 0), ("teal", 2.2f), ("sun", 4.3f)])
            skaters.Add((AddModel("skater", pond, scale: 1.1f, skin: skin), phase));
        foreach (var (position, angle, scale) in (ReadOnlySpan<(Vector3, float, float)>)[(park + new Vector3(-3, 0.28f, -6), 20, 0.8f),
            (park + new Vector3(-8, 0.28f, -2.6f), -10, 0.62f), (plaza + new Vector3(-3.4f, 0.24f, 8.2f), -20, 0.75f)])
            AddModel("snowman", position, angle, scale);
    }

    void AddAutumnEffects()
    {
        AddParticles(leaves, SnowHeight);
        var park = CityModelBuilder.GetBlockCentre(1, 1);
        var plaza = CityModelBuilder.GetBlockCentre(2, 2);
        foreach (var (position, angle, scale) in (ReadOnlySpan<(Vector3, float, float)>)[(park + new Vector3(-2.5f, 0.28f, -6.4f), 30, 0.75f),
            (plaza + new Vector3(-3.2f, 0.24f, 8), 60, 0.8f), (new(44, 0.1f, -82), 10, 1)])
            AddModel("kite_flyer", position, angle, scale);
    }

    /// <summary>Adds rising paper lanterns, and strings of lanterns across the streets.</summary>
    void AddLanternEffects()
    {
        AddParticles(lanterns, LanternHeight);
        for (var row = 0; row < CityLayout.RowCount - 1; row++)
            for (var column = 0; column < CityLayout.ColumnCount; column++)
                lanternLines.Add(AddModel("lantern_line", (CityModelBuilder.GetBlockCentre(column, row) + CityModelBuilder.GetBlockCentre(column, row + 1)) / 2
                    + new Vector3((column + row) % 2 * 6 - 3, 0, 0), 90));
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
            // move the weather to where the camera looks
            var view = World.Cameras.CurrentView;
            var centre = view.Position + view.Direction * (view.Position.Y / MathF.Max(0.2f, -view.Direction.Y) * WeatherDistance);
            weather.Object.Position = centre with { Y = weather.Object.Position.Y };
        }

        foreach (var (skater, phase) in skaters)
        {
            var angle = World.Time.AnimationSeconds * 0.62f + phase;
            var (sin, cos) = MathF.SinCos(angle);
            skater.Position = pond + new Vector3(cos * 2.5f, 0, sin * 1.9f - 0.3f);
            skater.LocalEulerAngles = new(0, MathF.Atan2(-sin * 2.5f, cos * 1.9f) * 180 / MathF.PI, MathF.Sin(angle * 3) * 5);
        }
    }
}
