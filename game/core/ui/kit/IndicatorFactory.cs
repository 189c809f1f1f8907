namespace Vantor.UI.Kit;

/// <summary>Creates progress bars, timers and tabs.</summary>
public static class IndicatorFactory
{
    /// <summary>Creates a progress bar that moves smoothly to its new value.</summary>
    public static FillBar AddAnimatedProgressBar(this SceneObject parent, Colour topColour, Colour bottomColour,
        float height = 20, float width = -1, bool isOnDarkBackground = false)
    {
        var filledPart = parent.AddProgressBar(fraction: 0, topColour, bottomColour, height, isOnDarkBackground, width);
        return AddFillBar<FillBar>(filledPart);
    }

    /// <summary>Creates a progress bar whose colour changes from red through orange to green as it fills.</summary>
    public static FillBarColor AddRedToGreenProgressBar(this SceneObject parent, float height = 20, float width = -1)
    {
        // the bar is white, so that its tint alone decides the colour
        var filledPart = parent.AddProgressBar(fraction: 0, Colour.White, Theme.ShadedWhite, height, width: width);
        var bar = AddFillBar<FillBarColor>(filledPart);
        bar.gradient = [(0, Theme.Red), (0.5f, Theme.Orange), (1, Theme.GainColour)];
        bar.graphicsColor = [filledPart.Object.Get<BoxGraphic>()!];
        return bar;
    }

    /// <summary>Adds the component that moves the filled part of a progress bar.</summary>
    static T AddFillBar<T>(AnchoredRect filledPart) where T : FillBar, new()
    {
        var track = filledPart.Object.Parent!;
        return track.Add<T>(bar =>
        {
            bar.fillBarType = FillBarType.SlicedFilledImage;
            bar.slicedFilledImage = filledPart;
            bar.effectType = FillBar.EffectType.Lerp;
        });
    }

    /// <summary>Creates a progress bar with a text such as "3 of 10".</summary>
    public static ValueBar AddProgressBarWithText(this SceneObject parent, Colour topColour, Colour bottomColour, float height = 28, float width = -1)
    {
        var bar = parent.AddAnimatedProgressBar(topColour, bottomColour, height, width);
        var text = bar.Object.AddEmptyText(Theme.CardName with { Wraps = false });
        text.FillParent();
        return bar.Object.Add<ValueBar>(valueBar =>
        {
            valueBar.fillBar = bar;
            valueBar.text = text;
        });
    }

    /// <summary>Colours a value red in the lower third, orange in the middle and green in the upper third.</summary>
    public static ColorByValue AddRedToGreenColourScale(this SceneObject owner) => owner.Add<ColorByValue>(static scale => scale.colorSettingsArray =
        [new(Theme.Red, 1 / 3f), new(Theme.OrangeBottom, 2 / 3f), new(Theme.GreenBottom, 1)]);

    /// <summary>Creates a countdown with a clock icon.</summary>
    /// <param name="hasRing">Adds a ring around the clock that fills up. The timer must then be given its total duration.</param>
    public static TimerUI AddTimer(this SceneObject parent, float width = 150, bool isOnDarkBackground = false, bool hasRing = false)
    {
        const float height = 34;
        var timer = parent.AddChild("timer").SetFixedSize(width, height);
        var sunkenPill = Theme.SunkenArea with { CornerRadius = height / 2 };
        timer.Add<BoxGraphic>(shape => shape.Style = isOnDarkBackground ? Theme.Pill : sunkenPill);

        // the clock is smaller if it has to fit into the ring, and the text begins further to the right
        var ring = hasRing ? AddTimerRing(timer) : null;
        var clockSize = hasRing ? 18 : 26;
        var clockDistanceFromLeft = hasRing ? 8 : 5;
        var textDistanceFromLeft = hasRing ? 38 : 34;
        timer.AddIcon("clock").PinAt(Anchor.Left, size: new(clockSize), offset: new(clockDistanceFromLeft, 0));

        var darkText = Theme.CardName with { FontSize = 16, Wraps = false };
        var text = timer.AddEmptyText(isOnDarkBackground ? Theme.TextOnGlass : darkText);
        text.FillParent();
        text.Rect.OffsetMin = new(textDistanceFromLeft, 0);
        text.Rect.OffsetMax = new(hasRing ? -Theme.SpacingXS : -Theme.SpacingS, 0);

        return timer.Add<TimerUI>(ui =>
        {
            ui.timerText = text;
            ui.fillBarImage = ring;
        });
    }

