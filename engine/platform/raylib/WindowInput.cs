using Raylib_cs;

namespace Engine.Platform;

/// <summary>A queue of input events, made from the state of mouse and keyboard.</summary>
sealed class WindowInput
{
    static readonly (KeyboardKey Theirs, Key Ours)[] keys = [.. Enum.GetValues<KeyboardKey>().Distinct()
        .Select(static key => (key, Ours: ToEngineKey(key))).Where(static pair => pair.Ours != Key.None)];

    static readonly MouseButton[] buttons = [MouseButton.Left, MouseButton.Right, MouseButton.Middle];

    readonly Queue<InputEvent> events = new(64);
    readonly List<KeyboardKey> pressedKeys = [];
    readonly MissedClickDetector? clickDetector = MissedClickDetector.TryCreate();

    // the mouse position from the window's upper left corner, in the window's units, which can be larger than pixels
    Vector2 mousePosition = new(float.NaN);
    bool wasMinimised;

    /// <summary>True once the player has asked to close the window. It is remembered here, because the library reports it only once.</summary>
    public bool IsClosing { get; private set; }

    /// <summary>True if <see cref="PollEvents"/> must be called again before all clicks so far are in the queue.</summary>
    public bool HasUndecidedClick => clickDetector?.HasUndecidedClick == true;

    public bool TryTakeEvent(out InputEvent next) => events.TryDequeue(out next);

    public void ShutDown() => clickDetector?.ShutDown();

    public void PollEvents(int windowHeightForFlippingY)
    {
        Raylib.PollInputEvents();
        IsClosing |= Raylib.WindowShouldClose();
        var before = mousePosition;
        mousePosition = Raylib.GetMousePosition();
        var position = ToPixels(mousePosition, windowHeightForFlippingY);
        var hasMoved = mousePosition != before;
        clickDetector?.UpdateClickCounts();
        // The click that restores a minimised window isn't meant for the game. Nor are clicks while the pointer or the focus is elsewhere.
        var canClickInWindow = !wasMinimised && Raylib.IsWindowFocused() && Raylib.IsCursorOnScreen();
        wasMinimised = Raylib.IsWindowMinimized();
        for (var button = 0; button < buttons.Length; button++)
        {
            var isPressed = Raylib.IsMouseButtonPressed(buttons[button]);
            var pressPosition = ToPixels(mousePosition - DragSincePress, windowHeightForFlippingY);
            if (isPressed)
                events.Enqueue(new InputEvent(InputKind.PointerDown, pressPosition, button));
            if (clickDetector?.FindMissedClick(button, isPressed, canClickInWindow, position) is { } place)
            {
                // a quick swipe is missed in the same way as a click; it must not press what is at its end
                events.Enqueue(new InputEvent(InputKind.PointerDown, HasMovedSinceRelease ? place : pressPosition, button));
                events.Enqueue(new InputEvent(InputKind.PointerUp, place, button));
                hasMoved = true;
            }
            if (Raylib.IsMouseButtonReleased(buttons[button]))
                events.Enqueue(new InputEvent(InputKind.PointerUp, ToPixels(HasMovedSinceRelease ? before : mousePosition, windowHeightForFlippingY), button));
        }
        if (hasMoved)
            events.Enqueue(new InputEvent(InputKind.PointerMove, position));
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != Vector2.Zero)
            events.Enqueue(new InputEvent(InputKind.Scroll, position, ScrollNotches: wheel));
        // adds the notches of the mouse wheel that the library has missed; it reports at most one notch in each check
        if (clickDetector?.FindMissedClick(MissedClickDetector.WheelUpButton, wheel.Y > 0, canClickInWindow, position) is { } upAt)
            events.Enqueue(new InputEvent(InputKind.Scroll, upAt, ScrollNotches: Vector2.UnitY));
        if (clickDetector?.FindMissedClick(MissedClickDetector.WheelDownButton, wheel.Y < 0, canClickInWindow, position) is { } downAt)
            events.Enqueue(new InputEvent(InputKind.Scroll, downAt, ScrollNotches: -Vector2.UnitY));
        PollPressed(position);
        foreach (var (theirs, ours) in keys)
        {
            if (Raylib.IsKeyPressed(theirs) && !pressedKeys.Contains(theirs))
                events.Enqueue(new InputEvent(InputKind.KeyDown, position, Key: ours));
            else if (Raylib.IsKeyPressedRepeat(theirs))
                events.Enqueue(new InputEvent(InputKind.KeyRepeat, position, Key: ours));
            if (Raylib.IsKeyReleased(theirs))
                events.Enqueue(new InputEvent(InputKind.KeyUp, position, Key: ours));
        }
        while (TryTakeLetter(position))
            continue;
    }

    /// <summary>Adds events for the pressed keys and the typed letters. The library keeps them in two separate queues, so each key that types a
    /// letter takes the next one from the queue of letters.</summary>
    void PollPressed(Vector2 position)
    {
        pressedKeys.Clear();
        var isCommand = Raylib.IsKeyDown(KeyboardKey.LeftControl) || Raylib.IsKeyDown(KeyboardKey.RightControl)
            || Raylib.IsKeyDown(KeyboardKey.LeftSuper) || Raylib.IsKeyDown(KeyboardKey.RightSuper);
        for (var key = (KeyboardKey)Raylib.GetKeyPressed(); key != KeyboardKey.Null; key = (KeyboardKey)Raylib.GetKeyPressed())
        {
            pressedKeys.Add(key);
            if (ToEngineKey(key) is var ours && ours != Key.None)
            {
                events.Enqueue(new InputEvent(InputKind.KeyDown, position, Key: ours));
                // the key was pressed and released since the last check
                if (!Raylib.IsKeyDown(key))
                    events.Enqueue(new InputEvent(InputKind.KeyUp, position, Key: ours));
            }
            if (!isCommand && TypesLetter(key))
                TryTakeLetter(position);
        }
    }

    bool TryTakeLetter(Vector2 position)
    {
        var letter = Raylib.GetCharPressed();
        if (letter > 0)
            events.Enqueue(new InputEvent(InputKind.Text, position, Character: letter));
        return letter > 0;
    }

    static bool TypesLetter(KeyboardKey key) =>
        key is >= KeyboardKey.Space and < KeyboardKey.Escape or >= KeyboardKey.Kp0 and <= KeyboardKey.KpAdd or KeyboardKey.KpEqual;

    static Vector2 ToPixels(Vector2 point, int windowHeight)
    {
        var pixel = point * Raylib.GetRenderHeight() / Math.Max(1, Raylib.GetScreenHeight());
        return pixel with { Y = windowHeight - pixel.Y };
    }

    /// <summary>How far the mouse has moved since the last press of a button, in the window's units.</summary>
    static Vector2 DragSincePress => Raylib.GetGestureDragVector() * new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());

    /// <summary>True if the mouse has moved since its button was released. After such a movement, the window library measures <see cref="DragSincePress"/> from
    /// the corner of the window, so that it equals the mouse position.</summary>
    bool HasMovedSinceRelease => Vector2.Distance(DragSincePress, mousePosition) < 1;

    static Key ToEngineKey(KeyboardKey key) => key switch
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
