using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>The Mac counts the releases of each button.</summary>
sealed partial class MacClicks : MissedClicks
{
    const int ThisSession = 0;

    // left, right, other
    static readonly int[] releases = [2, 4, 26];

    readonly uint[] counted = [.. releases.Select(static kind => Count(kind))];

    static uint Count(int kind) => CGEventSourceCounterForEventType(ThisSession, kind);

    [LibraryImport("/System/Library/Frameworks/ApplicationServices.framework/ApplicationServices")]
    private static partial uint CGEventSourceCounterForEventType(int state, int kind);

    public override void Poll()
    {
        for (var button = 0; button < releases.Length; button++)
        {
            var now = Count(releases[button]);
            heard[button] += (int)(now - counted[button]);
            counted[button] = now;
        }
    }
}