    /// <summary>Adds a pale ring and, in front of it, the blue ring that fills up. Returns the blue one.</summary>
    static Image AddTimerRing(SceneObject timer)
    {
        AddRing(Theme.TrackColour);
        var filledRing = AddRing(Theme.Blue);
        filledRing.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
        return filledRing;

        Image AddRing(Colour colour)
        {
            var ring = timer.AddIcon("ring");
            ring.PinAt(Anchor.Left, size: new(30), offset: new(2, 0));
            ring.Tint = colour;
            return ring;
        }
    }

    /// <summary>Creates a row of tabs.</summary>
    public static TabGroup AddTabs(this SceneObject parent, params (string Id, string Text)[] tabs)
    {
        var row = parent.AddRow(spacing: Theme.SpacingXS, name: "tabs");
        var group = row.Add<TabGroup>();
        foreach (var (id, text) in tabs)
            group.tabs.Add(AddTab<Tab>(row, id, text));
        return group;
    }

    /// <summary>Creates tabs for pictures of items. The pictures are set later.</summary>
    public static TabGroup AddItemTabs(this SceneObject parent, int count)
    {
        const float tabHeight = 76, pictureSize = tabHeight - Theme.SpacingM;
        var row = parent.AddRow(spacing: Theme.SpacingXS, name: "item tabs");
        var group = row.Add<TabGroup>();
        for (var index = 0; index < count; index++)
        {
            var tab = AddTab<TabItemIcon>(row, $"{index}", "", tabHeight);
            var picture = tab.Object.AddEmptyPicture(pictureSize);
            picture.PinAt(Anchor.Centre, size: new(pictureSize), offset: new(0, 2));
            tab.icons = [picture];
            group.tabs.Add(tab);
        }

        return group;
    }

    /// <summary>Template of a single tab. Its text is set later.</summary>
    public static readonly PooledTemplate<Tab> TabTemplate = new("tab", static parent => AddTab<Tab>(parent, "tab", ""));

    /// <summary>Adds a tab with one face for each of its states: selected, not selected and locked. Only the face of the current state is shown.</summary>
    static T AddTab<T>(SceneObject row, string id, string text, float height = Theme.MinTouchSize) where T : Tab, new()
    {
        var tabObject = row.AddChild(id).SetSize(height: height, grow: 1);
        // an invisible background, so that the player can tap anywhere on the tab
        tabObject.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });

        var plainText = Theme.CardName with { FontSize = 17 };
        var (selected, selectedText) = AddFace("selected", Theme.SelectedTab, Theme.CreateTextOnColour(17, Theme.TealEdge));
        var (deselected, deselectedText) = AddFace("deselected", Theme.UnselectedTab, plainText with { Colour = Theme.MutedBrown });
        var (locked, lockedText) = AddFace("locked", Theme.LockedTab, plainText with { Colour = Theme.GreyEdge });
        locked.Object.AddIcon("lock").PinAt(Anchor.TopRight, size: new(20), offset: new(4, 4));

        var button = tabObject.Add<Button>(button => button.StateChanged = state =>
        {
            ShowButtonState(selected, state);
            ShowButtonState(deselected, state);
            ShowButtonState(locked, state);
        }).AddClickSound();

        return tabObject.Add<T>(tab =>
        {
            tab.id = id;
            tab.selectedTab = selected.Object;
            tab.deselectedTab = deselected.Object;
            tab.lockedTab = locked.Object;
            tab.tabTexts = [selectedText, deselectedText, lockedText];
            button.Clicked.Add(tab.OnClick);
        });

        (BoxGraphic Background, Text Text) AddFace(string name, BoxStyle boxStyle, TextStyle textStyle)
        {
            var face = tabObject.AddChild(name).FillParent();
            face.IsActiveSelf = false;
            var background = face.AddBackground(boxStyle);
            var faceText = face.AddText(text, textStyle with { Wraps = false });
            faceText.FillParent(Theme.SpacingXS);
            return (background, faceText);
        }
    }

    /// <summary>Lets a tab's background look pressed, or brighter under the mouse.</summary>
    static void ShowButtonState(BoxGraphic background, ControlState state)
    {
        background.PressedFraction = state == ControlState.Pressed ? 1 : 0;
        background.Tint = state == ControlState.Hovered ? new(1.05f, 1.05f, 1.05f) : Colour.White;
    }
}
