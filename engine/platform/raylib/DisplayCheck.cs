using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Checks whether a window can open. The window library can't check it, because it crashes if there is no screen.</summary>
static unsafe class DisplayCheck
{
    // The connection to the screen. It stays open until the window has its own, because some X servers restart when the last connection is closed.
    static (nint X11, nint Display) connection;

    /// <summary>Returns the reason why no window can open, or null if one can. On Linux, this opens a connection to the X server, which
    /// <see cref="Disconnect"/> closes.</summary>
    public static string? FindProblem()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        if (!NativeLibrary.TryLoad("libX11.so.6", out var x11))
            return "the library libX11 is missing";
        if (!NativeLibrary.TryLoad("libGL.so.1", out var gl))
            return "the library libGL is missing";
        var display = ((delegate* unmanaged<nint, nint>)NativeLibrary.GetExport(x11, "XOpenDisplay"))(0);
        if (display == 0)
            return string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"))
                && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is { Length: > 0 }
                ? "the program Xwayland is missing" : "there is no screen (DISPLAY names none that answers)";
        int first, second;
        var draws = ((delegate* unmanaged<nint, int*, int*, int>)NativeLibrary.GetExport(gl, "glXQueryExtension"))(display, &first, &second);
        connection = (x11, display);
        return draws == 0 ? "the screen offers no OpenGL"
            : IsDriverTooOld(x11, gl, display) ? "the graphics driver offers no OpenGL 3.3. A newer one may help" : null;
    }

    /// <summary>Returns true if the graphics driver offers no OpenGL 3.3. Only Mesa's drivers can be asked before there is a window; for others, this returns
    /// false.</summary>
    static bool IsDriverTooOld(nint x11, nint gl, nint display)
    {
        const int CoreProfileVersion = 0x818A;
        var screen = ((delegate* unmanaged<nint, int>)NativeLibrary.GetExport(x11, "XDefaultScreen"))(display);
        // loads the driver; the function below does nothing until then
        ((delegate* unmanaged<nint, int, nint>)NativeLibrary.GetExport(gl, "glXQueryExtensionsString"))(display, screen);
        var findFunction = (delegate* unmanaged<byte*, nint>)NativeLibrary.GetExport(gl, "glXGetProcAddressARB");
        delegate* unmanaged<nint, int, int, int, uint*, int> query;
        fixed (byte* name = "glXQueryRendererIntegerMESA"u8)
            query = (delegate* unmanaged<nint, int, int, int, uint*, int>)findFunction(name);
        var version = stackalloc uint[2];
        return query is not null && query(display, screen, 0, CoreProfileVersion, version) != 0 && (version[0], version[1]).CompareTo((3, 3)) < 0;
    }

    /// <summary>Closes the connection to the X server that <see cref="FindProblem"/> has opened. Call this after the window has opened.</summary>
    public static void Disconnect()
    {
        if (connection.Display != 0)
            ((delegate* unmanaged<nint, int>)NativeLibrary.GetExport(connection.X11, "XCloseDisplay"))(connection.Display);
        connection = default;
    }
}
