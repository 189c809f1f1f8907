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
                ? "the program Xwayland isn't installed or isn't running" : "there is no screen (DISPLAY names none that answers)";
        int first, second;
        var draws = ((delegate* unmanaged<nint, int*, int*, int>)NativeLibrary.GetExport(gl, "glXQueryExtension"))(display, &first, &second);
        connection = (x11, display);
        return draws == 0 ? "the screen offers no OpenGL" : null;
    }

    /// <summary>Closes the connection to the X server that <see cref="FindProblem"/> has opened. Call this after the window has opened.</summary>
    public static void Disconnect()
    {
        if (connection.Display != 0)
            ((delegate* unmanaged<nint, int>)NativeLibrary.GetExport(connection.X11, "XCloseDisplay"))(connection.Display);
        connection = default;
    }
}
