namespace Vantor.UI;

partial class PopUpSurvey
{
    const float SheetWidth = 800, SheetHeight = 604, SheetOffset = -38, HeaderHeight = 92;
    const float PhotoWidth = 170, PhotoHeight = 216, RewardHeight = 102, ButtonWidth = 240;

    /// <summary>The width of the white frame below the picture of a photo, where the question mark is.</summary>
    const float LowerFrameWidth = 44;

    static readonly BoxStyle photoStyle =
        NewspaperStyle.SheetBackgroundStyle with { FillColour = Colour.White, GradientBottomColour = null, ShadowWidth = 10, ShadowOffset = 4 };

    static LocalizedText GetLocalizedText(string key) => new(TextTables.KioskTableName, key);

    /// <summary>Builds the popup: a newspaper sheet in front of a dark veil. The sheet contains the pages of the survey.</summary>
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("survey").FillParent();
        var window = root.AddChild("window").FillParent();
        ScenePages.AddLayerBelowTopBar(window, "veil").Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        var popup = root.Add<PopUpSurvey>(created => created.BuildSheet(window));

        var transition = root.AddWindowTransition(window, popup.sheet, isPanelOpaque: true).AddWindowSounds();
        var page = transition.ConvertToPage(PageName);
        page.onEnterPage.Add(popup.Init);
        page.onExitPage.Add(popup.Close);
        return page;
    }

    /// <summary>Builds the newspaper sheet with its header and three pages: the offer, the questions, and the thanks.</summary>
    void BuildSheet(SceneObject window)
    {
        sheet = NewspaperStyle.AddNewspaperSheet(window, new(SheetWidth, SheetHeight), new(0, SheetOffset));
        BuildHeader();
        QuestionPage = AddPage("answers");
        BuildOfferPage();
        BuildThanksPage();

        // the cross lies on the corner of the sheet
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
        const float width = 720, titleTop = 4, titleHeight = 56, photosTop = 78;
        openSurveyContent = AddPage("begin");
        titleText = openSurveyContent.AddEmptyText(NewspaperStyle.HeadlineTextStyle with { FontSize = 40, Wraps = false });
        titleText.PinAt(Anchor.Top, size: new(width, titleHeight), offset: new(0, -titleTop));

        resultPhotos = openSurveyContent.AddRow(spacing: Theme.SpacingM, name: "photos").AlignChildren(Anchor.Centre);
        resultPhotos.PinAt(Anchor.Top, size: new(width, PhotoHeight), offset: new(0, -photosTop));
        BuildOfferedReward();

        const float distanceFromBottom = 14;
        var beginButton = openSurveyContent.AddActionButton(ButtonStyle.Accent, GetLocalizedText("survey_begin"), OpenSurvey, ButtonWidth).PressOnEnterKey();
        beginButton.PinAt(Anchor.Bottom, size: new(ButtonWidth, Theme.ButtonHeight), offset: new(0, distanceFromBottom));
    }

    /// <summary>Builds a text about the reward, and the reward itself at the right of this text.</summary>
    void BuildOfferedReward()
    {
        // distances from the middle of the page to the left and to the right
        const float textX = -76, rewardX = 182;

        // heights above the lower edge of the page
        const float textY = 104, rewardY = 84;

        var text = openSurveyContent.AddText(GetLocalizedText("survey_reward"), Theme.Message with { FontSize = 20 });
        text.PinAt(Anchor.Bottom, size: new(360, 60), offset: new(textX, textY));
        rewardContent = RewardRow.Build(openSurveyContent);
        rewardContent.PinAt(Anchor.Bottom, size: new(192, RewardHeight), offset: new(rewardX, rewardY));
    }

    /// <summary>Builds the page that thanks the player for a completed survey, and shows the received reward.</summary>
    void BuildThanksPage()
    {
        // the thanks are a little above the middle of the page, and the reward is below it
        const float thanksY = 34, rewardY = -50;
        completedSurveyContent = AddPage("end");
        var thanks = completedSurveyContent.AddText(GetLocalizedText("survey_thanks"), Theme.Message with { FontSize = 20 });
        thanks.PinAt(Anchor.Centre, size: new(600, 60), offset: new(0, thanksY));
        rewardsReceived = RewardRow.Build(completedSurveyContent);
        rewardsReceived.PinAt(Anchor.Centre, size: new(500, RewardHeight), offset: new(0, rewardY));

        const float distanceFromBottom = 30;
        var endButton = completedSurveyContent.AddActionButton(ButtonStyle.Accent, GetLocalizedText("survey_end"), ClosePopup, ButtonWidth).PressOnEnterKey();
        endButton.PinAt(Anchor.Bottom, size: new(ButtonWidth, Theme.ButtonHeight), offset: new(0, distanceFromBottom));
    }

    /// <summary>Adds a photo in a white frame, with a question mark below it.</summary>
    void AddResultPhoto(string pictureName, float tiltDegrees)
    {
        var photo = resultPhotos.AddChild("photo").SetSize(PhotoWidth, PhotoHeight);
        photo.Add<CachedUiLayer>();
        photo.AddBackground(photoStyle);
        photo.LocalEulerAngles = new(0, 0, tiltDegrees);
        AddPictureInFrame(photo, pictureName);

        const float questionMarkHeight = 36;
        var questionMark = photo.AddText("?", NewspaperStyle.HeadlineTextStyle with { FontSize = 28 });
        questionMark.PinAt(Anchor.Bottom, size: new(PhotoWidth, questionMarkHeight), offset: new(0, (LowerFrameWidth - questionMarkHeight) / 2));
    }

    /// <summary>Adds the picture of a photo. The white frame around it is wider at the lower edge.</summary>
    static void AddPictureInFrame(SceneObject photo, string pictureName)
    {
        const float frameWidth = 10;
        const float pictureWidth = PhotoWidth - 2 * frameWidth, pictureHeight = PhotoHeight - frameWidth - LowerFrameWidth;
        var pictureArea = photo.AddChild("frame").PinAt(Anchor.Top, size: new(pictureWidth, pictureHeight), offset: new(0, -frameWidth));
        pictureArea.AddBackground(NewspaperStyle.PictureBackgroundStyle);
        pictureArea.Add<ClipMask>();
        pictureArea.AddPicture(Icons.GetModelPicture(pictureName), pictureWidth).PinAt(Anchor.Bottom, size: new(pictureWidth));
    }
}
