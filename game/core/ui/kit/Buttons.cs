namespace Vantor.UI.Kit;

/// <summary>Things to press.</summary>
public static class Buttons
{
    // the tint belongs to the game, which colours a button by what it costs
    static readonly Colour light = new(1.06f, 1.06f, 1.06f);

    public const float SecondTapSeconds = 0.5f;

    /// <summary>A button with a text, which may hold icons.</summary>
    public static Button Button(this SceneObject parent, Style style, string text, Action? action = null, float width = -1, float height = Theme.ButtonHeight, string? name = null)
    {
        var (box, letters) = Theme.ButtonOf(style);
        var button = parent.Pressable(box, action, name ?? text, face => Label(face, text, letters));
        button.Object.Sized(width, height);
        return button.Heard();
    }

    static void Label(SceneObject face, string text, TextStyle style)
    {
        var label = face.Text(text, style with { Wraps = false });
        label.Object.Name = "label";
        label.Object.Filling();
        label.Rect.OffsetMin = new(Theme.Space, 0);
        label.Rect.OffsetMax = new(-Theme.Space, 0);
    }

    /// <summary>The text on a button that was built with one.</summary>
    public static Text LabelOf(Button button) => button.Object.Find("label")!.Get<Text>()!;

    /// <summary>A square button with a picture.</summary>
    public static Button IconButton(this SceneObject parent, Style style, string icon, Action? action = null, float size = 52, string? name = null)
    {
        var box = Theme.ButtonOf(style).Box;
        var button = parent.Pressable(box with { Radius = size * 0.3f }, action, name ?? icon, face => face.Icon(icon).Object.Pinned(new(0.5f), new(size * 0.58f)));
        button.Object.Sized(size, size).Rect!.SizeDelta = new(size);
        return button.Heard();
    }

    /// <summary>The red cross at the upper right of what can be closed. One with an action leaves its screen, so the back key presses it too.</summary>
    public static Button CloseButton(this SceneObject parent, Action? action = null)
    {
        var box = Theme.ButtonOf(Style.Close).Box;
        var cross = parent.Pressable(box with { Radius = 30, Edge = 3, Gloss = 0 }, null, "close", face => face.Icon("cross").Object.Pinned(new(0.5f), new(16)))
            .Heard(AudioList.BUTTON_CLOSE);
        if (action is null)
            return cross;
        // what lies below isn't meant by the second half of a double tap
        cross.Clicked.Add(() => TapShield.AfterTap(cross.Rect.World));
        cross.Clicked.Add(action);
        cross.Object.Add<BackButtonUI>(back => back.button = cross);
        return cross;
    }

    /// <summary>Lets what has no face of a button grow a little under the mouse, and shrink under a finger.</summary>
    public static Button Springy(this Button button)
    {
        var (thing, rest) = (button.Object, button.Object.LocalScale);
        button.Look = state => thing.LocalScale = rest * state switch { ControlState.Over => 1.05f, ControlState.Pressed => 0.95f, _ => 1 };
        return button;
    }

    /// <summary>A box that gives way when it is pressed, lights up under the mouse and turns grey when it is off.
    /// What <paramref name="build"/> puts on its face moves along.</summary>
    public static Button Pressable(this SceneObject parent, BoxStyle style, Action? action, string name, Action<SceneObject>? build = null)
    {
        var body = parent.Child(name);
        body.Add<Layer>();
        var shape = body.Add<Shape>(shape => shape.Style = style);
        var face = body.Child("face");
        face.Filling();
        face.Rect!.OffsetMin = new(0, style.Edge);
        build?.Invoke(face);
        return body.Add<Button>(button =>
        {
            if (action is not null)
                button.Clicked.Add(action);
            button.Look = state => Show(shape, face.Rect, state, style);
        });
    }

    /// <summary>Gives a button that was built in one style the face of another.</summary>
    public static void Wear(this Button button, Style style)
    {
        var (shape, face, box) = (button.Object.Get<Shape>()!, button.Object.Find("face")!.Rect!, Theme.ButtonOf(style).Box);
        // letters change their outline on the way from grey
        button.Look?.Invoke(ControlState.Off);
        button.Look = state => Show(shape, face, state, box);
        button.Look(button.State);
    }

    static void Show(Shape shape, Rect face, ControlState state, BoxStyle style)
    {
        var isPressed = state == ControlState.Pressed;
        var off = Theme.ButtonOf(Style.Off).Box;
        shape.Style = state switch
        {
            ControlState.Off => style with { Fill = off.Fill, FillBelow = off.FillBelow, EdgeColour = off.EdgeColour },
            ControlState.Over => style with { Fill = style.Fill * light, FillBelow = style.FillBelow * light, EdgeColour = style.EdgeColour * light },
            _ => style,
        };
        shape.Pressed = isPressed ? 1 : 0;
        face.AnchoredPosition = new(0, isPressed ? -style.Edge / 2 : style.Edge / 2);
        // letters are outlined in the colour of the edge
        var (before, now) = state == ControlState.Off ? (style.EdgeColour, off.EdgeColour) : (off.EdgeColour, style.EdgeColour);
        foreach (var text in face.Object.GetAllInBranch<Text>(withInactive: true))
            if (text.Style.Outline == before)
                text.Style = text.Style with { Outline = now };
    }
}
