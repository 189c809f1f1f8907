namespace Vantor.UI.Kit;

/// <summary>Creates progress bars, timers and tabs.</summary>
public static class IndicatorFactory
{
    /// <summary>Creates a progress bar that moves smoothly to its new value.</summary>
    public static FillBar AddAnimatedProgressBar(this SceneObject parent, Colour topColour, Colour bottomColour,
        float height = 20, float width = -1, bool isOnDarkBackground = false) =>
        AddFillBar<FillBar>(parent.AddProgressBar(0, topColour, bottomColour, height, isOnDarkBackground, width));

    static T AddFillBar<T>(AnchoredRect fill) where T : FillBar, new() => fill.Object.Parent!.Add<T>(bar =>
    {
        bar.fillBarType = FillBarType.SlicedFilledImage;
        bar.slicedFilledImage = fill;
        bar.effectType = FillBar.EffectType.Lerp;
    });

    /// <summary>Creates a progress bar whose colour changes from red through orange to green as it fills.</summary>
    public static FillBarColor AddRedToGreenProgressBar(this SceneObject parent, float height = 20, float width = -1)
    {
        var fill = parent.AddProgressBar(0, Colour.White, Theme.ShadedWhite, height, width: width);
        var bar = AddFillBar<FillBarColor>(fill);
        bar.gradient = [(0, Theme.Red), (0.5f, Theme.Orange), (1, Theme.GainColour)];
        bar.graphicsColor = [fill.Object.Get<BoxGraphic>()!];
        return bar;
    }

    /// <summary>Creates a progress bar with a text such as "3 of 10".</summary>
    public static ValueBar AddProgressBarWithText(this SceneObject parent, Colour topColour, Colour bottomColour, float height = 28, float width = -1)
    {
        var bar = parent.AddAnimatedProgressBar(topColour, bottomColour, height, width);
        var text = bar.Object.AddText("", Theme.CardName with { Wraps = false });
        text.FillParent();
        return bar.Object.Add<ValueBar>(value =>
        {
            value.fillBar = bar;
            value.text = text;
        });
    }

    /// <summary>Colours a value red in the lower third, orange in the middle and green in the upper third.</summary>
    public static ColorByValue AddRedToGreenColourScale(this SceneObject owner) => owner.Add<ColorByValue>(static one => one.colorSettingsArray =
        [new(Theme.Red, 1 / 3f), new(Theme.OrangeBottom, 2 / 3f), new(Theme.GreenBottom, 1)]);

    /// <summary>Creates a countdown with a clock icon.</summary>
    /// <param name="hasRing">Adds a ring around the clock that fills up. The timer must then be given its total duration.</param>
    public static TimerUI AddTimer(this SceneObject parent, float width = 150, bool isOnDarkBackground = false, bool hasRing = false)
    {
        var timer = parent.AddChild("timer").SetSize(width, 34);
        timer.Rect!.SizeDelta = new Vector2(width, 34);
        timer.Add<BoxGraphic>(shape => shape.Style = isOnDarkBackground ? Theme.Pill : Theme.SunkenArea with { CornerRadius = 17 });
        var ring = hasRing ? AddTimerRing(timer, Theme.Blue) : null;
        timer.AddIcon("clock").PinAt(Anchor.Left, size: new(hasRing ? 18 : 26), offset: new(hasRing ? 8 : 5, 0));
        var text = timer.AddText("", isOnDarkBackground ? Theme.TextOnGlass : Theme.CardName with { FontSize = 16, Wraps = false });
        text.FillParent();
        text.Rect.OffsetMin = new(hasRing ? 38 : 34, 0);
        text.Rect.OffsetMax = new(hasRing ? -Theme.SpacingXS : -Theme.SpacingS, 0);
        return timer.Add<TimerUI>(ui =>
        {
            ui.timerText = text;
            ui.fillBarImage = ring;
        });
    }

    static Image AddTimerRing(SceneObject timer, Colour colour)
    {
        Circle(Theme.TrackColour);
        var ring = Circle(colour);
        ring.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
        return ring;

        Image Circle(Colour tint)
        {
            var circle = timer.AddIcon("ring");
            circle.PinAt(Anchor.Left, size: new(30), offset: new(2, 0));
            circle.Tint = tint;
            return circle;
        }
    }

    /// <summary>Creates a row of tabs.</summary>
    public static TabGroup AddTabs(this SceneObject parent, params (string Id, string Text)[] tabs)
    {
        var row = parent.AddRow(null, Theme.SpacingXS, name: "tabs");
        var group = row.Add<TabGroup>();
        foreach (var (id, text) in tabs)
            group.tabs.Add(AddTab<Tab>(row, id, text));
        return group;
    }

    /// <summary>Creates tabs for pictures of items. The pictures are set later.</summary>
    public static TabGroup AddItemTabs(this SceneObject parent, int count)
    {
        const float height = 76;
        var row = parent.AddRow(null, Theme.SpacingXS, name: "item tabs");
        var group = row.Add<TabGroup>();
        for (var index = 0; index < count; index++)
        {
            var tab = AddTab<TabItemIcon>(row, $"{index}", "", height);
            var picture = tab.Object.AddPicture(null, height - Theme.SpacingM);
            picture.PinAt(Anchor.Centre, size: new(height - Theme.SpacingM), offset: new(0, 2));
            tab.icons = [picture];
            group.tabs.Add(tab);
        }

        return group;
    }

    /// <summary>Template of a single tab. Its text is set later.</summary>
    public static readonly PooledTemplate<Tab> TabTemplate = new("tab", static parent => AddTab<Tab>(parent, "tab", ""));

    static T AddTab<T>(SceneObject row, string id, string text, float height = Theme.MinTouchSize) where T : Tab, new()
    {
        var texts = new List<Text>();
        var tab = row.AddChild(id).SetSize(height: height, grow: 1);
        tab.Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        var faces = new List<BoxGraphic>();
        var button = tab.Add<Button>(button => button.StateChanged = state => faces.ForEach(face => Show(face, state))).AddClickSound();
        return tab.Add<T>(tabView =>
        {
            tabView.id = id;
            tabView.selectedTab = Face("selected", Theme.SelectedTab, Theme.CreateTextOnColour(17, Theme.TealEdge));
            tabView.deselectedTab = Face("deselected", Theme.UnselectedTab, Theme.CardName with { FontSize = 17, Colour = Theme.MutedBrown });
            tabView.lockedTab = Face("locked", Theme.LockedTab, Theme.CardName with { FontSize = 17, Colour = Theme.GreyEdge });
            tabView.tabTexts = [.. texts];
            tabView.lockedTab.AddIcon("lock").PinAt(Anchor.TopRight, size: new(20), offset: new(4, 4));
            button.Clicked.Add(tabView.OnClick);
        });

        SceneObject Face(string name, BoxStyle style, TextStyle textStyle)
        {
            var face = tab.AddChild(name);
            face.FillParent();
            face.IsActiveSelf = false;
            faces.Add(face.AddBackground(style));
            texts.Add(face.AddText(text, textStyle with { Wraps = false }));
            texts[^1].FillParent(Theme.SpacingXS);
            return face;
        }

        static void Show(BoxGraphic face, ControlState state) =>
            (face.PressedFraction, face.Tint) =
                (state == ControlState.Pressed ? 1 : 0, state == ControlState.Hovered ? new(1.05f, 1.05f, 1.05f) : Colour.White);
    }
}
