using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Windows says of each button whether it was pressed since it was last asked.</summary>
sealed partial class WindowsClicks : MissedClicks
{
    // left, right, middle
    static readonly int[] buttons = [1, 2, 4];

    [LibraryImport("user32.dll")]
    private static partial short GetAsyncKeyState(int key);

    public override void Poll()
    {
        for (var button = 0; button < buttons.Length; button++)
            heard[button] += GetAsyncKeyState(buttons[button]) & 1;
    }
}
