namespace Vantor.UI;

/// <summary>The sky behind the season's house, with particles such as leaves or snow.</summary>
public sealed class SeasonWeather : Component
{
    const int Flakes = 34;

    readonly List<(Rect Place, float Speed, float Sway)> flakes = [];
    Shape sky = null!;
    SeasonLook look = null!;

    public static SeasonWeather Build(SceneObject parent)
    {
        var home = parent.Child("weather").Filling();
        return home.Add<SeasonWeather>(weather =>
        {
            weather.sky = home.Add<Shape>();
            var chance = new Random(3);
            for (var count = 0; count < Flakes; count++)
            {
                var flake = home.Icon("glow").Object.Pinned(default, new(20), new(chance.Next(1280), chance.Next(720)));
                // each particle has its own layer, so that moving it doesn't redraw the sky
                flake.Add<Layer>();
                weather.flakes.Add((flake.Rect!, 0.5f + chance.NextSingle(), chance.NextSingle() * MathF.Tau));
            }
        });
    }

    public void Show(SeasonLook look)
    {
        this.look = look;
        sky.Style = BoxStyle.Plain with { Fill = look.SkyAbove, FillBelow = look.SkyBelow };
        foreach (var (place, speed, _) in flakes)
        {
            var image = place.Object.Get<Image>()!;
            (image.Picture, image.Tint) = (Icons.Get(look.Flake), look.Tint);
            place.SizeDelta = new(look.Size * speed);
        }
    }

    protected override void OnStep()
    {
        if (look is null)
            return;
        var (size, delta, now) = (Rect.Size, (float)World.Time.Delta, (float)World.Time.UnscaledNow);
        foreach (var (place, speed, sway) in flakes)
        {
            var at = place.AnchoredPosition + new Vector2(look.Wind * speed + MathF.Sin(now + sway) * 12, -look.Fall * speed) * delta;
            place.AnchoredPosition = new(Around(at.X, size.X), Around(at.Y, size.Y));
        }
    }

    static float Around(float place, float size) => place < -30 ? size + 30 : place > size + 30 ? -30 : place;
}
