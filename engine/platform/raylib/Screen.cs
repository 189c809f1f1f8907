using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Asks the machine whether a window can open at all: the window library does not survive finding out.</summary>
static unsafe class Screen
{
    /// <summary>Why no window can open, or null.</summary>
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
        ((delegate* unmanaged<nint, int>)NativeLibrary.GetExport(x11, "XCloseDisplay"))(display);
        return draws == 0 ? "the screen offers no OpenGL" : null;
    }
}
