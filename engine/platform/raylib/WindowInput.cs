using Raylib_cs;

namespace Engine.Platform;

/// <summary>A queue of input events, made from the state of mouse and keyboard.</summary>
sealed class WindowInput
{
    static readonly (KeyboardKey Theirs, Key Ours)[] keys = [.. Enum.GetValues<KeyboardKey>().Distinct()
        .Select(static key => (key, Ours: Translate(key))).Where(static pair => pair.Ours != Key.None)];

    static readonly MouseButton[] buttons = [MouseButton.Left, MouseButton.Right, MouseButton.Middle];

    readonly Queue<InputEvent> events = new(64);
    readonly List<KeyboardKey> pressed = [];
    readonly MissedClickDetector? clicks = MissedClickDetector.TryListen();

    // the mouse position in the window's units, which can be larger than pixels, from the upper left corner
    Vector2 mouse = new(float.NaN);
    bool wasMinimised;

    /// <summary>True once the player has asked to close the window. It is remembered here, because the library reports it only once.</summary>
    public bool IsClosing { get; private set; }

    public bool TryTake(out InputEvent next) => events.TryDequeue(out next);

    public void End() => clicks?.End();

    public void Poll(int height)
    {
        Raylib.PollInputEvents();
        IsClosing |= Raylib.WindowShouldClose();
        var before = mouse;
        mouse = Raylib.GetMousePosition();
        var at = ToPixels(mouse, height);
        var hasMoved = mouse != before;
        clicks?.Poll();
        // the click that brings a minimised window back was meant for what lay there
        var isOurs = !wasMinimised && Raylib.IsWindowFocused() && Raylib.IsCursorOnScreen();
        wasMinimised = Raylib.IsWindowMinimized();
        for (var button = 0; button < buttons.Length; button++)
        {
            var isPressed = Raylib.IsMouseButtonPressed(buttons[button]);
            if (isPressed)
                events.Enqueue(new InputEvent(InputKind.PointerDown, ToPixels(mouse - DragSincePress, height), button));
            if (clicks?.FindMissed(button, isPressed, isOurs, at) is { } place)
            {
                events.Enqueue(new InputEvent(InputKind.PointerDown, place, button));
                events.Enqueue(new InputEvent(InputKind.PointerUp, place, button));
                hasMoved = true;
            }
            if (Raylib.IsMouseButtonReleased(buttons[button]))
                events.Enqueue(new InputEvent(InputKind.PointerUp, ToPixels(HasMovedSinceRelease ? before : mouse, height), button));
        }
        if (hasMoved)
            events.Enqueue(new InputEvent(InputKind.PointerMove, at));
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != Vector2.Zero)
            events.Enqueue(new InputEvent(InputKind.Scroll, at, Scroll: wheel));
        // if the wheel has turned by several notches since the last check, the library reports only one
        if (clicks?.FindMissed(MissedClickDetector.WheelUp, wheel.Y > 0, isOurs, at) is { } upAt)
            events.Enqueue(new InputEvent(InputKind.Scroll, upAt, Scroll: Vector2.UnitY));
        if (clicks?.FindMissed(MissedClickDetector.WheelDown, wheel.Y < 0, isOurs, at) is { } downAt)
            events.Enqueue(new InputEvent(InputKind.Scroll, downAt, Scroll: -Vector2.UnitY));
        PollPressed(at);
        foreach (var (theirs, ours) in keys)
        {
            if (Raylib.IsKeyPressed(theirs) && !pressed.Contains(theirs))
                events.Enqueue(new InputEvent(InputKind.KeyDown, at, Key: ours));
            else if (Raylib.IsKeyPressedRepeat(theirs))
                events.Enqueue(new InputEvent(InputKind.KeyRepeat, at, Key: ours));
            if (Raylib.IsKeyReleased(theirs))
                events.Enqueue(new InputEvent(InputKind.KeyUp, at, Key: ours));
        }
        while (TryTakeLetter(at))
            continue;
    }

    /// <summary>Adds events for the keys that went down and for the typed letters. The library keeps them in two
    /// separate queues, so each key that writes takes the next letter.</summary>
    void PollPressed(Vector2 at)
    {
        pressed.Clear();
        var isCommand = Raylib.IsKeyDown(KeyboardKey.LeftControl) || Raylib.IsKeyDown(KeyboardKey.RightControl)
            || Raylib.IsKeyDown(KeyboardKey.LeftSuper) || Raylib.IsKeyDown(KeyboardKey.RightSuper);
        for (var key = (KeyboardKey)Raylib.GetKeyPressed(); key != KeyboardKey.Null; key = (KeyboardKey)Raylib.GetKeyPressed())
        {
            pressed.Add(key);
            if (Translate(key) is var ours && ours != Key.None)
            {
                events.Enqueue(new InputEvent(InputKind.KeyDown, at, Key: ours));
                // the key went down and up since the last check
                if (!Raylib.IsKeyDown(key))
                    events.Enqueue(new InputEvent(InputKind.KeyUp, at, Key: ours));
            }
            if (!isCommand && Writes(key))
                TryTakeLetter(at);
        }
    }

    bool TryTakeLetter(Vector2 at)
    {
        var letter = Raylib.GetCharPressed();
        if (letter > 0)
            events.Enqueue(new InputEvent(InputKind.Text, at, Text: letter));
        return letter > 0;
    }

    static bool Writes(KeyboardKey key) =>
        key is >= KeyboardKey.Space and < KeyboardKey.Escape or >= KeyboardKey.Kp0 and <= KeyboardKey.KpAdd or KeyboardKey.KpEqual;

    static Vector2 ToPixels(Vector2 point, int height)
    {
        var pixel = point * Raylib.GetRenderHeight() / Math.Max(1, Raylib.GetScreenHeight());
        return pixel with { Y = height - pixel.Y };
    }

    /// <summary>How far the mouse has moved since the last press of a button, in the window's units.</summary>
    static Vector2 DragSincePress => Raylib.GetGestureDragVector() * new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());

    /// <summary>True if the mouse has moved since its button was released. The library then measures the drag from the corner of the window.</summary>
    bool HasMovedSinceRelease => Vector2.Distance(DragSincePress, mouse) < 1;

    static Key Translate(KeyboardKey key) => key switch
    {
        >= KeyboardKey.A and <= KeyboardKey.Z => Key.A + (key - KeyboardKey.A),
        >= KeyboardKey.Zero and <= KeyboardKey.Nine => Key.D0 + (key - KeyboardKey.Zero),
        >= KeyboardKey.F1 and <= KeyboardKey.F12 => Key.F1 + (key - KeyboardKey.F1),
        KeyboardKey.Escape => Key.Escape,
        KeyboardKey.Enter or KeyboardKey.KpEnter => Key.Enter,
        KeyboardKey.Tab => Key.Tab,
        KeyboardKey.Space => Key.Space,
        KeyboardKey.Backspace => Key.Backspace,
        KeyboardKey.Delete => Key.Delete,
        KeyboardKey.Insert => Key.Insert,
        KeyboardKey.Left => Key.Left,
        KeyboardKey.Right => Key.Right,
        KeyboardKey.Up => Key.Up,
        KeyboardKey.Down => Key.Down,
        KeyboardKey.Home => Key.Home,
        KeyboardKey.End => Key.End,
        KeyboardKey.PageUp => Key.PageUp,
        KeyboardKey.PageDown => Key.PageDown,
        KeyboardKey.LeftShift or KeyboardKey.RightShift => Key.Shift,
        KeyboardKey.LeftControl or KeyboardKey.RightControl => Key.Control,
        KeyboardKey.LeftAlt or KeyboardKey.RightAlt => Key.Alt,
        KeyboardKey.LeftSuper or KeyboardKey.RightSuper => Key.Command,
        _ => Key.None,
    };
}
