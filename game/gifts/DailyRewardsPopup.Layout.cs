namespace Vantor.UI;

partial class DailyRewardsPopup
{
    /// <summary>Size of the background picture of the doorstep, in units. The picture is larger than the popup, so its edges aren't visible.</summary>
    static readonly Vector2 pictureSize = new(1800, 960);

    /// <summary>Position of the first day's gift, measured from the middle of the background picture.</summary>
    static readonly Vector2 firstGiftPosition = new(-525, -188);

    /// <summary>Distance from each gift to the gift of the next day.</summary>
    static readonly Vector2 giftDistance = new(174, 32);

    const int DayCount = 7;
    const float PanelWidth = 1232, PanelHeight = 616, PanelOffset = -40, FrameWidth = 10;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("doorstep").FillParent();
        var window = root.AddChild("window").FillParent();
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        return root.Add<DailyRewardsPopup>(popup =>
        {
            var panel = window.AddPanel("", static _ => { }, PanelWidth, PanelHeight, ClosePopup);
            panel.Rect!.AnchoredPosition = new(0, PanelOffset);
            panel.Find("title")!.Get<Text>()!.Localize(new(TextTables.Rewards, "gifts_title"));
            var pictureArea = panel.AddChild("view").FillParent(FrameWidth);
            pictureArea.Rect!.OffsetMax = new(-FrameWidth, -PanelFactory.TitleBarHeight);
            pictureArea.Add<ClipMask>();
            pictureArea.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.FromHex("BFE6F5") });
            (popup.doorstepImage, popup.openDoorImage) = (AddScenePicture(pictureArea), AddScenePicture(pictureArea));
            var steps = pictureArea.AddChild("steps").PinAt(Anchor.Centre, size: new(10));
            popup.rewardsUI = [.. Enumerable.Range(0, DayCount)
                .Select(day => DailyRewardsUIEntry.Build(steps, firstGiftPosition + giftDistance * day, isLastDay: day == DayCount - 1))];
            popup.BuildButtons(pictureArea);
            popup.thisPage = root.AddWindowTransition(window, panel).AddWindowSounds().ConvertToPage(PageName);
            popup.thisPage.onEnterPage.Add(popup.FillPage);
        }).thisPage;
    }

    static Image AddScenePicture(SceneObject pictureArea)
    {
        var picture = pictureArea.AddPicture(null, pictureSize);
        picture.PinAt(Anchor.Centre, size: pictureSize);
        return picture;
    }

    void BuildButtons(SceneObject window)
    {
        var row = window.AddRow(null, Theme.SpacingM, name: "buttons").PinAt(Anchor.Bottom, size: new(560, Theme.ButtonHeight), offset: new(0, Theme.SpacingL));
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        collectButton = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
            () => CollectCurrentDay(withAd: false), 270).PressOnEnterKey();
        adButton = row.AddActionButton(ButtonStyle.Accent, "", () => CollectCurrentDay(withAd: true), width: 200, name: "collect more");
        txtAdMultiplier = adButton.textButton!;
        continueRow = window.AddRow(null, Theme.SpacingM, name: "afterwards").PinAt(Anchor.Bottom, new(656, Theme.ButtonHeight), new(0, Theme.SpacingL));
        continueRow.Get<RowLayout>()!.Alignment = new(0.5f);
        lastGiftHint = continueRow.AddChild("hint").SetSize(420);
        lastGiftHint.AddBackground(Theme.Pill);
        lastGiftHint.AddText(new LocalizedText(TextTables.Rewards, "gifts_wake_the_cats"), Theme.TextOnGlass with { FontSize = 16, Wraps = true })
            .FillParent(Theme.SpacingXS);
        continueRow.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Rewards, "continue"), ClosePopup, width: 220, name: "continue")
            .PressOnEnterKey().AddAccidentalTapGuard();
    }
}
