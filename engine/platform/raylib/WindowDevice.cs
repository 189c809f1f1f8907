using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Platform;

/// <summary>The game's window on a real (or virtual) screen.</summary>
public sealed unsafe class WindowDevice : IDevice
{
    static readonly double frameTicks = Stopwatch.Frequency / 60.0;

    /// <summary>The title of the window that is just opening.</summary>
    static string openingTitle = "";

    const float ScreenFraction = 0.75f;

    readonly WindowInput input = new();
    readonly QuadBatch quads;
    readonly SceneRenderer sceneRenderer;
    readonly GpuTimer timer = new();
    double nextFrameTicks;

    // true if the window was maximised before it filled the screen
    bool wasMaximised;

    WindowDevice(string title)
    {
        Title = title;
        quads = new QuadBatch();
        sceneRenderer = new SceneRenderer { WaitForDrawing = WaitForDrawing };
        GraphicsCardName = ReadGraphicsCardName();
        IsSoftwareRendered = IsSoftwareRenderer(GraphicsCardName);
        Quality = IsSoftwareRendered ? RenderQuality.Low : RenderQuality.High;
    }

    static string ReadGraphicsCardName() => Marshal.PtrToStringUTF8((nint)Gl.GetString(Gl.RendererName)) ?? "";

    /// <summary>Opens the window. If the machine can't show one, returns null and tells the player the reason.</summary>
    /// <param name="keepsSize">True to keep the given size; otherwise the window is adapted to the screen.</param>
    public static WindowDevice? TryOpen(string title, int width = 1280, int height = 720, bool keepsSize = false)
    {
        NativeAllocator.ApplySettings();
        if (DisplayCheck.FindProblem() is { } fault)
        {
            ReportProblem(title, $"No window can be opened: {fault}.");
            return null;
        }
        try
        {
            openingTitle = title;
            Raylib.SetTraceLogCallback(&EndIfDriverIsTooOld);
            Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
            // AlwaysRunWindow keeps the game running while its window is minimised; without it, a minimised game wouldn't even react to being closed
            Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
            Raylib.InitWindow(width, height, title);
            Raylib.SetTraceLogLevel(TraceLogLevel.None);
            DisplayCheck.Disconnect();
            Raylib.SetExitKey(KeyboardKey.Null);
            Raylib.SetWindowMinSize(640, 360);
            // keeps the window's size if there is no graphics card, because the processor draws larger windows too slowly
            FitToScreen(width, height, keepsSize || IsSoftwareRenderer(ReadGraphicsCardName()));
            return new WindowDevice(title);
        }
        catch (Exception failure) when (failure is DllNotFoundException or NotSupportedException or TypeInitializationException)
        {
            ReportProblem(title, $"No window can be opened: {(failure.InnerException ?? failure).Message}");
        }
        return null;
    }

    /// <summary>Receives the window library's warnings while the window opens. If the graphics driver offers no OpenGL 3.3, the library would crash after its
    /// warning, so this ends the game.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void EndIfDriverIsTooOld(int level, sbyte* format, sbyte* values)
    {
        const string NoOpenGl = "Error: 65542 ", OldOpenGl = "Error: 65543 ";
        var warning = Logging.GetLogMessage((nint)format, (nint)values);
        if (!warning.Contains(NoOpenGl) && !warning.Contains(OldOpenGl))
            return;
        ReportProblem(openingTitle, "No window can be opened: the graphics driver offers no OpenGL 3.3. A newer one may help.");
        Environment.Exit(1);
    }

    /// <summary>Logs a problem and shows it in a message box, because a player who has started the game with a double click sees no log.</summary>
    static void ReportProblem(string title, string problem)
    {
        Log.Error(problem);
        SystemErrorMessages.ShowError(title, problem);
    }

