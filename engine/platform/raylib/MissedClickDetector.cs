namespace Engine.Platform;

/// <summary>Detects clicks that the window library misses. The library checks the mouse only now and then, so a short click can begin and end between
/// two checks. The operating system counts every click.</summary>
abstract class MissedClickDetector
{
    public const int WheelUpButton = 3, WheelDownButton = 4;

    // The window library may report a click this many checks of the mouse later than the operating system. After that, the click counts as missed.
    const int MaxChecksLate = 3;

    // for each mouse button, the number of clicks that the operating system has reported
    protected readonly int[] clickCounts = new int[5];

    // for each button, the number of clicks that the game has received
    readonly int[] receivedClicks = new int[5];

    // for each button, how late the window library is with reporting a click, in checks of the mouse
    readonly int[] checksWaited = new int[5];
    readonly Vector2[] clickPositions = new Vector2[5];

    /// <summary>Returns a detector for this operating system, or null if the system doesn't count clicks.</summary>
    public static MissedClickDetector? TryCreate() =>
        OperatingSystem.IsLinux() ? X11ClickDetector.TryCreate() : OperatingSystem.IsWindows() ? new WindowsClickDetector()
        : OperatingSystem.IsMacOS() ? new MacClickDetector() : null;

    /// <summary>True if the next checks of the mouse will show whether the window library has missed a click. Notches of the wheel don't count.</summary>
    public bool HasUndecidedClick => checksWaited.AsSpan(0, WheelUpButton).ContainsAnyExcept(0);

    /// <summary>Updates <see cref="clickCounts"/>. Call it each time the window library has checked the mouse.</summary>
    public abstract void UpdateClickCounts();

    /// <summary>Stops the detector. Call this before the window closes.</summary>
    public virtual void ShutDown() { }

    /// <summary>Returns the position of a click that the window library has missed, or null. Call this for each button after each check of the mouse.</summary>
    /// <param name="wasPressReported">True if the window library has reported a press of this button in its latest check of the mouse.</param>
    /// <param name="windowReceivesClicks">True if clicks go to the game's window now.</param>
    public Vector2? FindMissedClick(int button, bool wasPressReported, bool windowReceivesClicks, Vector2 pointerPosition)
    {
        if (wasPressReported)
            receivedClicks[button]++;
        if (!windowReceivesClicks)
            receivedClicks[button] = Math.Max(receivedClicks[button], clickCounts[button]);
        if (clickCounts[button] <= receivedClicks[button])
        {
            checksWaited[button] = 0;
            return null;
        }
        if (checksWaited[button]++ == 0)
            clickPositions[button] = pointerPosition;
        if (checksWaited[button] <= MaxChecksLate)
            return null;
        checksWaited[button] = 0;
        receivedClicks[button]++;
        return clickPositions[button];
    }
}
