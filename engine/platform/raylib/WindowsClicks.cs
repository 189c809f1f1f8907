using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Windows tells this thread of each press and release, also of those by a finger: they come at once, when it leaves the screen.</summary>
sealed unsafe partial class WindowsClicks : MissedClicks
{
    const int TakenMessages = 3, IsRemoved = 1;
    const uint FirstPress = 0x201, LastRelease = 0x208;

    [StructLayout(LayoutKind.Sequential)]
    struct Message
    {
        public nint Window;
        public uint Kind;
    }

    // left, right, middle
    static readonly bool[] isDown = new bool[3];
    static readonly int[] ended = new int[3];

    [LibraryImport("user32.dll")]
    private static partial nint SetWindowsHookExW(int kind, delegate* unmanaged<int, nint, Message*, nint> hear, nint library, uint thread);

    [LibraryImport("user32.dll")]
    private static partial int UnhookWindowsHookEx(nint hook);

    [LibraryImport("user32.dll")]
    private static partial nint CallNextHookEx(nint hook, int code, nint isRemoved, Message* message);

    [LibraryImport("kernel32.dll")]
    private static partial uint GetCurrentThreadId();

    readonly nint hook = SetWindowsHookExW(TakenMessages, &Hear, 0, GetCurrentThreadId());

    // libraries still take messages while the program ends, when nothing can be called here any more
    public override void End() => _ = UnhookWindowsHookEx(hook);

    [UnmanagedCallersOnly]
    static nint Hear(int code, nint isRemoved, Message* message)
    {
        // for each button: pressed, released, pressed twice
        if (code >= 0 && isRemoved == IsRemoved && message->Kind is >= FirstPress and <= LastRelease)
        {
            var (button, change) = Math.DivRem((int)(message->Kind - FirstPress), 3);
            if (change == 1 && isDown[button])
                ended[button]++;
            isDown[button] = change != 1;
        }
        return CallNextHookEx(0, code, isRemoved, message);
    }

    public override void Poll() => ended.CopyTo(heard, 0);
}
