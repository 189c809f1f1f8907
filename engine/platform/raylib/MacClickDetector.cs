using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Detects missed clicks on macOS. The system counts how often each mouse button was released.</summary>
sealed partial class MacClickDetector : MissedClickDetector
{
    const int ThisSession = 0;

    // the event types of macOS for the release of the left, the right and any other mouse button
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
            clickCounts[button] += (int)(now - counted[button]);
            counted[button] = now;
        }
    }
}
