namespace Vantor.UI.Kit;

/// <summary>Creates buttons with labels, prices and sounds. Can also let a key press a button, and protect a button from accidental taps.</summary>
public static class ActionButtonFactory
{
    const float LinkHeight = 30;

    /// <summary>Creates a button with a label and an optional value beside it, such as a price.</summary>
    public static ButtonUI AddActionButton(this SceneObject parent, ButtonStyle style, string label,
        Action? onClick = null, string? value = null, float width = -1, float height = Theme.ButtonHeight, string? name = null)
    {
        var (boxStyle, styleOfText) = Theme.GetButtonStyle(style);
        var textStyle = styleOfText with { Wraps = false };
        Text? labelText = null, valueText = null;

        // The click is handled by the ButtonUI below, which also plays the sound and ignores accidental taps.
        var button = parent.AddBoxButton(boxStyle, onClick: null, name ?? label, face =>
        {
            var row = face.AddRow(spacing: Theme.SpacingXS, padding: new Insets(Theme.SpacingS, 0), name: "texts");
            row.FillParent().CentreChildrenHorizontally();
            labelText = row.AddText(label, textStyle);
            if (value is not null)
                valueText = row.AddText(value, textStyle);
        });
        button.Object.SetSize(width, height);

        return button.Object.Add<ButtonUI>(ui =>
        {
            ui.SetButtonAndBackground(button);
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
        buttonUI.Object.Add<EnterKeyShortcut>(enterKey =>
        {
            enterKey.button = buttonUI.button;
            enterKey.isIgnoredByTutorialTips = isIgnoredByTutorialTips;
        });
        return buttonUI;
    }

    /// <summary>Lets the back key press this button.</summary>
    public static ButtonUI PressOnBackKey(this ButtonUI buttonUI)
    {
        buttonUI.Object.Add<BackButtonUI>(backKey => backKey.button = buttonUI.button);
        return buttonUI;
    }

    /// <summary>Protects a button that spends or gives away something.
    /// For a moment after the button appears, it ignores taps, because they may have been meant for an object that was there before.</summary>
    /// <param name="restartsWhenPageOpens">True if the protection restarts each time the page opens.
    /// If the button changes its meaning later, call <see cref="AccidentalTapGuard.Restart"/>.</param>
    public static T AddAccidentalTapGuard<T>(this T buttonUI, bool restartsWhenPageOpens = true) where T : ButtonUIBase
    {
        if (buttonUI.tapGuard is { } existingGuard)
            existingGuard.restartsWhenPageOpens = restartsWhenPageOpens;
        else
            buttonUI.tapGuard = buttonUI.Object.Add<AccidentalTapGuard>(guard => guard.restartsWhenPageOpens = restartsWhenPageOpens);
        return buttonUI;
    }

    /// <summary>Plays a sound when the button is clicked.</summary>
    /// <param name="sound">The sound; null for the usual click.</param>
    public static Button AddClickSound(this Button button, SoundName? sound = null)
    {
        button.Object.Add<ButtonUI>(ui =>
        {
            ui.button = button;
            ui.audioClickData.audioClip = sound ?? AudioList.BUTTON_CLICK;
        });
        return button;
    }

    /// <summary>Creates a button for copying a text. After a click, its icon shows for a moment that the text was copied.</summary>
    /// <param name="onClick">Copies the text.</param>
    public static Button AddCopyButton(this SceneObject parent, Action onClick, float size = 52)
    {
        var button = parent.AddIconButton(ButtonStyle.Secondary, "copy", onClick, size);
        var icon = button.Object.Find("picture")!.Get<Image>()!;
        button.Clicked.Add(ShowCopied);
        return button;

        void ShowCopied()
        {
            icon.Picture = Icons.Get("copied");
            icon.Object.LocalScale = new(0.5f);
            icon.Object.TweenScale(Vector3.One, seconds: 0.25f, Ease.BackOut);

            // this animation changes nothing, but its end restores the picture
            var pause = icon.Object.TweenScale(Vector3.One, seconds: 0, delay: 1.2f);
            pause.OnEnd = () => icon.Picture = Icons.Get("copy");
        }
    }

    /// <summary>Creates a text that is clicked like a link.</summary>
    public static Button AddLinkButton(this SceneObject parent, LocalizedText label, Action onClick)
    {
        var link = parent.AddChild(label.key).SetSize(height: LinkHeight, grow: 1);
        link.Add<CachedUiLayer>();

        // the touch area is taller than the text, so that a finger can hit it
        const float touchAreaMargin = (LinkHeight - Theme.MinTouchSize) / 2;
        link.AddChild("touch").FillParent(touchAreaMargin).Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

        var text = link.AddText(label, Theme.Link);
        text.FillParent();
        return link.Add<Button>(button =>
        {
            button.Clicked.Add(onClick);
            button.StateChanged = state => text.Style = Theme.GetLinkStyle(state);
        }).AddClickSound();
    }
}
