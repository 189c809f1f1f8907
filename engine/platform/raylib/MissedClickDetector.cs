namespace Engine.Platform;

/// <summary>Detection of clicks that the window library misses, because they begin and end between two checks of the mouse, as on a busy machine or with a
/// touchpad. The operating system counts every click.</summary>
abstract class MissedClickDetector
{
    public const int WheelUp = 3, WheelDown = 4;

    // checks for which a click may be late before it counts as missed
    const int MaxChecksLate = 3;

    // for each button: clicks that the system has counted, clicks that the game knows of, and checks for which a missing one has waited
    protected readonly int[] clickCounts = new int[5];
    readonly int[] reported = new int[5], checksWaited = new int[5];
    readonly Vector2[] places = new Vector2[5];

    /// <summary>Returns the class for this operating system, or null if that doesn't count clicks.</summary>
    public static MissedClickDetector? TryListen() =>
        OperatingSystem.IsLinux() ? X11ClickDetector.TryListen() : OperatingSystem.IsWindows() ? new WindowsClickDetector()
        : OperatingSystem.IsMacOS() ? new MacClickDetector() : null;

    /// <summary>Updates the numbers of clicks in <see cref="clickCounts"/>. Call it once for each check by the window library.</summary>
    public abstract void Poll();

    /// <summary>Stops counting clicks. Call it before the window closes.</summary>
    public virtual void End() { }

    /// <summary>Returns the position of a click that the window library has missed, or null.</summary>
    /// <param name="wasPressed">Whether the window library has reported a press of this button in this check.</param>
    /// <param name="isOurs">Whether clicks go to this window now.</param>
    public Vector2? FindMissed(int button, bool wasPressed, bool isOurs, Vector2 pointer)
    {
        if (wasPressed)
            reported[button]++;
        if (!isOurs)
            reported[button] = Math.Max(reported[button], clickCounts[button]);
        if (clickCounts[button] <= reported[button])
        {
            checksWaited[button] = 0;
            return null;
        }
        if (checksWaited[button]++ == 0)
            places[button] = pointer;
        if (checksWaited[button] <= MaxChecksLate)
            return null;
        checksWaited[button] = 0;
        reported[button]++;
        return places[button];
    }
}
