namespace Vantor.UI;

/// <summary>A picture of the season's house from outside, at dusk. Its shutters can open with an animation, one row after another.</summary>
public sealed class SeasonFront : Component
{
    const int Rows = 5;
    const float Pause = 0.24f, Before = 0.5f;

    /// <summary>The picture's tint while the windows are dark.</summary>
    static readonly Colour dusk = new(0.56f, 0.62f, 0.86f);

    Shape sky = null!;
    Image below = null!, above = null!;
    float left;
    int opened;

    public static SeasonFront Build(SceneObject parent, float height)
    {
        var place = parent.Child("house").Sized(height: height);
        var sky = place.Painted(BoxStyle.Plain);
        var house = place.Child("front").Pinned(new(0.5f), new(height), new(0, 2));
        house.Add<Layer>();
        return place.Add<SeasonFront>(front => (front.sky, front.below, front.above) = (sky, Picture(), Picture()));

        Image Picture()
        {
            var picture = house.Picture(null, height);
            picture.Object.Filling();
            return picture;
        }
    }

    /// <param name="state">The variant of the picture: "open", "dark", "ajar", or an empty string for closed shutters.</param>
    public void Show(SeasonPassData season, string state)
    {
        var look = SeasonLook.Of(season);
        sky.Style = new() { Fill = look.SkyAbove, FillBelow = look.SkyBelow, Radius = 18 };
        (below.Picture, below.Tint) = (Find(season, state), dusk);
        above.Object.SetActive(false);
        opened = Rows;
    }

    public void Open(SeasonPassData season)
    {
        Show(season, "");
        above.Picture = Find(season, "open");
        above.Style = PictureStyle.Fit with { Filling = FillFrom.Top };
        above.Fill = 0;
        above.Object.SetActive(true);
        (left, opened) = (Before, 0);
    }

    static Picture? Find(SeasonPassData season, string state) =>
        Icons.Portrait(season.houseId.Replace("season_", "season_front_") + (state.Length > 0 ? $"-{state}" : ""));

    protected override void OnStep()
    {
        if (opened >= Rows || (left -= World.Time.Delta) > 0)
            return;
        left = Pause;
        above.Fill = ++opened / (float)Rows;
        Send(new TriggerAudio(new() { audioClip = "season_shutter", useCustomPitch = true, pitch = 0.9f + opened * 0.06f }));
        Object.Find("front")!.TweenPunch(new(0, 0, 2), 0.2f);
    }
}
