namespace Vantor.UI;

/// <summary>Picture of the season's house from outside, at dusk. Its shutters can open with an animation, one row of windows after another.</summary>
public sealed class SeasonHouseFront : Component
{
    const int Rows = 5;
    const float RowInterval = 0.24f, StartDelay = 0.5f;

    /// <summary>Tint of the house while its windows are dark.</summary>
    static readonly Colour dusk = new(0.56f, 0.62f, 0.86f);

    BoxGraphic sky = null!;
    Image backPicture = null!, openPicture = null!;
    float secondsLeft;
    int openRows;

    public static SeasonHouseFront Build(SceneObject parent, float height)
    {
        var houseArea = parent.Child("house").SetSize(height: height);
        var sky = houseArea.AddBackground(BoxStyle.Plain);
        var house = houseArea.Child("front").PinAt(new(0.5f), new(height), new(0, 2));
        house.Add<TextureLayer>();
        return houseArea.Add<SeasonHouseFront>(front => (front.sky, front.backPicture, front.openPicture) = (sky, AddPicture(), AddPicture()));

        Image AddPicture()
        {
            var picture = house.Picture(null, height);
            picture.Object.FillParent();
            return picture;
        }
    }

    /// <param name="variant">Name of the picture's variant: "open", "dark", "ajar", or an empty string for closed shutters.</param>
    public void Show(SeasonPassData season, string variant)
    {
        var weatherStyle = SeasonWeatherStyle.Get(season);
        sky.Style = new() { Fill = weatherStyle.SkyAbove, FillBelow = weatherStyle.SkyBelow, Radius = 18 };
        (backPicture.Picture, backPicture.Tint) = (Find(season, variant), dusk);
        openPicture.Object.SetActive(false);
        openRows = Rows;
    }

    /// <summary>Shows the house with closed shutters and then opens them row by row.</summary>
    public void OpenShutters(SeasonPassData season)
    {
        Show(season, "");
        openPicture.Picture = Find(season, "open");
        openPicture.Style = PictureStyle.Fit with { FillDirection = FillDirection.Top };
        openPicture.Fill = 0;
        openPicture.Object.SetActive(true);
        (secondsLeft, openRows) = (StartDelay, 0);
    }

    static Picture? Find(SeasonPassData season, string variant) =>
        Icons.Portrait(season.houseId.Replace("season_", "season_front_") + (variant.Length > 0 ? $"-{variant}" : ""));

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
