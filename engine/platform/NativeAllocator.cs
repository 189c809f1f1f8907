using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Settings of the memory allocator that native libraries use on Linux. Without them, large objects that are soon deleted, such as textures,
/// leave big unused gaps in memory.</summary>
static unsafe class NativeAllocator
{
    const int TrimThreshold = -1, MapThreshold = -3, MaxArenas = -8;
    const int Kilobyte = 1 << 10;

    /// <summary>Applies the settings to the memory allocator. Call this before other threads allocate memory.</summary>
    public static void ApplySettings()
    {
        var setOption = (delegate* unmanaged<int, int, int>)FindFunction("mallopt");
        if (setOption is null)
            return;

        // All threads share two heaps. By default, each thread gets its own heap, and every heap has unused gaps.
        setOption(MaxArenas, 2);

        // large blocks such as textures are allocated separately, so that deleting them frees their memory at once
        setOption(MapThreshold, 128 * Kilobyte);

        // Keeps up to 256 megabytes of freed memory instead of returning it to the system. A graphics driver that draws on the processor frees many megabytes
        // in each frame, and returning them would take longer than the drawing.
        setOption(TrimThreshold, 256 * Kilobyte * Kilobyte);
    }

    /// <summary>Returns unused memory to the operating system.</summary>
    public static void ReleaseUnusedMemory()
    {
        var trim = (delegate* unmanaged<nint, int>)FindFunction("malloc_trim");
        if (trim is not null)
            trim(0);
    }

    /// <summary>Returns the address of a function in Linux's C library, or 0 if there is none.</summary>
    static nint FindFunction(string name)
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library))
            return 0;
        return NativeLibrary.TryGetExport(library, name, out var address) ? address : 0;
    }
}
