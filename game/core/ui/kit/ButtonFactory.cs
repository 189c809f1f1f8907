namespace Vantor.UI.Kit;

/// <summary>Creates buttons.</summary>
public static class ButtonFactory
{
    // factor that brightens a button under the mouse; it changes the background's colours, because the button's tint is already used to colour price buttons
    static readonly Colour hoverBrightness = new(1.06f, 1.06f, 1.06f);

    /// <summary>Creates a button with a text. The text may contain icons.</summary>
    public static Button AddButton(this SceneObject parent, ButtonStyle style, string text,
        Action? onClick = null, float width = -1, float height = Theme.ButtonHeight, string? name = null)
    {
        var (boxStyle, textStyle) = Theme.GetButtonStyle(style);
        var button = parent.AddBoxButton(boxStyle, onClick, name ?? text, face => AddLabel(face, text, textStyle));
        button.Object.SetSize(width, height);
        return button.AddClickSound();
    }

    static void AddLabel(SceneObject face, string text, TextStyle style)
    {
        var label = face.AddText(text, style with { Wraps = false });
        label.Object.Name = "label";
        label.FillParent();
        label.Rect.OffsetMin = new(Theme.SpacingS, 0);
        label.Rect.OffsetMax = new(-Theme.SpacingS, 0);
    }

    /// <summary>Returns the text component of a button from <see cref="AddButton"/>.</summary>
    public static Text GetLabel(Button button) => button.Object.Find("label")!.Get<Text>()!;

    /// <summary>Creates a square button with an icon.</summary>
    /// <param name="size">Width and height of the button. The icon is smaller.</param>
    public static Button AddIconButton(this SceneObject parent, ButtonStyle style, string icon, Action? onClick = null, float size = 52, string? name = null)
    {
        var boxStyle = Theme.GetButtonStyle(style).Box with { CornerRadius = size * 0.3f };
        var button = parent.AddBoxButton(boxStyle, onClick, name ?? icon,
            face => face.AddIcon(icon).PinAt(Anchor.Centre, size: new(size * 0.58f)));
        button.Object.SetFixedSize(size, size);
        return button.AddClickSound();
    }

    /// <summary>Creates the red cross that closes a window. If it has an action, the back key presses it too.</summary>
    public static Button AddCloseButton(this SceneObject parent, Action? onClick = null)
    {
        var boxStyle = Theme.GetButtonStyle(ButtonStyle.Close).Box with { CornerRadius = 30, EdgeHeight = 3, GlossStrength = 0 };
        var cross = parent.AddBoxButton(boxStyle, onClick: null, "close", static face => face.AddIcon("cross").PinAt(Anchor.Centre, size: new(16)));
        cross.AddClickSound(AudioList.BUTTON_CLOSE);
        if (onClick is null)
            return cross;

        // ignores the second tap of a double tap, which would also close a window behind this one
        cross.Clicked.Add(cross.World.Ui.Input.IgnoreDoubleTap);
        cross.Clicked.Add(onClick);
        cross.Object.Add<BackButtonUI>(backKey => backKey.button = cross);
        return cross;
    }

    /// <summary>Enlarges the button a little under the mouse, and shrinks it while it is pressed.
    /// Not for buttons from <see cref="AddBoxButton"/>, which have other effects.</summary>
    public static Button ScaleWhenTouched(this Button button)
    {
        var target = button.Object;
        var normalScale = target.LocalScale;
        button.StateChanged = state => target.LocalScale = normalScale * state switch
        {
            ControlState.Hovered => 1.05f,
            ControlState.Pressed => 0.95f,
            _ => 1,
        };
        return button;
    }