    /// <summary>Returns the factor that adapts the size of a new window to the screen's size and to its number of pixels per inch.</summary>
    public static float GetWindowScale(Vector2 windowSize, Vector2 screenSize, float pixelDensity, bool keepsSize)
    {
        var screenRatio = screenSize / windowSize;
        var wanted = keepsSize ? pixelDensity : MathF.Max(pixelDensity, ScreenFraction * MathF.Min(screenRatio.X, screenRatio.Y));
        // leaves space for the window's title bar and borders
        return MathF.Min(wanted, MathF.Min(0.95f * screenRatio.X, 0.85f * screenRatio.Y));
    }

    static void FitToScreen(int width, int height, bool keepsSize)
    {
        var density = OperatingSystem.IsMacOS() ? 1 : Math.Max(1, Raylib.GetWindowScaleDPI().X);
        var screen = Raylib.GetCurrentMonitor();
        var (screenWidth, screenHeight) = (Raylib.GetMonitorWidth(screen), Raylib.GetMonitorHeight(screen));
        var scale = GetWindowScale(new(width, height), new(screenWidth, screenHeight), density, keepsSize);
        // On Linux, a screen that isn't higher than the window is usually a virtual one. The window may then fill it completely.
        if (scale == 1 || scale < 1 && OperatingSystem.IsLinux() && screenHeight <= height)
            return;
        var (wide, high) = ((int)(width * scale), (int)(height * scale));
        Raylib.SetWindowSize(wide, high);
        // with several screens, this one can begin anywhere on the desktop
        var corner = Raylib.GetMonitorPosition(screen);
        Raylib.SetWindowPosition((int)corner.X + (screenWidth - wide) / 2, (int)corner.Y + (screenHeight - high) / 2);
    }

    /// <summary>Sets the icon that the desktop shows for the window.</summary>
    public void SetIcon(Picture picture)
    {
        var pixels = picture.ToStraightAlpha();
        fixed (byte* first = pixels)
            Raylib.SetWindowIcon(
                new Raylib_cs.Image { Data = first, Width = picture.Width, Height = picture.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 });
    }

    /// <summary>The name of the graphics card, as its driver reports it.</summary>
    public string GraphicsCardName { get; }

    /// <summary>True if there is no graphics card, so that the processor draws.</summary>
    public bool IsSoftwareRendered { get; }

