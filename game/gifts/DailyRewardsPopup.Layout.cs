namespace Vantor.UI;

partial class DailyRewardsPopup
{
    const int DayCount = 7;
    const float PanelWidth = 1232, PanelHeight = 616, PanelOffset = -40, FrameWidth = 10;

    /// <summary>Size of the background picture of the doorstep, in units. The picture is larger than the popup, so its edges aren't visible.</summary>
    static readonly Vector2 pictureSize = new(1800, 960);

    /// <summary>Position of the first day's gift, measured from the middle of the background picture.</summary>
    static readonly Vector2 firstGiftPosition = new(-525, -188);

    /// <summary>Distance from each gift to the gift of the next day.</summary>
    static readonly Vector2 giftDistance = new(174, 32);

    /// <summary>The colour of the sky in the background pictures.</summary>
    static readonly Colour skyColour = Colour.FromHex("BFE6F5");

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("doorstep").FillParent();
        var window = root.AddChild("window").FillParent();
        ScenePages.AddLayerBelowTopBar(window, "veil").Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);

        return root.Add<DailyRewardsPopup>(popup =>
        {
            var panel = popup.BuildPanel(window);
            popup.thisPage = root.AddWindowTransition(window, panel, isPanelOpaque: true).AddWindowSounds().ConvertToPage(PageName);
            popup.thisPage.onEnterPage.Add(popup.FillPage);
        }).thisPage;
    }

    /// <summary>Builds a panel with a title. A picture of the doorstep fills the rest of it, and contains the gifts and all buttons.</summary>
    SceneObject BuildPanel(SceneObject window)
    {
        var panel = window.AddPanel(title: "", buildContent: static _ => { }, PanelWidth, PanelHeight, ClosePopup);
        panel.Rect!.AnchoredPosition = new(0, PanelOffset);
        CityPanelFactory.GetPanelTitleLabel(panel).Localize(new(TextTables.Rewards, "gifts_title"));

        var pictureArea = AddPictureArea(panel);
        doorstepImage = AddScenePicture(pictureArea);
        openDoorImage = AddScenePicture(pictureArea);
        BuildGifts(pictureArea);
        BuildCollectButtons(pictureArea);
        BuildContinueRow(pictureArea);
        return panel;
    }

    /// <summary>Adds an area that extends from the title bar to the panel's frame at the other three edges. What is larger is cut off there.</summary>
    static SceneObject AddPictureArea(SceneObject panel)
    {
        var pictureArea = panel.AddChild("view").FillParent(FrameWidth);
        pictureArea.Rect!.OffsetMax = new(-FrameWidth, -PanelFactory.TitleBarHeight);
        pictureArea.Add<ClipMask>();
        pictureArea.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = skyColour });
        return pictureArea;
    }

    /// <summary>Adds a background picture. It stays empty until the popup is opened.</summary>
    static Image AddScenePicture(SceneObject pictureArea)
    {
        var picture = pictureArea.AddEmptyPicture(pictureSize);
        picture.PinAt(Anchor.Centre, size: pictureSize);
        return picture;
    }

    /// <summary>Places the gifts on the steps to the front door, one for each day.</summary>
    void BuildGifts(SceneObject pictureArea)
    {
        var steps = pictureArea.AddChild("steps").PinAt(Anchor.Centre, size: new(10));
        rewardsUI = new DailyRewardsUIEntry[DayCount];
        for (var index = 0; index < DayCount; index++)
        {
            var position = firstGiftPosition + giftDistance * index;
            rewardsUI[index] = DailyRewardsUIEntry.Build(steps, position, isLastDay: index == DayCount - 1);
        }
    }

    /// <summary>Builds the two buttons that collect today's gift, without and with an ad.</summary>
    void BuildCollectButtons(SceneObject pictureArea)
    {
        var row = AddButtonRow(pictureArea, "buttons", width: 560);
        collectButton = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
            () => CollectCurrentDay(withAd: false), width: 270).PressOnEnterKey();
        adButton = row.AddActionButton(ButtonStyle.Accent, "", () => CollectCurrentDay(withAd: true), width: 200, name: "collect more");
        txtAdMultiplier = adButton.textButton!;
    }

    /// <summary>Builds the row that replaces the other buttons when today's gift can't be collected: a hint, and a button that closes the popup.</summary>
    void BuildContinueRow(SceneObject pictureArea)
    {
        continueRow = AddButtonRow(pictureArea, "hint and continue button", width: 656);

        lastGiftHint = continueRow.AddChild("hint").SetSize(width: 420);
        lastGiftHint.AddBackground(Theme.Pill);
        var hintText = lastGiftHint.AddText(new LocalizedText(TextTables.Rewards, "gifts_wake_the_cats"),
            Theme.TextOnGlass with { FontSize = 16, Wraps = true });
        hintText.FillParent(Theme.SpacingXS);

        // this button appears where the player has just tapped to collect the gift, so it ignores taps for a moment
        continueRow.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Rewards, "continue"), ClosePopup, width: 220, name: "continue")
            .PressOnEnterKey().AddAccidentalTapGuard();
    }

    /// <summary>Adds a row of centred buttons at the lower edge of the picture.</summary>
    static SceneObject AddButtonRow(SceneObject pictureArea, string name, float width)
    {
        var row = pictureArea.AddRow(spacing: Theme.SpacingM, name: name);
        row.PinAt(Anchor.Bottom, size: new(width, Theme.ButtonHeight), offset: new(0, Theme.SpacingL));
        row.CentreChildrenHorizontally();
        return row;
    }
}
