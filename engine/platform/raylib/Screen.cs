using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Asks the machine whether a window can open at all: the window library does not survive finding out.</summary>
static unsafe class Screen
{
    // some screens start anew when nobody is connected any more, and then answer nobody for a moment
    static (nint X11, nint Display) connection;

    /// <summary>Why no window can open, or null. Until <see cref="LetGo"/> it stays connected to the screen.</summary>
    public static string? FindFault()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        if (!NativeLibrary.TryLoad("libX11.so.6", out var x11))
            return "the library libX11 is missing";
        if (!NativeLibrary.TryLoad("libGL.so.1", out var gl))
            return "the library libGL is missing";
        var display = ((delegate* unmanaged<nint, nint>)NativeLibrary.GetExport(x11, "XOpenDisplay"))(0);
        if (display == 0)
            return "there is no screen (DISPLAY names none that answers)";
        int first, second;
        var draws = ((delegate* unmanaged<nint, int*, int*, int>)NativeLibrary.GetExport(gl, "glXQueryExtension"))(display, &first, &second);
        connection = (x11, display);
        return draws == 0 ? "the screen offers no OpenGL" : null;
    }

    /// <summary>Ends the connection of the question, once the window has its own.</summary>
    public static void LetGo()
    {
        if (connection.Display != 0)
            ((delegate* unmanaged<nint, int>)NativeLibrary.GetExport(connection.X11, "XCloseDisplay"))(connection.Display);
        connection = default;
    }
}
