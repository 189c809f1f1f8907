namespace Vantor.UI;

partial class DailyRewardsPopup
{
    /// <summary>Size of the background picture of the doorstep, in units. It is larger than the popup, which cuts it off.</summary>
    static readonly Vector2 pictureSize = new(1800, 960);

    /// <summary>Position of the first day's gift, measured from the middle of the background picture.</summary>
    static readonly Vector2 firstGiftPosition = new(-525, -188);

    /// <summary>Distance from each gift to the gift of the next day.</summary>
    static readonly Vector2 giftDistance = new(174, 32);

    const int Days = 7;
    const float Width = 1232, Height = 616, BelowTopBar = -40, Frame = 10;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("doorstep").FillParent();
        var window = root.Child("window").FillParent();
        window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        return root.Add<DailyRewardsPopup>(popup =>
        {
            var panel = window.Panel("", static _ => { }, Width, Height, ClosePopup);
            panel.Rect!.AnchoredPosition = new(0, BelowTopBar);
            panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Gains, "gifts_title"));
            var pictureArea = panel.Child("view").FillParent(Frame);
            pictureArea.Rect!.OffsetMax = new(-Frame, -PanelFactory.TitleBarHeight);
            pictureArea.Add<Mask>();
            pictureArea.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.FromHex("BFE6F5") });
            (popup.doorstep, popup.openDoor) = (Scene(pictureArea), Scene(pictureArea));
            var steps = pictureArea.Child("steps").PinAt(new(0.5f), new(10));
            popup.rewardsUI = [.. Enumerable.Range(0, Days)
                .Select(day => DailyRewardsUIEntry.Build(steps, firstGiftPosition + giftDistance * day, isLastDay: day == Days - 1))];
            popup.BuildButtons(pictureArea);
            popup.thisPage = root.AddWindowTransition(window, panel).AddSounds().AsPage(PageName);
            popup.thisPage.onEnterPage.Add(popup.FillPage);
        }).thisPage;
    }

    static Image Scene(SceneObject pictureArea)
    {
        var picture = pictureArea.Picture(null, pictureSize);
        picture.Object.PinAt(new(0.5f), pictureSize);
        return picture;
    }

    void BuildButtons(SceneObject window)
    {
        var row = window.Row(null, Theme.SpacingM, name: "buttons").PinAt(new(0.5f, 0), new(560, Theme.ButtonHeight), new(0, Theme.SpacingL));
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        collectButton = row.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "collect"), () => CollectCurrentDay(withAd: false), 270).PressOnEnter();
        adButton = row.ActionButton(ButtonStyle.Go, "", () => CollectCurrentDay(withAd: true), width: 200, name: "collect more");
        txtAdMultiplier = adButton.textButton!;
        collectedRow = window.Row(null, Theme.SpacingM, name: "afterwards").PinAt(new(0.5f, 0), new(656, Theme.ButtonHeight), new(0, Theme.SpacingL));
        collectedRow.Get<RowLayout>()!.Alignment = new(0.5f);
        hint = collectedRow.Child("hint").SetSize(420);
        hint.AddBackground(Theme.Pill);
        hint.Text(new LocalizedText(Texts.Gains, "gifts_wake_the_cats"), Theme.TextOnGlass with { Size = 16, Wraps = true }).Object.FillParent(Theme.SpacingXS);
        collectedRow.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Gains, "continue"), ClosePopup, width: 220, name: "continue")
            .PressOnEnter().AddTapGuard();
    }
}
