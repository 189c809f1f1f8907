using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Counts the mouse clicks that the X server reports on Linux, to detect those that the window library misses. Each notch of the mouse wheel is
/// reported as a click, too.</summary>
sealed unsafe class X11ClickDetector : MissedClickDetector
{
    const int GenericEvent = 35, RawButtonPress = 15, RawButtonRelease = 16, AllMasterDevices = 1;

    readonly nint display;
    readonly int extension;
    readonly delegate* unmanaged<nint, int> countPendingEvents;
    readonly delegate* unmanaged<nint, void*, int> takeEvent;
    readonly delegate* unmanaged<nint, X11EventCookie*, int> getData;
    readonly delegate* unmanaged<nint, X11EventCookie*, void> freeData;

    X11ClickDetector(nint x11, nint input, nint display)
    {
        this.display = display;
        countPendingEvents = (delegate* unmanaged<nint, int>)NativeLibrary.GetExport(x11, "XPending");
        takeEvent = (delegate* unmanaged<nint, void*, int>)NativeLibrary.GetExport(x11, "XNextEvent");
        getData = (delegate* unmanaged<nint, X11EventCookie*, int>)NativeLibrary.GetExport(x11, "XGetEventData");
        freeData = (delegate* unmanaged<nint, X11EventCookie*, void>)NativeLibrary.GetExport(x11, "XFreeEventData");
        var findExtension = (delegate* unmanaged<nint, byte*, int*, int*, int*, int>)NativeLibrary.GetExport(x11, "XQueryExtension");
        int code, firstEvent, firstError;
        fixed (byte* name = "XInputExtension\0"u8)
            extension = findExtension(display, name, &code, &firstEvent, &firstError) != 0 ? code : -1;
        if (extension < 0)
            return;
        int major = 2, minor = 1;
        ((delegate* unmanaged<nint, int*, int*, int>)NativeLibrary.GetExport(input, "XIQueryVersion"))(display, &major, &minor);
        var bits = stackalloc byte[] { 0, 1 << (RawButtonPress - 8), 1 << (RawButtonRelease - 16) };
        var mask = new X11EventMask { DeviceId = AllMasterDevices, MaskByteCount = 3, MaskBytes = bits };
        var root = ((delegate* unmanaged<nint, nuint>)NativeLibrary.GetExport(x11, "XDefaultRootWindow"))(display);
        ((delegate* unmanaged<nint, nuint, X11EventMask*, int, int>)NativeLibrary.GetExport(input, "XISelectEvents"))(display, root, &mask, 1);
        ((delegate* unmanaged<nint, int>)NativeLibrary.GetExport(x11, "XFlush"))(display);
    }

    /// <summary>Connects to the X server. Returns null if there is none.</summary>
    public static new X11ClickDetector? TryCreate()
    {
        if (!NativeLibrary.TryLoad("libX11.so.6", out var x11) || !NativeLibrary.TryLoad("libXi.so.6", out var input))
            return null;
        var display = ((delegate* unmanaged<nint, nint>)NativeLibrary.GetExport(x11, "XOpenDisplay"))(0);
        return display == 0 ? null : new X11ClickDetector(x11, input, display);
    }

    public override void UpdateClickCounts()
    {
        var room = stackalloc long[24];
        var cookie = (X11EventCookie*)room;
        while (extension >= 0 && countPendingEvents(display) > 0)
        {
            takeEvent(display, room);
            if (cookie->EventType != GenericEvent || cookie->ExtensionId != extension || getData(display, cookie) == 0)
                continue;
            var button = ((X11RawInputEvent*)cookie->Data)->Button switch { 1 => 0, 3 => 1, 2 => 2, 4 => WheelUpButton, 5 => WheelDownButton, _ => -1 };
            if (button >= 0 && cookie->ExtensionEventType == RawButtonRelease)
                clickCounts[button]++;
            freeData(display, cookie);
        }
    }

    [StructLayout(LayoutKind.Sequential)]
    struct X11EventCookie
    {
        public int EventType;
        public nuint SerialNumber;
        public int WasSentByProgram;
        public nint DisplayHandle;
        public int ExtensionId, ExtensionEventType;
        public uint Id;
        public nint Data;
    }

    [StructLayout(LayoutKind.Sequential)]
    struct X11RawInputEvent
    {
        public int EventType;
        public nuint SerialNumber;
        public int WasSentByProgram;
        public nint DisplayHandle;
        public int ExtensionId, ExtensionEventType;
        public nuint Time;
        public int Device, Source, Button;
    }

    [StructLayout(LayoutKind.Sequential)]
    struct X11EventMask
    {
        public int DeviceId, MaskByteCount;
        public byte* MaskBytes;
    }
}
