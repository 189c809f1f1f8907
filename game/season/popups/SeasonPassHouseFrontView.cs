namespace Vantor.UI;

/// <summary>Picture of the season's house from outside, at dusk. Its shutters can open with an animation, one row of windows after another.</summary>
public sealed class SeasonPassHouseFrontView : Component
{
    const int WindowRowCount = 5;
    const float SecondsBetweenRows = 0.24f, StartDelaySeconds = 0.5f;

    /// <summary>Tint of the house while its windows are dark.</summary>
    static readonly Colour duskTint = new(0.56f, 0.62f, 0.86f);

    BoxGraphic skyBackground = null!;

    /// <summary>Two pictures of the same house. The one in front has open shutters, and appears row by row.</summary>
    Image backPicture = null!, openPicture = null!;
    float secondsToNextRow;
    int openRowCount;

    /// <summary>Builds the sky, and in front of it two pictures of the house, of which the second one covers the first.</summary>
    public static SeasonPassHouseFrontView Build(SceneObject parent, float height)
    {
        var houseArea = parent.AddChild("house").SetSize(height: height);
        var sky = houseArea.AddBackground(BoxStyle.Plain);
        var house = houseArea.AddChild("front").PinAt(Anchor.Centre, size: new(height), offset: new(0, 2));
        house.Add<CachedUiLayer>();
        return houseArea.Add<SeasonPassHouseFrontView>(view =>
        {
            view.skyBackground = sky;
            view.backPicture = AddPicture();
            view.openPicture = AddPicture();
        });

        Image AddPicture()
        {
            var picture = house.AddEmptyPicture(height);
            picture.FillParent();
            return picture;
        }
    }

    /// <summary>Shows the season's house and sky, without an animation.</summary>
    /// <param name="housePictureVariant">Name of the picture's variant: "open", "dark", "ajar", or an empty string for closed shutters.</param>
    public void ShowHouse(SeasonPassData season, string housePictureVariant)
    {
        var weatherStyle = SeasonWeatherStyle.GetStyleForSeason(season);
        skyBackground.Style = new() { FillColour = weatherStyle.UpperSkyColour, GradientBottomColour = weatherStyle.LowerSkyColour, CornerRadius = 18 };
        backPicture.Picture = GetHousePicture(season, housePictureVariant);
        backPicture.Tint = duskTint;

        // the animation of the shutters ends when all rows are open
        openPicture.Object.SetActive(false);
        openRowCount = WindowRowCount;
    }

    /// <summary>Shows the house with closed shutters and then opens them row by row.</summary>
    public void OpenAllShutters(SeasonPassData season)
    {
        const string closedShutters = "";
        ShowHouse(season, closedShutters);

        // the picture with open shutters covers the other one row by row, see OnStep
        openPicture.Picture = GetHousePicture(season, variant: "open");
        openPicture.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Top };
        openPicture.FillFraction = 0;
        openPicture.Object.SetActive(true);
        secondsToNextRow = StartDelaySeconds;
        openRowCount = 0;
    }

    /// <summary>Returns the picture of a season's house from outside.</summary>
    /// <param name="variant">The same as in <see cref="ShowHouse"/>.</param>
    public static Picture? GetHousePicture(SeasonPassData season, string variant)
    {
        var pictureName = season.houseId.Replace("season_", "season_front_");
        return Icons.GetModelPicture(variant.Length > 0 ? $"{pictureName}-{variant}" : pictureName);
    }

    /// <summary>Opens the next row of shutters when it is time.</summary>
    protected override void OnStep()
    {
        var areAllRowsOpen = openRowCount >= WindowRowCount;
        if (areAllRowsOpen)
            return;

        secondsToNextRow -= World.Time.DeltaSeconds;
        if (secondsToNextRow > 0)
            return;

        secondsToNextRow = SecondsBetweenRows;
        openRowCount++;
        openPicture.FillFraction = openRowCount / (float)WindowRowCount;

        // the sound is higher for each further row, and the house shakes a little
        Send(new TriggerAudio(new() { audioClip = "season_shutter", useCustomPitch = true, pitch = 0.9f + openRowCount * 0.06f }));
        Object.Find("front")!.TweenRotationSwing(firstSwingDegrees: new(0, 0, 2), seconds: 0.2f);
    }
}
