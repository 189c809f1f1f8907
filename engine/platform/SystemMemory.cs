using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>How the libraries outside of .NET take memory from the system. Linux's own way leaves large holes behind whatever is large and goes soon, as textures do.</summary>
static unsafe class SystemMemory
{
    const int TrimThreshold = -1, MapThreshold = -3, MostArenas = -8;
    const int Kilobyte = 1 << 10;

    /// <summary>To be called before other threads take any.</summary>
    public static void Tune()
    {
        var setOption = (delegate* unmanaged<int, int, int>)Find("mallopt");
        if (setOption is null)
            return;
        // else each thread would keep holes of its own
        setOption(MostArenas, 2);
        // a texture is mapped by itself, and gone when it is deleted
        setOption(MapThreshold, 128 * Kilobyte);
        // A driver that draws in software takes and frees many megabytes for each picture, in smaller pieces. Handing them back to the system and getting them anew
        // took longer than the picture itself
        setOption(TrimThreshold, 256 * Kilobyte * Kilobyte);
    }

    /// <summary>Hands back what nothing needs any more.</summary>
    public static void Trim()
    {
        var trim = (delegate* unmanaged<nint, int>)Find("malloc_trim");
        if (trim is not null)
            trim(0);
    }

    /// <summary>Null where the system has another library.</summary>
    static nint Find(string name) =>
        OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libc.so.6", out var library) && NativeLibrary.TryGetExport(library, name, out var found) ? found : 0;
}
