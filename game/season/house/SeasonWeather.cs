namespace Vantor.UI;

/// <summary>The sky behind the season's house. Particles such as leaves or snowflakes move across it.</summary>
public sealed class SeasonWeather : Component
{
    const int ParticleCount = 34;

    readonly List<(Rect Place, float Speed, float Sway)> particles = [];
    BoxGraphic sky = null!;
    SeasonWeatherStyle style = null!;

    public static SeasonWeather Build(SceneObject parent)
    {
        var root = parent.Child("weather").FillParent();
        return root.Add<SeasonWeather>(weather =>
        {
            weather.sky = root.Add<BoxGraphic>();
            var random = new Random(3);
            for (var count = 0; count < ParticleCount; count++)
            {
                var particle = root.Icon("glow").Object.PinAt(default, new(20), new(random.Next(1280), random.Next(720)));
                // gives each particle its own layer, so that the sky isn't rendered again when the particle moves
                particle.Add<TextureLayer>();
                weather.particles.Add((particle.Rect!, 0.5f + random.NextSingle(), random.NextSingle() * MathF.Tau));
            }
        });
    }

    public void Show(SeasonWeatherStyle style)
    {
        this.style = style;
        sky.Style = BoxStyle.Plain with { Fill = style.SkyAbove, FillBelow = style.SkyBelow };
        foreach (var (particle, speed, _) in particles)
        {
            var image = particle.Object.Get<Image>()!;
            (image.Picture, image.Tint) = (Icons.Get(style.Flake), style.Tint);
            particle.SizeDelta = new(style.Size * speed);
        }
    }

    protected override void OnStep()
    {
        if (style is null)
            return;
        var (size, delta, now) = (Rect.Size, (float)World.Time.Delta, (float)World.Time.UnscaledNow);
        foreach (var (particle, speed, sway) in particles)
        {
            var position = particle.AnchoredPosition + new Vector2(style.Wind * speed + MathF.Sin(now + sway) * 12, -style.Fall * speed) * delta;
            particle.AnchoredPosition = new(WrapAround(position.X, size.X), WrapAround(position.Y, size.Y));
        }
    }

    static float WrapAround(float position, float size) => position < -30 ? size + 30 : position > size + 30 ? -30 : position;
}