    /// <summary>
    /// Creates a button with a background of this style. The button sinks when pressed, is brighter under the mouse, and grey when disabled.
    /// <paramref name="buildContent"/> adds objects to the button's face. They move together with this face.
    /// </summary>
    public static Button AddBoxButton(this SceneObject parent, BoxStyle style, Action? onClick, string name, Action<SceneObject>? buildContent = null)
    {
        var body = parent.AddChild(name);
        body.Add<CachedUiLayer>();
        var background = body.Add<BoxGraphic>(shape => shape.Style = style);

        // the face is the part above the background's lower edge
        var face = body.AddChild("face").FillParent();
        face.Rect!.OffsetMin = new(0, style.EdgeHeight);
        buildContent?.Invoke(face);

        return body.Add<Button>(button =>
        {
            if (onClick is not null)
                button.Clicked.Add(onClick);
            button.StateChanged = state => ShowState(background, face.Rect, state, style);
        });
    }

    /// <summary>Changes the style of a button that has already been created.</summary>
    public static void SetStyle(this Button button, ButtonStyle style)
    {
        var background = button.Object.Get<BoxGraphic>()!;
        var face = button.Object.Find("face")!.Rect!;
        var boxStyle = Theme.GetButtonStyle(style).Box;

        // grey buttons of all styles have the same text colours, which the new style can replace
        ShowAsDisabled(button);
        button.StateChanged = state => ShowState(background, face, state, boxStyle);
        button.StateChanged(button.State);
    }

    static void ShowAsDisabled(Button button) => button.StateChanged?.Invoke(ControlState.Disabled);

    /// <summary>Changes the look of a button when it is pressed, under the mouse or disabled.</summary>
    /// <param name="style">The style of the button's background in the normal state.</param>
    static void ShowState(BoxGraphic background, AnchoredRect face, ControlState state, BoxStyle style)
    {
        background.Style = GetBackgroundStyle(style, state);

        // the face moves up and down together with the background
        var isPressed = state == ControlState.Pressed;
        background.PressedFraction = isPressed ? 1 : 0;
        face.AnchoredPosition = new(0, isPressed ? -style.EdgeHeight / 2 : style.EdgeHeight / 2);

        var isGrey = state == ControlState.Disabled || style == Theme.GetButtonStyle(ButtonStyle.Disabled).Box;
        UpdateTextColours(face.Object, isGrey, style.EdgeColour);
    }

    /// <summary>Makes the white texts of a button dark while it is grey, because some players can't tell its grey from green.</summary>
    static void UpdateTextColours(SceneObject face, bool isGrey, Colour edgeColour)
    {
        var onColour = (Letters: Colour.White, Outline: edgeColour);
        var onGrey = (Letters: Theme.DisabledTextColour, Outline: Theme.DisabledTextOutline);
        if (isGrey)
            ReplaceTextColours(face, oldColours: onColour, newColours: onGrey);
        else
            ReplaceTextColours(face, oldColours: onGrey, newColours: onColour);
    }

    /// <summary>Returns the style of the button's background in a state: grey if it is disabled, and brighter under the mouse.</summary>
    static BoxStyle GetBackgroundStyle(BoxStyle normalStyle, ControlState state)
    {
        switch (state)
        {
            case ControlState.Disabled:
                var disabledStyle = Theme.GetButtonStyle(ButtonStyle.Disabled).Box;
                return normalStyle with
                {
                    FillColour = disabledStyle.FillColour,
                    GradientBottomColour = disabledStyle.GradientBottomColour,
                    EdgeColour = disabledStyle.EdgeColour,
                };
            case ControlState.Hovered:
                return normalStyle with
                {
                    FillColour = normalStyle.FillColour * hoverBrightness,
                    GradientBottomColour = normalStyle.GradientBottomColour * hoverBrightness,
                    EdgeColour = normalStyle.EdgeColour * hoverBrightness,
                };
            default:
                return normalStyle;
        }
    }

    /// <summary>Gives new colours to all texts that have exactly the old ones. Texts with colours of their own keep them.</summary>
    static void ReplaceTextColours(SceneObject face, (Colour Letters, Colour Outline) oldColours, (Colour Letters, Colour Outline) newColours)
    {
        foreach (var text in face.GetAllInBranch<Text>(withInactive: true))
            if (text.Style.Colour == oldColours.Letters && text.Style.OutlineColour == oldColours.Outline)
                text.Style = text.Style with { Colour = newColours.Letters, OutlineColour = newColours.Outline };
    }
}
