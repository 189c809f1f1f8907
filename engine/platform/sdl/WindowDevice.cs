using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>The game's window on a real (or virtual) screen.</summary>
public sealed unsafe class WindowDevice : IDevice
{
    const long FrameNanoseconds = 1_000_000_000 / 60;

    /// <summary>The part of the screen's width or height that a new window fills.</summary>
    const float ScreenFraction = 0.75f;

    /// <summary>The height of a window's title bar on a screen with a scale of 100 %.</summary>
    const int TitleBarHeight = 32;

    /// <summary>How long the window must stay unchanged until its state counts as chosen by the player.</summary>
    const int MillisecondsUntilStateCounts = 500;

    /// <summary>The names that drivers without a graphics card report.</summary>
    static readonly string[] softwareRenderers = ["llvmpipe", "softpipe", "SwiftShader"];

    readonly SDL_Window* window;
    readonly bool isWayland = SDL_GetCurrentVideoDriver() == "wayland";
    readonly WindowInput input;
    readonly QuadBatch quads = new();
    readonly SceneRenderer sceneRenderer = new();
    readonly GpuTimer gpuTimer = new();
    long nextFrameNanoseconds;

    /// <summary>True if the window must be maximised when it next changes from full screen to a normal window.</summary>
    bool mustStillMaximise;

    /// <summary>The state after the last frame. It becomes <see cref="State"/> when it hasn't changed for a while.</summary>
    WindowState latestState;
    ulong lastChangeMilliseconds;

    WindowDevice(SDL_Window* window, string title, bool keepsSize, WindowState? restoredState)
    {
        this.window = window;
        input = new WindowInput(window);
        Title = title;
        GraphicsCardName = PtrToStringUTF8(Gl.GetString(Gl.RendererName)) ?? "";
        IsSoftwareRendered = softwareRenderers.Any(name => GraphicsCardName.Contains(name, StringComparison.OrdinalIgnoreCase));
        Quality = IsSoftwareRendered ? RenderQuality.Low : RenderQuality.High;

        // under Wayland, SDL would otherwise never return from showing a frame if the desktop ends at that moment
        SDL_GL_SetSwapInterval(isWayland ? 0 : 1);
        SDL_SetWindowMinimumSize(window, 640, 360);
        if (restoredState is { } state)
        {
            FillScreenOrMaximise(state);
            return;
        }

        // keeps the window's size if there is no graphics card, because the processor draws larger windows too slowly
        FitToScreen(keepsSize || IsSoftwareRendered);

        // the automatic size doesn't count as a change by the player
        State = ReadState();
    }

    /// <summary>Fills the screen or maximises the window, if it was so before. Call this when the window is already open, because under X11, SDL doesn't notice
    /// that a window is maximised while it appears.</summary>
    void FillScreenOrMaximise(in WindowState state)
    {
        State = state;
        IsFullScreen = state.IsFullScreen;
        if (!state.IsMaximised)
            return;

        var isMaximised = !IsFullScreen && SDL_MaximizeWindow(window);
        mustStillMaximise = !isMaximised;
    }

    /// <summary>Opens the window. If the machine can't show one, returns null and tells the player the reason.</summary>
    /// <param name="keepsSize">True to keep the given size; otherwise the window is adapted to the screen.</param>
    /// <param name="restoredState">The <see cref="State"/> of an earlier window. The new one gets it instead of the given size.</param>
    public static WindowDevice? TryOpen(string title, int width = 1280, int height = 720, bool keepsSize = false, WindowState? restoredState = null)
    {
        NativeAllocator.ApplySettings();
        try
        {
            return new WindowDevice(OpenWindow(title, width, height, restoredState), title, keepsSize, restoredState);
        }
        catch (Exception failure) when (failure is DllNotFoundException or NotSupportedException or TypeInitializationException)
        {
            // a TypeInitializationException contains the exception with the actual reason
            var reason = failure.InnerException ?? failure;
            var problem = $"No window can be opened: {reason.Message}";
            Log.Error(problem);

            // a player who has started the game with a double click sees no log
            SystemErrorMessages.ShowError(title, problem);
            return null;
        }
    }

    /// <summary>Opens a window with a connection to the graphics card. Throws an exception with the reason if that is impossible.</summary>
    static SDL_Window* OpenWindow(string title, int width, int height, WindowState? restoredState)
    {
        SDL_SetAppMetadata(title, null, title);
        ChangeSettings();
        RequestOpenGlVersion();
        IgnoreX11Errors();
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new NotSupportedException($"there is no screen ({SDL_GetError()})");

        if (restoredState is { } state)
            (width, height) = GetRestoredSize(state);
        var window = SDL_CreateWindow(title, width, height,
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        if (window is null)
            throw new NotSupportedException($"the screen offers no OpenGL ({SDL_GetError()})");

        // some drivers that are too old provide an older version instead of the requested one
        var hasOpenGl = SDL_GL_CreateContext(window) is not null;
        if (!hasOpenGl || string.CompareOrdinal(GetOpenGlVersion(), "3.3") < 0)
        {
            SDL_DestroyWindow(window);
            throw new NotSupportedException("the graphics driver offers no OpenGL 3.3. A newer one may help.");
        }

        return window;
    }

    static void RequestOpenGlVersion()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
    }

