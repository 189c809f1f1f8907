namespace Vantor.UI.Kit;

/// <summary>Creates buttons with labels, prices and sounds. Can also let a key press a button, and protect a button from accidental taps.</summary>
public static class ActionButtonFactory
{
    const float LinkHeight = 30;

    /// <summary>Creates a button with a label and an optional value beside it, such as a price.</summary>
    public static ButtonUI AddActionButton(this SceneObject parent, ButtonStyle style, string label,
        Action? onClick = null, string? value = null, float width = -1, float height = Theme.ButtonHeight, string? name = null)
    {
        var textStyle = Theme.GetButtonStyle(style).Text with { Wraps = false };
        Text? labelText = null, valueText = null;
        var button = parent.AddBoxButton(Theme.GetButtonStyle(style).Box, null, name ?? label, face =>
        {
            var row = face.AddRow(null, Theme.SpacingXS, new Insets(Theme.SpacingS, 0), "texts");
            row.FillParent();
            row.Get<RowLayout>()!.Alignment = new(0.5f);
            labelText = row.AddText(label, textStyle);
            if (value is not null)
                valueText = row.AddText(value, textStyle);
        });
        button.Object.SetSize(width, height);
        return button.Object.Add<ButtonUI>(ui =>
        {
            ui.SetBoxButton(button);
            ui.textButton = labelText;
            ui.valueText = valueText;
            ui.actionButton = onClick;
        });
    }

    /// <summary>Creates a button with a localized label. Without a width, it shares the row equally with its neighbours.</summary>
    public static ButtonUI AddActionButton(this SceneObject parent, ButtonStyle style, LocalizedText label,
        Action? onClick = null, float width = -1, float height = Theme.ButtonHeight, string? name = null)
    {
        var button = parent.AddActionButton(style, "", onClick, width: width, height: height, name: name ?? label.key);
        button.textButton!.Localize(label);
        if (width < 0)
            button.Object.SetSize(grow: 1);
        return button;
    }

    /// <summary>Lets the Enter key press this button.</summary>
    public static ButtonUI PressOnEnterKey(this ButtonUI buttonUI, bool isIgnoredByTutorialTips = false)
    {
        buttonUI.Object.Add<EnterKeyShortcut>(enter => (enter.button, enter.isIgnoredByTutorialTips) = (buttonUI.button, isIgnoredByTutorialTips));
        return buttonUI;
    }

    /// <summary>Lets the back key press this button.</summary>
    public static ButtonUI PressOnBackKey(this ButtonUI buttonUI)
    {
        buttonUI.Object.Add<BackButtonUI>(back => back.button = buttonUI.button);
        return buttonUI;
    }

    /// <summary>Protects a button that spends or gives away something.
    /// For a moment after the button appears, it ignores taps, because they may have been meant for an object that was there before.</summary>
    /// <param name="restartsWhenPageOpens">True if the protection restarts each time the page opens.
    /// If the button changes its meaning later, call <see cref="AccidentalTapGuard.Restart"/>.</param>
    public static T AddAccidentalTapGuard<T>(this T buttonUI, bool restartsWhenPageOpens = true) where T : ButtonUIBase
    {
        buttonUI.tapGuard ??= buttonUI.Object.Add<AccidentalTapGuard>(guard => guard.restartsWhenPageOpens = restartsWhenPageOpens);
        buttonUI.tapGuard.restartsWhenPageOpens = restartsWhenPageOpens;
        return buttonUI;
    }

    /// <summary>Plays a sound when the button is clicked.</summary>
    public static Button AddClickSound(this Button button, SoundName? sound = null)
    {
        button.Object.Add<ButtonUI>(ui => (ui.button, ui.audioClickData.audioClip) = (button, sound ?? AudioList.BUTTON_CLICK));
        return button;
    }

    /// <summary>Creates a button for copying a text. After a click, its icon shows for a moment that the text was copied.</summary>
    public static Button AddCopyButton(this SceneObject parent, Action onClick, float size = 52)
    {
        var button = parent.AddIconButton(ButtonStyle.Secondary, "copy", onClick, size);
        var icon = button.Object.Find("picture")!.Get<Image>()!;
        button.Clicked.Add(() =>
        {
            icon.Picture = Icons.Get("copied");
            icon.Object.LocalScale = new(0.5f);
            icon.Object.TweenScale(Vector3.One, 0.25f, Ease.BackOut);
            icon.Object.TweenScale(Vector3.One, 0, delay: 1.2f).OnEnd = () => icon.Picture = Icons.Get("copy");
        });
        return button;
    }

    /// <summary>Creates a text that is clicked like a link.</summary>
    public static Button AddLinkButton(this SceneObject parent, LocalizedText label, Action onClick)
    {
        var link = parent.AddChild(label.key).SetSize(height: LinkHeight, grow: 1);
        link.Add<CachedUiLayer>();

        // the touch area is taller than the text, so that a finger can hit it
        link.AddChild("touch").FillParent((LinkHeight - Theme.MinTouchSize) / 2).Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var text = link.AddText(label, Theme.Link);
        text.FillParent();
        return link.Add<Button>(button =>
        {
            button.Clicked.Add(onClick);
            button.StateChanged = state => text.Style = Theme.GetLinkStyle(state);
        }).AddClickSound();
    }
}
