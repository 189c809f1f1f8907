using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>Takes the window's events from the system and translates them for the engine.</summary>
sealed unsafe partial class WindowInput(SDL_Window* window)
{
    // some events of the system, such as a typed text, become several events for the engine
    readonly Queue<InputEvent> events = [];

    /// <summary>The connection to the Wayland desktop; 0 on other systems.</summary>
    readonly nint waylandDisplay = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WAYLAND_DISPLAY_POINTER, 0);

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_error")]
    private static partial int GetWaylandError(nint display);

    /// <summary>True once the player has asked to close the window, or the Wayland desktop has ended.</summary>
    public bool IsClosing { get; private set; }

    /// <summary>Takes the player's next input event. Returns false if there is none.</summary>
    public bool TryTakeEvent(out InputEvent next)
    {
        // when a Wayland desktop has ended, SDL could wait for its events forever
        if (waylandDisplay != 0 && GetWaylandError(waylandDisplay) != 0)
            IsClosing = true;

        SDL_Event received;
        while (events.Count == 0 && !IsClosing && SDL_PollEvent(&received))
            Translate(received);
        return events.TryDequeue(out next);
    }

    /// <summary>Adds the engine's events for an event of the system to the queue. An event that the engine doesn't need adds none.</summary>
    void Translate(in SDL_Event received)
    {
        switch (received.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                IsClosing = true;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                events.Enqueue(new(InputKind.PointerMove, ToPixels(received.motion.x, received.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                AddMouseButton(received.button);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                var wheel = received.wheel;
                events.Enqueue(new(InputKind.Scroll, ToPixels(wheel.mouse_x, wheel.mouse_y), ScrollNotches: new(wheel.x, wheel.y)));
                break;
            case >= SDL_EventType.SDL_EVENT_FINGER_DOWN and <= SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                AddFinger(received.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                AddKey(received.key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                foreach (var letter in (received.text.GetText() ?? "").EnumerateRunes())
                    events.Enqueue(new(InputKind.Text, Vector2.Zero, Character: letter.Value));
                break;
        }
    }

    void AddMouseButton(in SDL_MouseButtonEvent click)
    {
        var kind = click.down ? InputKind.PointerDown : InputKind.PointerUp;
        if (GetButton(click.Button) is { } button)
            events.Enqueue(new(kind, ToPixels(click.x, click.y), button));
    }

    void AddKey(in SDL_KeyboardEvent pressed)
    {
        var key = ToEngineKey(pressed.key);
        if (key == Key.None)
            return;

        var kind = InputKind.KeyUp;
        if (pressed.down)
            kind = pressed.repeat ? InputKind.KeyRepeat : InputKind.KeyDown;
        events.Enqueue(new(kind, Vector2.Zero, Key: key));
    }

    void AddFinger(in SDL_TouchFingerEvent finger)
    {
        // fingers on a touchpad have no window, and only move the mouse pointer
        if (finger.windowID == 0)
            return;

        var kind = finger.type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => InputKind.PointerDown,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => InputKind.PointerMove,
            SDL_EventType.SDL_EVENT_FINGER_UP => InputKind.PointerUp,
            _ => InputKind.PointerCancel,
        };

        // SDL reports fractions of the window from its upper left corner, but the engine counts pixels from the lower left one
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        var position = new Vector2(finger.x * width, (1 - finger.y) * height);
        events.Enqueue(new(kind, position, Finger: (int)finger.fingerID));
    }

    /// <summary>Converts a position from the window's upper left corner, in units that can be larger than pixels, to pixels from the lower left
    /// corner.</summary>
    Vector2 ToPixels(float x, float y)
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        return new Vector2(0, height) + new Vector2(x, -y) * SDL_GetWindowPixelDensity(window);
    }

    /// <summary>Returns the engine's number of a mouse button, or null if the engine doesn't use this button.</summary>
    static int? GetButton(SDLButton button) => button switch
    {
        SDLButton.SDL_BUTTON_LEFT => 0,
        SDLButton.SDL_BUTTON_RIGHT => 1,
        SDLButton.SDL_BUTTON_MIDDLE => 2,
        _ => null,
    };

    static Key ToEngineKey(SDL_Keycode key) => key switch
    {
        >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(key - SDL_Keycode.SDLK_A),
        >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => Key.D0 + (int)(key - SDL_Keycode.SDLK_0),
        >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => Key.F1 + (int)(key - SDL_Keycode.SDLK_F1),
        SDL_Keycode.SDLK_ESCAPE => Key.Escape,
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
        SDL_Keycode.SDLK_TAB => Key.Tab,
        SDL_Keycode.SDLK_SPACE => Key.Space,
        SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
        SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_INSERT => Key.Insert,
        SDL_Keycode.SDLK_LEFT => Key.Left,
        SDL_Keycode.SDLK_RIGHT => Key.Right,
        SDL_Keycode.SDLK_UP => Key.Up,
        SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_HOME => Key.Home,
        SDL_Keycode.SDLK_END => Key.End,
        SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
        SDL_Keycode.SDLK_LSHIFT or SDL_Keycode.SDLK_RSHIFT => Key.Shift,
        SDL_Keycode.SDLK_LCTRL or SDL_Keycode.SDLK_RCTRL => Key.Control,
        SDL_Keycode.SDLK_LALT or SDL_Keycode.SDLK_RALT => Key.Alt,
        SDL_Keycode.SDLK_LGUI or SDL_Keycode.SDLK_RGUI => Key.Command,
        _ => Key.None,
    };
}
