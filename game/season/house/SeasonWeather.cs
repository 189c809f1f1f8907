namespace Vantor.UI;

/// <summary>The sky behind the season's house, with particles such as leaves or snow.</summary>
public sealed class SeasonWeather : Component
{
    const int ParticleCount = 34;

    readonly List<(Rect Place, float Speed, float Sway)> particles = [];
    BoxGraphic sky = null!;
    SeasonWeatherStyle style = null!;

    public static SeasonWeather Build(SceneObject parent)
    {
        var home = parent.Child("weather").FillParent();
        return home.Add<SeasonWeather>(weather =>
        {
            weather.sky = home.Add<BoxGraphic>();
            var chance = new Random(3);
            for (var count = 0; count < ParticleCount; count++)
            {
                var flake = home.Icon("glow").Object.PinAt(default, new(20), new(chance.Next(1280), chance.Next(720)));
                // each particle has its own layer, so that moving it doesn't redraw the sky
                flake.Add<TextureLayer>();
                weather.particles.Add((flake.Rect!, 0.5f + chance.NextSingle(), chance.NextSingle() * MathF.Tau));
            }
        });
    }

    public void Show(SeasonWeatherStyle look)
    {
        this.style = look;
        sky.Style = BoxStyle.Plain with { Fill = look.SkyAbove, FillBelow = look.SkyBelow };
        foreach (var (place, speed, _) in particles)
        {
            var image = place.Object.Get<Image>()!;
            (image.Picture, image.Tint) = (Icons.Get(look.Flake), look.Tint);
            place.SizeDelta = new(look.Size * speed);
        }
    }

    protected override void OnStep()
    {
        if (style is null)
            return;
        var (size, delta, now) = (Rect.Size, (float)World.Time.Delta, (float)World.Time.UnscaledNow);
        foreach (var (place, speed, sway) in particles)
        {
            var at = place.AnchoredPosition + new Vector2(style.Wind * speed + MathF.Sin(now + sway) * 12, -style.Fall * speed) * delta;
            place.AnchoredPosition = new(WrapAround(at.X, size.X), WrapAround(at.Y, size.Y));
        }
    }

    static float WrapAround(float place, float size) => place < -30 ? size + 30 : place > size + 30 ? -30 : place;
}
