namespace Vantor.UI;

partial class PopUpSurvey
{
    const float SheetWidth = 800, SheetHeight = 604, SheetOffset = -38, HeaderHeight = 92, PhotoWidth = 170, PhotoHeight = 216;

    static LocalizedText GetLocalizedText(string key) => new(TextTables.KioskTableName, key);

    /// <summary>Builds the popup: a newspaper sheet in front of a dark veil. The sheet contains the pages of the survey.</summary>
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("survey").FillParent();
        var window = root.AddChild("window").FillParent();
        ScenePages.AddLayerBelowTopBar(window, "veil").Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        var popup = root.Add<PopUpSurvey>(created => created.BuildSheet(window));

        var page = root.AddWindowTransition(window, popup.sheet).AddWindowSounds().ConvertToPage(PageName);
        page.onEnterPage.Add(popup.Init);
        page.onExitPage.Add(popup.Close);
        return page;
    }

    /// <summary>Builds the newspaper sheet with its header and three pages: the offer, the questions, and the thanks.</summary>
    void BuildSheet(SceneObject window)
    {
        sheet = NewspaperStyle.AddNewspaperSheet(window, new(SheetWidth, SheetHeight), new(0, SheetOffset));
        BuildHeader();
        reference = AddPage("answers");
        BuildOfferPage();
        BuildThanksPage();
        sheet.AddCloseButton(ClosePopup).PinAt(Anchor.TopRight, size: new(52), offset: new(16, 16));
    }

    /// <summary>Adds an empty page below the header.</summary>
    SceneObject AddPage(string name)
    {
        var pageSize = new Vector2(SheetWidth - 2 * NewspaperStyle.SheetMargin, SheetHeight - HeaderHeight);
        return sheet.AddChild(name).PinAt(Anchor.Bottom, pageSize, offset: new(0, 14));
    }

    /// <summary>Builds the name of the newspaper, and the reward at its left.</summary>
    void BuildHeader()
    {
        sheet.AddTextLine(GetLocalizedText("paper_name"), NewspaperStyle.HeadlineTextStyle, distanceFromTop: 14, height: 46);
        headerRewardText = sheet.AddEmptyText(NewspaperStyle.HeadlineTextStyle with { FontSize = 24, Align = TextAlign.Left, Wraps = false });
        headerRewardText.PinAt(Anchor.TopLeft, size: new(150, 40), offset: new(NewspaperStyle.SheetMargin, -16));
        sheet.AddHorizontalLine(distanceFromTop: 64, height: 3);
    }

    /// <summary>Builds the page that offers the survey: its title, photos of the possible results, the reward, and the button that begins the survey.</summary>
    void BuildOfferPage()
    {
        openSurveyContent = AddPage("begin");
        titleText = openSurveyContent.AddEmptyText(NewspaperStyle.HeadlineTextStyle with { FontSize = 40, Wraps = false });
        titleText.PinAt(Anchor.Top, size: new(720, 56), offset: new(0, -4));

        resultPhotos = openSurveyContent.AddRow(spacing: Theme.SpacingM, name: "photos").AlignChildren(Anchor.Centre);
        resultPhotos.PinAt(Anchor.Top, size: new(720, PhotoHeight), offset: new(0, -78));

        var rewardHint = openSurveyContent.AddText(GetLocalizedText("survey_reward"), Theme.Message with { FontSize = 20 });
        rewardHint.PinAt(Anchor.Bottom, size: new(360, 60), offset: new(-76, 104));
        rewardContent = RewardRow.Build(openSurveyContent);
        rewardContent.PinAt(Anchor.Bottom, size: new(192, 102), offset: new(182, 84));

        var beginButton = openSurveyContent.AddActionButton(ButtonStyle.Accent, GetLocalizedText("survey_begin"), OpenSurvey, width: 240).PressOnEnterKey();
        beginButton.PinAt(Anchor.Bottom, size: new(240, Theme.ButtonHeight), offset: new(0, 14));
    }

    /// <summary>Builds the page that thanks the player for a completed survey, and shows the received reward.</summary>
    void BuildThanksPage()
    {
        completedSurveyContent = AddPage("end");
        var thanks = completedSurveyContent.AddText(GetLocalizedText("survey_thanks"), Theme.Message with { FontSize = 20 });
        thanks.PinAt(Anchor.Centre, size: new(600, 60), offset: new(0, 34));
        rewardsReceived = RewardRow.Build(completedSurveyContent);
        rewardsReceived.PinAt(Anchor.Centre, size: new(500, 102), offset: new(0, -50));

        var endButton = completedSurveyContent.AddActionButton(ButtonStyle.Accent, GetLocalizedText("survey_end"), ClosePopup, width: 240).PressOnEnterKey();
        endButton.PinAt(Anchor.Bottom, size: new(240, Theme.ButtonHeight), offset: new(0, 30));
    }

    /// <summary>Adds a photo in a white frame, with a question mark below it.</summary>
    void AddResultPhoto(string pictureName, float tiltDegrees)
    {
        var photo = resultPhotos.AddChild("photo").SetSize(PhotoWidth, PhotoHeight);
        photo.Add<CachedUiLayer>();
        photo.AddBackground(
            NewspaperStyle.SheetBackgroundStyle with { FillColour = Colour.White, GradientBottomColour = null, ShadowWidth = 10, ShadowOffset = 4 });
        photo.LocalEulerAngles = new(0, 0, tiltDegrees);

        const float pictureWidth = PhotoWidth - 20;
        var pictureArea = photo.AddChild("frame").PinAt(Anchor.Top, size: new(pictureWidth, PhotoHeight - 54), offset: new(0, -10));
        pictureArea.AddBackground(NewspaperStyle.PictureBackgroundStyle);
        pictureArea.Add<ClipMask>();
        pictureArea.AddPicture(Icons.GetPortrait(pictureName), pictureWidth).PinAt(Anchor.Bottom, size: new(pictureWidth));

        var questionMark = photo.AddText("?", NewspaperStyle.HeadlineTextStyle with { FontSize = 28 });
        questionMark.PinAt(Anchor.Bottom, size: new(PhotoWidth, 36), offset: new(0, 4));
    }
}