    static bool IsSoftwareRenderer(string renderer) => renderer.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase)
        || renderer.Contains("softpipe", StringComparison.OrdinalIgnoreCase)
        || renderer.Contains("SwiftShader", StringComparison.OrdinalIgnoreCase);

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

    // null if the processor draws, because its other work would change the measured time
    public double? GpuMilliseconds => IsSoftwareRendered ? null : timer.Milliseconds;

    public int Width => Math.Max(1, Raylib.GetRenderWidth());
    public int Height => Math.Max(1, Raylib.GetRenderHeight());
    public bool HasFocus => Raylib.IsWindowFocused() && !IsMinimised;
    public bool IsMinimised => Raylib.IsWindowMinimized();
    public bool IsClosing => input.IsClosing;

    public bool IsFullScreen
    {
        get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set
        {
            if (value == IsFullScreen)
                return;
            if (value)
                wasMaximised = TryLeaveMaximisedState();
            Raylib.ToggleBorderlessWindowed();
            if (!value && wasMaximised)
                Raylib.MaximizeWindow();
        }
    }

    /// <summary>On Linux, restores the size of a maximised window, because desktops don't let a maximised window cover the taskbar. Returns true if the
    /// window was maximised.</summary>
    bool TryLeaveMaximisedState()
    {
        if (!OperatingSystem.IsLinux() || !Raylib.IsWindowMaximized())
            return false;
        var (width, height) = (Width, Height);
        Raylib.RestoreWindow();
        // waits at most half a second until the window has its former size, because the window library remembers the size for the end of the full screen
        for (var wait = 0; wait < 50 && (Width, Height) == (width, height); wait++)
        {
            Thread.Sleep(10);
            input.PollEvents(Height);
        }
        return true;
    }

    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    public string Title
    {
        get;
        set => Raylib.SetWindowTitle(field = value);
    }

    public bool TryTakeInput(out InputEvent next) => input.TryTakeEvent(out next);

    public void BeginFrame()
    {
        timer.Begin();
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        Gl.Viewport(0, 0, Width, Height);
        Gl.Disable(Gl.ScissorTest);
        Gl.ClearColour(BackgroundColour.R, BackgroundColour.G, BackgroundColour.B, 1);
        Gl.Clear(Gl.ColourBit | Gl.DepthBit);
    }

    /// <summary>Shows the frame and waits until the next one is due. Checks the mouse while waiting, because a click can be shorter than a frame.</summary>
    public void EndFrame()
    {
        quads.Flush(Width, Height);
        timer.End();
        if (IsSoftwareRendered)
            WaitForDrawing();
        // doesn't show the frame while the window is minimised, because on some systems the program would wait until the window is restored
        if (!IsMinimised)
            Raylib.SwapScreenBuffer();
        input.PollEvents(Height);
        nextFrameTicks = Math.Max(nextFrameTicks + frameTicks, Stopwatch.GetTimestamp() - frameTicks);
        // a slow machine has no time left here, and would otherwise need several frames to detect a short click
        while (Stopwatch.GetTimestamp() < nextFrameTicks || input.HasUndecidedClick)
        {
            // sleeps longer while the window is minimised, because a minimised window gets no clicks
            Thread.Sleep(IsMinimised ? 100 : 1);
            input.PollEvents(Height);
        }
    }

    /// <summary>Waits until everything is drawn, and processes input meanwhile.</summary>
    void WaitForDrawing()
    {
        var drawn = Gl.FenceSync(Gl.GpuCommandsComplete, 0);
        while (Gl.ClientWaitSync(drawn, 1, 2_000_000) == Gl.TimeoutExpired)
            input.PollEvents(Height);
        Gl.DeleteSync(drawn);
    }

    public ITexture CreateTexture(int width, int height) => new GlTexture(width, height);

    public void Draw(in TexturedQuad quad) => quads.Add(quad, Width, Height);

    public void SetClip(Box2? area)
    {
        quads.Flush(Width, Height);
        if (area is not { } seen)
        {
            Gl.Disable(Gl.ScissorTest);
            return;
        }
        var (left, bottom) = ((int)MathF.Round(seen.Min.X), (int)MathF.Round(seen.Min.Y));
        Gl.Enable(Gl.ScissorTest);
        Gl.Scissor(left, bottom, Math.Max(0, (int)MathF.Round(seen.Max.X) - left), Math.Max(0, (int)MathF.Round(seen.Max.Y) - bottom));
    }

    public void Draw(RenderScene renderScene, in CameraView view, ITexture? target = null, int layerMask = -1, bool isOverlay = false)
    {
        quads.Flush(Width, Height);
        if (target is GlTexture { TextureId: not 0 } texture)
            sceneRenderer.Draw(renderScene, view, Quality, texture.FramebufferId, texture.Width, texture.Height, layerMask);
        else if (target is null)
            sceneRenderer.Draw(renderScene, view, Quality, 0, Width, Height, layerMask, isOverlay);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        Gl.Viewport(0, 0, Width, Height);
    }

    public Picture CaptureScreenshot()
    {
        quads.Flush(Width, Height);
        var (width, height) = (Width, Height);
        var flipped = new Picture(width, height);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        fixed (byte* pixels = flipped.Pixels)
            Gl.ReadPixels(0, 0, width, height, Gl.Rgba, Gl.UnsignedByte, pixels);
        var picture = new Picture(width, height);
        for (var row = 0; row < height; row++)
            flipped.Pixels.AsSpan(row * width * 4, width * 4).CopyTo(picture.Pixels.AsSpan((height - 1 - row) * width * 4));
        for (var alpha = 3; alpha < picture.Pixels.Length; alpha += 4)
            picture.Pixels[alpha] = 255;
        return picture;
    }

    public void Dispose()
    {
        input.ShutDown();
        Raylib.CloseWindow();
    }
}
