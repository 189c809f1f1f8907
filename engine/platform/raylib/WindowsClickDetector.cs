using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Detects missed clicks on Windows. It counts the mouse messages that the window's thread receives. A tap with a finger sends press and release at
/// the same moment, so the window library misses it.</summary>
sealed unsafe partial class WindowsClickDetector : MissedClickDetector
{
    // WH_GETMESSAGE and PM_REMOVE of the Windows API
    const int MessageHook = 3, MessageIsRemoved = 1;

    // WM_LBUTTONDOWN to WM_MBUTTONUP: three messages for each button (pressed, released, double-clicked)
    const uint FirstPress = 0x201, LastRelease = 0x208;

    // true while the left, the right or the middle button is pressed
    static readonly bool[] isDown = new bool[3];

    // the number of finished clicks of the left, the right and the middle button
    static readonly int[] finishedClicks = new int[3];

    [LibraryImport("user32.dll")]
    private static partial nint SetWindowsHookExW(int kind, delegate* unmanaged<int, nint, WindowsMessage*, nint> callback, nint library, uint thread);

    [LibraryImport("user32.dll")]
    private static partial int UnhookWindowsHookEx(nint hook);

    [LibraryImport("user32.dll")]
    private static partial nint CallNextHookEx(nint hook, int code, nint isRemoved, WindowsMessage* message);

    [LibraryImport("kernel32.dll")]
    private static partial uint GetCurrentThreadId();

    readonly nint hook = SetWindowsHookExW(MessageHook, &OnMessage, 0, GetCurrentThreadId());

    // removes the hook, because Windows would still call it while the program exits, when .NET code can't run any more
    public override void ShutDown() => _ = UnhookWindowsHookEx(hook);

    [UnmanagedCallersOnly]
    static nint OnMessage(int code, nint isRemoved, WindowsMessage* message)
    {
        if (code >= 0 && isRemoved == MessageIsRemoved && message->MessageId is >= FirstPress and <= LastRelease)
        {
            var (button, change) = Math.DivRem((int)(message->MessageId - FirstPress), 3);
            if (change == 1 && isDown[button])
                finishedClicks[button]++;
            isDown[button] = change != 1;
        }
        return CallNextHookEx(0, code, isRemoved, message);
    }

    public override void UpdateClickCounts() => finishedClicks.CopyTo(clickCounts, 0);

    [StructLayout(LayoutKind.Sequential)]
    struct WindowsMessage
    {
        public nint WindowHandle;
        public uint MessageId;
    }
}
