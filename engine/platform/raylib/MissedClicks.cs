namespace Engine.Platform;

/// <summary>Clicks that the window library misses because they begin and end between two of its looks at the mouse, as on a busy
/// machine or from a touchpad. The system tells of each to this second listener, too.</summary>
abstract class MissedClicks
{
    public const int WheelUp = 3, WheelDown = 4;

    // looks that the window library gets to report a click itself
    const int Patience = 3;

    // for each button: clicks heard to their end, clicks that have been reported, and looks for which one of them has waited
    protected readonly int[] heard = new int[5];
    readonly int[] reported = new int[5], waits = new int[5];
    readonly Vector2[] places = new Vector2[5];

    /// <summary>Null where the system can't tell.</summary>
    public static MissedClicks? TryListen() =>
        OperatingSystem.IsLinux() ? X11Clicks.TryListen() : OperatingSystem.IsWindows() ? new WindowsClicks() : OperatingSystem.IsMacOS() ? new MacClicks() : null;

    /// <summary>Hears what happened; call it once for each look of the window library.</summary>
    public abstract void Poll();

    /// <summary>Hears no more.</summary>
    public virtual void End() { }

    /// <summary>Where a whole click was that the window library has missed, given what it says of a button in this look; null when it has missed none.</summary>
    /// <param name="isOurs">Whether clicks go to this window now.</param>
    public Vector2? FindMissed(int button, bool wasPressed, bool isOurs, Vector2 pointer)
    {
        if (wasPressed)
            reported[button]++;
        if (!isOurs)
            reported[button] = Math.Max(reported[button], heard[button]);
        if (heard[button] <= reported[button])
        {
            waits[button] = 0;
            return null;
        }
        if (waits[button]++ == 0)
            places[button] = pointer;
        if (waits[button] <= Patience)
            return null;
        waits[button] = 0;
        reported[button]++;
        return places[button];
    }
}
