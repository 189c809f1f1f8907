using Engine.Platform;
using SDL;

namespace Tests.Engine;

public sealed class WindowTests
{
    /// <summary>The position of the mouse, in units of SDL from the upper left corner of the window.</summary>
    const int MouseX = 10, MouseY = 20;

    /// <summary>Where a finger touches the window, as fractions of its width and height from the upper left corner.</summary>
    const float FingerX = 0.5f, FingerY = 0.25f;
    const int FingerNumber = 7;

    /// <summary>A new window has 1280 x 720 units. The expected scale enlarges it on a large screen, and makes it smaller if it doesn't fit.</summary>
    /// <param name="width">The width of the screen.</param>
    /// <param name="height">The height of the screen.</param>
    /// <param name="keepsSize">Whether the window isn't enlarged to fill a part of a large screen.</param>
    [Theory]
    [InlineData(1920, 1080, 1, false, 1.125f)]
    [InlineData(3840, 2160, 1, false, 2.25f)]
    [InlineData(3840, 2160, 1, true, 1)]
    [InlineData(2880, 1800, 2, false, 2)]
    [InlineData(1280, 720, 1, true, 0.85f)]
    public void Window_scale_depends_on_screen_size_and_pixel_density(int width, int height, float pixelDensity, bool keepsSize, float expectedScale) =>
        Assert.Equal(expectedScale, WindowDevice.GetWindowScale(new(1280, 720), new(width, height), pixelDensity, keepsSize), 0.001f);

    [Fact]
    public void Restored_window_height_is_reduced_to_fit_the_screen()
    {
        // a machine without a screen can't open a window
        const int tooLargeHeight = 100_000;
        if (WindowDevice.TryOpen("test", restoredState: new(800, tooLargeHeight)) is not { } window)
            return;

        using (window)
        {
            // the window updates its State half a second after the last change
            for (var frame = 0; frame < 60 && window.State.Height == tooLargeHeight; frame++)
                window.EndFrame();
            Assert.Equal(800, window.State.Width);

            const int minHeight = 360, maxScreenHeight = 10_000;
            Assert.InRange(window.State.Height, minHeight, maxScreenHeight);
        }
    }

    [Fact]
    public void Clicks_touches_keys_and_letters_reach_the_engine_in_their_order()
    {
        // a machine without a screen can't open a window
        if (WindowDevice.TryOpen("test", width: 640, height: 360) is not { } window)
            return;

        using (window)
        {
            PushSystemEvents(
                CreateRightButtonEvent(isDown: true), CreateRightButtonEvent(isDown: false),
                CreateFingerEvent(isDown: true), CreateFingerEvent(isDown: false),
                CreateIgnoredTouchpadEvent(),
                CreateWheelEvent(),
                CreateIgnoredKeyEvent(),
                CreateKeyEvent(SDL_Keycode.SDLK_C, isDown: true), CreateTextEvent("ü\U0001F388\0"u8), CreateKeyEvent(SDL_Keycode.SDLK_C, isDown: false));
            var received = TakeReceivedInput(window);

            const int rightButton = 1, balloonSymbol = 0x1F388;
            Vector2 mouse = GetMousePositionInEngine(window), finger = GetFingerPositionInEngine(window);
            Assert.Equal(
            [
                new(InputKind.PointerDown, mouse, Button: rightButton), new(InputKind.PointerUp, mouse, Button: rightButton),
                new(InputKind.PointerDown, finger, Finger: FingerNumber), new(InputKind.PointerUp, finger, Finger: FingerNumber),
                new(InputKind.Scroll, mouse, ScrollNotches: Vector2.UnitY),
                new(InputKind.KeyDown, default, Key: Key.C),
                new(InputKind.Text, default, Character: 'ü'), new(InputKind.Text, default, Character: balloonSymbol),
                new(InputKind.KeyUp, default, Key: Key.C),
            ], received);
        }
    }

    /// <summary>Converts the position of the mouse to that of the engine, which counts in pixels from the lower left corner of the window. A unit of SDL can be
    /// several pixels.</summary>
    static unsafe Vector2 GetMousePositionInEngine(WindowDevice window)
    {
        var pixelsPerUnit = SDL3.SDL_GetWindowPixelDensity(SDL3.SDL_GL_GetCurrentWindow());
        return new(MouseX * pixelsPerUnit, window.Height - MouseY * pixelsPerUnit);
    }

    static Vector2 GetFingerPositionInEngine(WindowDevice window) => new(window.Width * FingerX, window.Height * (1 - FingerY));

    /// <summary>Returns the input that the window has received, without movements, which only the real mouse can have caused.</summary>
    static List<InputEvent> TakeReceivedInput(WindowDevice window)
    {
        var received = new List<InputEvent>();
        while (window.TryTakeInput(out var input))
            if (input.Kind != InputKind.PointerMove)
                received.Add(input);
        return received;
    }

    /// <summary>Adds events to the queue of SDL, as if the player had caused them.</summary>
    static unsafe void PushSystemEvents(params SDL_Event[] events)
    {
        foreach (var systemEvent in events)
            SDL3.SDL_PushEvent(&systemEvent);
    }

    static SDL_Event CreateRightButtonEvent(bool isDown)
    {
        const byte rightMouseButton = 3;
        var type = isDown ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP;
        return new() { button = new() { type = type, button = rightMouseButton, down = isDown, x = MouseX, y = MouseY } };
    }

    static SDL_Event CreateWheelEvent() =>
        new() { wheel = new() { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = 1, mouse_x = MouseX, mouse_y = MouseY } };

    static SDL_Event CreateKeyEvent(SDL_Keycode key, bool isDown)
    {
        var type = isDown ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP;
        return new() { key = new() { type = type, key = key, down = isDown } };
    }

    /// <summary>The engine doesn't know this key.</summary>
    static SDL_Event CreateIgnoredKeyEvent() => CreateKeyEvent(SDL_Keycode.SDLK_CAPSLOCK, isDown: true);

    /// <param name="literal">A text in UTF-8 that ends with 0. It must be a literal, because SDL reads it later.</param>
    static unsafe SDL_Event CreateTextEvent(ReadOnlySpan<byte> literal)
    {
        fixed (byte* text = literal)
            return new() { text = new() { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = text } };
    }

    static SDL_Event CreateFingerEvent(bool isDown, uint windowId = 1)
    {
        var type = isDown ? SDL_EventType.SDL_EVENT_FINGER_DOWN : SDL_EventType.SDL_EVENT_FINGER_UP;
        return new() { tfinger = new() { type = type, fingerID = (SDL_FingerID)FingerNumber, x = FingerX, y = FingerY, windowID = (SDL_WindowID)windowId } };
    }

    /// <summary>A finger on a touchpad belongs to no window, and the engine ignores it.</summary>
    static SDL_Event CreateIgnoredTouchpadEvent() => CreateFingerEvent(isDown: true, windowId: 0);
}
