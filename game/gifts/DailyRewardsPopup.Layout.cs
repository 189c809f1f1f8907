namespace Vantor.UI;

partial class DailyRewardsPopup
{
    /// <summary>Size of the background picture, which is larger than the panel.</summary>
    static readonly Vector2 pictureSize = new(1800, 960);

    /// <summary>Position of the first day's gift from the middle of the picture, and the distance from each gift to the next.</summary>
    static readonly Vector2 firstStep = new(-525, -188), toNextStep = new(174, 32);

    const int Days = 7;
    const float Width = 1232, Height = 616, BelowTopBar = -40, Frame = 10;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("doorstep").Filling();
        var window = home.Child("window").Filling();
        window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Veil);
        return home.Add<DailyRewardsPopup>(popup =>
        {
            var panel = window.Panel("", static _ => { }, Width, Height, ClosePopup);
            panel.Rect!.AnchoredPosition = new(0, BelowTopBar);
            panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Gains, "gifts_title"));
            var view = panel.Child("view").Filling(Frame);
            view.Rect!.OffsetMax = new(-Frame, -Panels.HeadHeight);
            view.Add<Mask>();
            view.Add<Shape>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.FromHex("BFE6F5") });
            (popup.doorstep, popup.openDoor) = (Scene(view), Scene(view));
            var steps = view.Child("steps").Pinned(new(0.5f), new(10));
            popup.rewardsUI = [.. Enumerable.Range(0, Days).Select(day => DailyRewardsUIEntry.Build(steps, firstStep + toNextStep * day, isLast: day == Days - 1))];
            popup.BuildButtons(view);
            popup.thisPage = home.Appearing(window, panel).Heard().Page(PageName);
            popup.thisPage.onEnterPage.Add(popup.FillPage);
        }).thisPage;
    }

    static Image Scene(SceneObject view)
    {
        var picture = view.Picture(null, pictureSize);
        picture.Object.Pinned(new(0.5f), pictureSize);
        return picture;
    }

    void BuildButtons(SceneObject window)
    {
        var row = window.Row(null, Theme.Room, name: "buttons").Pinned(new(0.5f, 0), new(560, Theme.ButtonHeight), new(0, Theme.Wide));
        row.Get<RowGroup>()!.Alignment = new(0.5f);
        collectButton = row.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "collect"), () => CollectCurrentDay(withAd: false), 270).OnEnter();
        adButton = row.ActionButton(Style.Go, "", () => CollectCurrentDay(withAd: true), width: 200, name: "collect more");
        txtAdMultiplier = adButton.textButton!;
        afterwards = window.Row(null, Theme.Room, name: "afterwards").Pinned(new(0.5f, 0), new(656, Theme.ButtonHeight), new(0, Theme.Wide));
        afterwards.Get<RowGroup>()!.Alignment = new(0.5f);
        hint = afterwards.Child("hint").Sized(420);
        hint.Painted(Theme.Pill);
        hint.Text(new LocalizedText(Texts.Gains, "gifts_wake_the_cats"), Theme.OnGlass with { Size = 16, Wraps = true }).Object.Filling(Theme.Gap);
        afterwards.ActionButton(Style.Go, new LocalizedText(Texts.Gains, "continue"), ClosePopup, width: 220, name: "continue").OnEnter().Guarded();
    }
}
