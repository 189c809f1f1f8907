namespace Vantor.UI;

/// <summary>A picture of the season's house from outside, at dusk. Its shutters can open with an animation, one row after another.</summary>
public sealed class SeasonHouseFront : Component
{
    const int Rows = 5;
    const float RowInterval = 0.24f, StartDelay = 0.5f;

    /// <summary>The picture's tint while the windows are dark.</summary>
    static readonly Colour dusk = new(0.56f, 0.62f, 0.86f);

    BoxGraphic sky = null!;
    Image backPicture = null!, openPicture = null!;
    float secondsLeft;
    int openRows;

    public static SeasonHouseFront Build(SceneObject parent, float height)
    {
        var place = parent.Child("house").SetSize(height: height);
        var sky = place.AddBackground(BoxStyle.Plain);
        var house = place.Child("front").PinAt(new(0.5f), new(height), new(0, 2));
        house.Add<TextureLayer>();
        return place.Add<SeasonHouseFront>(front => (front.sky, front.backPicture, front.openPicture) = (sky, Picture(), Picture()));

        Image Picture()
        {
            var picture = house.Picture(null, height);
            picture.Object.FillParent();
            return picture;
        }
    }

    /// <param name="state">The variant of the picture: "open", "dark", "ajar", or an empty string for closed shutters.</param>
    public void Show(SeasonPassData season, string state)
    {
        var look = SeasonWeatherStyle.Get(season);
        sky.Style = new() { Fill = look.SkyAbove, FillBelow = look.SkyBelow, Radius = 18 };
        (backPicture.Picture, backPicture.Tint) = (Find(season, state), dusk);
        openPicture.Object.SetActive(false);
        openRows = Rows;
    }

    public void OpenShutters(SeasonPassData season)
    {
        Show(season, "");
        openPicture.Picture = Find(season, "open");
        openPicture.Style = PictureStyle.Fit with { FillDirection = FillDirection.Top };
        openPicture.Fill = 0;
        openPicture.Object.SetActive(true);
        (secondsLeft, openRows) = (StartDelay, 0);
    }

    static Picture? Find(SeasonPassData season, string state) =>
        Icons.Portrait(season.houseId.Replace("season_", "season_front_") + (state.Length > 0 ? $"-{state}" : ""));

    protected override void OnStep()
    {
        if (openRows >= Rows || (secondsLeft -= World.Time.Delta) > 0)
            return;
        secondsLeft = RowInterval;
        openPicture.Fill = ++openRows / (float)Rows;
        Send(new TriggerAudio(new() { audioClip = "season_shutter", useCustomPitch = true, pitch = 0.9f + openRows * 0.06f }));
        Object.Find("front")!.TweenPunch(new(0, 0, 2), 0.2f);
    }
}
