namespace Vantor.UI;

/// <summary>The sky behind the season's house. Particles such as leaves or snowflakes move across it.</summary>
public sealed class SeasonWeatherBackground : Component
{
    const int ParticleCount = 34;

    /// <summary>The largest speed of a particle's movement from side to side, in units per second.</summary>
    const float MaxSwaySpeed = 12;

    /// <summary>The distance from the edge of the sky at which a particle is out of sight.</summary>
    const float HiddenDistance = 30;

    /// <summary>The particles, the factor for the speed and size of each one, and an angle that shifts its swaying.</summary>
    readonly List<(AnchoredRect Rect, float Scale, float SwayPhase)> particles = [];
    BoxGraphic skyBackground = null!;
    SeasonWeatherStyle style = null!;

    public static SeasonWeatherBackground Build(SceneObject parent)
    {
        var root = parent.AddChild("weather").FillParent();
        return root.Add<SeasonWeatherBackground>(weather =>
        {
            weather.skyBackground = root.Add<BoxGraphic>();

            // a fixed seed gives the particles the same positions each time
            var random = new Random(Seed: 3);
            for (var count = 0; count < ParticleCount; count++)
                weather.AddParticle(root, random);
        });
    }

    void AddParticle(SceneObject sky, Random random)
    {
        var startPosition = new Vector2(random.Next(1280), random.Next(720));
        var particle = sky.AddIcon("glow").Object.PinAt(Anchor.BottomLeft, size: new(20), offset: startPosition);

        // gives each particle its own layer, so that the sky isn't rendered again when the particle moves
        particle.Add<CachedUiLayer>();

        var scale = 0.5f + random.NextSingle();
        var swayPhase = random.NextSingle() * MathF.Tau;
        particles.Add((particle.Rect!, scale, swayPhase));
    }

    /// <summary>Gives the sky and the particles the colours, icons and sizes of a season.</summary>
    public void ShowWeather(SeasonWeatherStyle style)
    {
        this.style = style;
        skyBackground.Style = BoxStyle.Plain with { FillColour = style.UpperSkyColour, GradientBottomColour = style.LowerSkyColour };
        foreach (var (particle, scale, _) in particles)
        {
            var image = particle.Object.Get<Image>()!;
            image.Picture = Icons.Get(style.ParticleIcon);
            image.Tint = style.ParticleTint;
            particle.SizeDelta = new(style.ParticleSize * scale);
        }
    }

    protected override void OnStep()
    {
        // the page hasn't been opened yet
        if (style is null)
            return;

        var skySize = Rect.Size;
        var elapsedSeconds = (float)World.Time.DeltaSeconds;
        var animationSeconds = World.Time.UnscaledAnimationSeconds;
        foreach (var (particle, scale, swayPhase) in particles)
        {
            var swaySpeed = MathF.Sin(animationSeconds + swayPhase) * MaxSwaySpeed;

            // large particles fly faster than small ones
            var velocity = new Vector2(style.WindSpeed * scale + swaySpeed, -style.FallSpeed * scale);
            var position = particle.AnchoredPosition + velocity * elapsedSeconds;
            particle.AnchoredPosition = new(WrapAround(position.X, skySize.X), WrapAround(position.Y, skySize.Y));
        }
    }

    /// <summary>Moves a particle that has left the sky on one side to the opposite side. Works for one coordinate.</summary>
    static float WrapAround(float position, float skySize)
    {
        if (position < -HiddenDistance)
            return skySize + HiddenDistance;
        return position > skySize + HiddenDistance ? -HiddenDistance : position;
    }
}
