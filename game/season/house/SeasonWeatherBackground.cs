namespace Vantor.UI;

/// <summary>The sky behind the season's house. Particles such as leaves or snowflakes move across it.</summary>
public sealed class SeasonWeatherBackground : Component
{
    const int ParticleCount = 34;

    readonly List<(AnchoredRect Place, float Speed, float Sway)> particles = [];
    BoxGraphic skyBackground = null!;
    SeasonWeatherStyle style = null!;

    public static SeasonWeatherBackground Build(SceneObject parent)
    {
        var root = parent.AddChild("weather").FillParent();
        return root.Add<SeasonWeatherBackground>(weather =>
        {
            weather.skyBackground = root.Add<BoxGraphic>();
            var random = new Random(3);
            for (var count = 0; count < ParticleCount; count++)
            {
                var particle = root.AddIcon("glow").Object.PinAt(default, size: new(20), offset: new(random.Next(1280), random.Next(720)));
                // gives each particle its own layer, so that the sky isn't rendered again when the particle moves
                particle.Add<CachedUiLayer>();
                weather.particles.Add((particle.Rect!, 0.5f + random.NextSingle(), random.NextSingle() * MathF.Tau));
            }
        });
    }

    public void ShowWeather(SeasonWeatherStyle style)
    {
        this.style = style;
        skyBackground.Style = BoxStyle.Plain with { FillColour = style.UpperSkyColour, GradientBottomColour = style.LowerSkyColour };
        foreach (var (particle, speed, _) in particles)
        {
            var image = particle.Object.Get<Image>()!;
            image.Picture = Icons.Get(style.ParticleIcon);
            image.Tint = style.ParticleTint;
            particle.SizeDelta = new(style.ParticleSize * speed);
        }
    }

    protected override void OnStep()
    {
        if (style is null)
            return;

        var size = Rect.Size;
        var delta = (float)World.Time.DeltaSeconds;
        var now = World.Time.UnscaledAnimationSeconds;
        foreach (var (particle, speed, sway) in particles)
        {
            var position = particle.AnchoredPosition + new Vector2(style.WindSpeed * speed + MathF.Sin(now + sway) * 12, -style.FallSpeed * speed) * delta;
            particle.AnchoredPosition = new(WrapAround(position.X, size.X), WrapAround(position.Y, size.Y));
        }
    }

    static float WrapAround(float position, float size) => position < -30 ? size + 30 : position > size + 30 ? -30 : position;
}