    /// <summary>Returns the version that the graphics driver provides, such as "4.6.0" and the driver's name. Doesn't use the functions of <see cref="Gl"/>,
    /// because that class fails if an old driver lacks one of them.</summary>
    static string? GetOpenGlVersion()
    {
        var getString = (delegate* unmanaged<int, byte*>)SDL_GL_GetProcAddress("glGetString");
        return PtrToStringUTF8(getString(Gl.Version));
    }

    /// <summary>Lets the game continue after an error of the X server. By default, the game would end without a message of its own, for example if the screen
    /// offers no OpenGL.</summary>
    static void IgnoreX11Errors()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libX11.so.6", out var library))
            return;

        var setErrorHandler = (delegate* unmanaged<delegate* unmanaged[Cdecl]<nint, nint, int>, nint>)NativeLibrary.GetExport(library, "XSetErrorHandler");
        setErrorHandler(&IgnoreX11Error);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int IgnoreX11Error(nint display, nint error) => 0;

    /// <summary>Changes the settings of SDL whose defaults don't suit the game.</summary>
    static void ChangeSettings()
    {
        // a click that brings the window to the front also counts for the game
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // fingers on the screen count only as fingers, and a pen only as a mouse; otherwise, SDL would report their touches twice
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);

        // the screen may switch itself off as usual
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8);

        // otherwise KDE's desktop shows no shadows and no transparent windows while the game is open
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"u8);

        // the game handles signals such as Ctrl+C itself
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);

        // changes of the window's size and place are finished when their function returns
        SDL_SetHint(SDL_HINT_VIDEO_SYNC_WINDOW_OPERATIONS, "1"u8);

        // With XInput2, SDL listens to the mouse and to the X server's pointer, which repeats the mouse. It then reports many short clicks twice.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2"u8, "0"u8);

        // Wayland is only used if there is no X server, because under Wayland, SDL often can't detect that the window is minimised. An auction would then go on
        // without the player. The priority ignores variables such as SDL_VIDEODRIVER, which may name a system that isn't running.
        if (OperatingSystem.IsLinux())
            SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, "x11,wayland"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
    }

    /// <summary>Returns the factor that adapts the size of a new window to the screen's size and to its number of pixels per inch.</summary>
    /// <param name="keepsSize">True if a window on a large screen isn't enlarged to fill a part of it.</param>
    public static float GetWindowScale(Vector2 windowSize, Vector2 screenSize, float pixelDensity, bool keepsSize)
    {
        // with these scales, the window would be as wide or as high as the screen
        var fullScales = screenSize / windowSize;
        var scale = pixelDensity;
        if (!keepsSize)
            scale = MathF.Max(scale, ScreenFraction * MathF.Min(fullScales.X, fullScales.Y));

        // leaves space for the window's title bar and borders
        var maxScale = MathF.Min(0.95f * fullScales.X, 0.85f * fullScales.Y);
        return MathF.Min(scale, maxScale);
    }

    /// <summary>Returns the size with which a window opens again. It is smaller than before if the screen has become too small.</summary>
    static (int Width, int Height) GetRestoredSize(in WindowState state)
    {
        var screen = SDL_GetPrimaryDisplay();
        var scale = SDL_GetDisplayContentScale(screen);
        SDL_Rect usableArea;
        SDL_GetDisplayUsableBounds(screen, &usableArea);

        // leaves space for the title bar, and as much below the window, because it opens in the middle of the screen
        var maxHeight = usableArea.h - 2 * TitleBarHeight * scale;
        var width = MathF.Min(state.Width * scale, usableArea.w);
        var height = MathF.Min(state.Height * scale, maxHeight);
        return ((int)MathF.Round(width), (int)MathF.Round(height));
    }

    /// <summary>Adapts the size of a new window to its screen, and moves the window to the middle.</summary>
    void FitToScreen(bool keepsSize)
    {
        SDL_Rect screen;
        int width, height;
        if (!SDL_GetDisplayBounds(SDL_GetDisplayForWindow(window), &screen) || !SDL_GetWindowSize(window, &width, &height))
            return;

        var scale = GetWindowScale(new(width, height), new(screen.w, screen.h), GetMissingEnlargement(), keepsSize);
        var hasRightSize = scale == 1;
        if (hasRightSize)
            return;

        // With X11, a screen that isn't higher than the window is usually a virtual one. The window may then fill it completely.
        var isVirtualScreen = SDL_GetCurrentVideoDriver() == "x11" && screen.h <= height;
        if (scale < 1 && isVirtualScreen)
            return;

        SDL_SetWindowSize(window, (int)(width * scale), (int)(height * scale));
        SDL_SetWindowPosition(window, (int)SDL_WINDOWPOS_CENTERED, (int)SDL_WINDOWPOS_CENTERED);
    }

    /// <summary>Returns how much larger the window must be, because its screen has many pixels per inch. Some systems enlarge all windows by themselves; this
    /// part is left out.</summary>
    float GetMissingEnlargement()
    {
        var neededEnlargement = SDL_GetWindowDisplayScale(window);
        var enlargementBySystem = SDL_GetWindowPixelDensity(window);
        return MathF.Max(1, neededEnlargement / enlargementBySystem);
    }

    /// <summary>Sets the icon that the desktop shows for the window.</summary>
    public void SetIcon(Picture picture)
    {
        fixed (byte* pixels = picture.ToStraightAlpha())
        {
            var icon = SDL_CreateSurfaceFrom(picture.Width, picture.Height, SDL_PIXELFORMAT_RGBA32, (nint)pixels, picture.Width * 4);
            SDL_SetWindowIcon(window, icon);
            SDL_DestroySurface(icon);
        }
    }

    /// <summary>The name of the graphics card, as its driver reports it.</summary>
    public string GraphicsCardName { get; }

    /// <summary>True if there is no graphics card, so that the processor draws.</summary>
    public bool IsSoftwareRendered { get; }

    public void FreeMemory()
    {
        sceneRenderer.RemoveUnseenMeshes();
        GC.Collect(2, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        NativeAllocator.ReleaseUnusedMemory();
    }

    /// <summary>The quality of the 3D picture. At first, it is low on a computer without a graphics card, and high otherwise.</summary>
    public RenderQuality Quality { get; set; }

    /// <summary>The colour of the screen where nothing is drawn.</summary>
    public Colour BackgroundColour { get; set; } = Colour.Black;

    public float ResolutionScale
    {
        get => sceneRenderer.ResolutionScale;
        set => sceneRenderer.ResolutionScale = value;
    }

    /// <summary>Milliseconds that the graphics card took for the last finished frame. Null if the processor draws, because its other work would change the
    /// measured time.</summary>
    public double? GpuMilliseconds => IsSoftwareRendered ? null : gpuTimer.Milliseconds;

    public int Width => Math.Max(1, GetSize().Width);
    public int Height => Math.Max(1, GetSize().Height);
    public bool HasFocus => HasFlag(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);
    public bool IsMinimised => HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED);
    public bool IsClosing => input.IsClosing;

    bool HasFlag(SDL_WindowFlags flag) => (SDL_GetWindowFlags(window) & flag) != 0;

    (int Width, int Height) GetSize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        return (width, height);
    }

    public bool IsFullScreen
    {
        get => HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        set
        {
            if (value == IsFullScreen)
                return;

            // Some Wayland desktops close a window that changes from full screen to maximised, because its title bar makes it too high. So a maximised window
            // gets its normal size before it fills the screen, and is maximised again afterwards.
            if (value && isWayland && HasFlag(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED))
                mustStillMaximise = SDL_RestoreWindow(window);
            SDL_SetWindowFullscreen(window, value);
            if (!value && mustStillMaximise)
                mustStillMaximise = !SDL_MaximizeWindow(window);
        }
    }

    /// <summary>How the player has arranged the window, for the next start.</summary>
    public WindowState State { get; private set; }

    /// <summary>Returns the window's current state. In full screen or maximised, this contains the last normal size.</summary>
    WindowState ReadState()
    {
        int width, height;
        var scale = SDL_GetDisplayContentScale(SDL_GetDisplayForWindow(window));
        var isScreenConnected = scale != 0;
        if (!isScreenConnected || !SDL_GetWindowSize(window, &width, &height))
            return State;

        if (IsFullScreen)
            return State with { IsFullScreen = true };
        if (HasFlag(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED))
            return State with { IsMaximised = true, IsFullScreen = false };
        return new WindowState((int)MathF.Round(width / scale), (int)MathF.Round(height / scale));
    }

    /// <summary>Stores the window's state when it has stayed the same for a while. A maximised window that changes to full screen looks like a normal one for a
    /// moment, and this must not be stored.</summary>
    void StoreStateWhenStable()
    {
        var currentState = ReadState();
        if (currentState != latestState)
        {
            latestState = currentState;
            lastChangeMilliseconds = SDL_GetTicks();
        }
        else if (SDL_GetTicks() - lastChangeMilliseconds > MillisecondsUntilStateCounts)
            State = currentState;
    }

    public bool ReceivesText
    {
        get => SDL_TextInputActive(window);
        set => _ = value ? SDL_StartTextInput(window) : SDL_StopTextInput(window);
    }

    public string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    public string Title
    {
        get;
        set => SDL_SetWindowTitle(window, field = value);
    }

    public bool TryTakeInput(out InputEvent next) => input.TryTakeEvent(out next);

    public void BeginFrame()
    {
        gpuTimer.Begin();
        quads.ScreenSize = new(Width, Height);
        Gl.BindFramebuffer(Gl.Framebuffer, SceneRenderer.WindowFramebuffer);
        Gl.Viewport(0, 0, Width, Height);
        Gl.Disable(Gl.ScissorTest);
        Gl.ClearColour(BackgroundColour.R, BackgroundColour.G, BackgroundColour.B, 1);
        Gl.Clear(Gl.ColourBit | Gl.DepthBit);
    }

    /// <summary>Shows the frame and waits until the next one is due.</summary>
    public void EndFrame()
    {
        quads.DrawCollectedQuads();
        gpuTimer.End();

        // doesn't show the frame while the window is minimised, because on some systems the program would wait until the window is restored
        if (IsMinimised)
        {
            // waits longer than a frame, because the player doesn't see the game
            Thread.Sleep(millisecondsTimeout: 100);
            return;
        }

        SDL_GL_SwapWindow(window);
        StoreStateWhenStable();
        WaitForNextFrame();
    }

    void WaitForNextFrame()
    {
        var now = (long)SDL_GetTicksNS();
        // if this frame was late, the next one comes earlier, but the game never catches up more than one frame
        nextFrameNanoseconds = Math.Max(nextFrameNanoseconds + FrameNanoseconds, now - FrameNanoseconds);
        if (now < nextFrameNanoseconds)
            SDL_DelayNS((ulong)(nextFrameNanoseconds - now));
    }

    public ITexture CreateTexture(int width, int height) => new GlTexture(width, height);

    public void Draw(in TexturedQuad quad) => quads.Add(quad);

    public void SetClip(Box2? area)
    {
        quads.DrawCollectedQuads();
        if (area is not { } visibleArea)
        {
            Gl.Disable(Gl.ScissorTest);
            return;
        }

        var left = (int)MathF.Round(visibleArea.Min.X);
        var bottom = (int)MathF.Round(visibleArea.Min.Y);
        var right = (int)MathF.Round(visibleArea.Max.X);
        var top = (int)MathF.Round(visibleArea.Max.Y);
        Gl.Enable(Gl.ScissorTest);
        Gl.Scissor(left, bottom, Math.Max(0, right - left), Math.Max(0, top - bottom));
    }

    public void Draw(RenderScene renderScene, in CameraView view, ITexture? target = null, int layerMask = -1, bool isOverlay = false)
    {
        quads.DrawCollectedQuads();
        if (target is null)
            sceneRenderer.Draw(renderScene, view, Quality, SceneRenderer.WindowFramebuffer, Width, Height, layerMask, isOverlay);
        else if (target is GlTexture { IsDisposed: false } texture)
            sceneRenderer.Draw(renderScene, view, Quality, texture.FramebufferId, texture.Width, texture.Height, layerMask);

        // the following quads are drawn in the window again
        Gl.BindFramebuffer(Gl.Framebuffer, SceneRenderer.WindowFramebuffer);
        Gl.Viewport(0, 0, Width, Height);
    }

    public Picture CaptureScreenshot()
    {
        quads.DrawCollectedQuads();
        var width = Width;
        var height = Height;
        var flipped = new Picture(width, height);
        Gl.BindFramebuffer(Gl.Framebuffer, SceneRenderer.WindowFramebuffer);
        fixed (byte* pixels = flipped.Pixels)
            Gl.ReadPixels(0, 0, width, height, Gl.Rgba, Gl.UnsignedByte, pixels);

        // OpenGL returns the lowest row first, but a picture begins with the highest one
        var picture = new Picture(width, height);
        var rowBytes = width * 4;
        for (var row = 0; row < height; row++)
            flipped.Pixels.AsSpan(row * rowBytes, rowBytes).CopyTo(picture.Pixels.AsSpan((height - 1 - row) * rowBytes));

        // no pixel of a window is transparent, whatever its alpha value says
        for (var alpha = 3; alpha < picture.Pixels.Length; alpha += 4)
            picture.Pixels[alpha] = 255;
        return picture;
    }

    public void Dispose()
    {
        SDL_GL_DestroyContext(SDL_GL_GetCurrentContext());
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
