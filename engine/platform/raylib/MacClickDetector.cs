using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Counts the mouse clicks that macOS reports, to detect those that the window library misses.</summary>
sealed partial class MacClickDetector : MissedClickDetector
{
    const int CurrentSession = 0;

    // the event types of macOS for the release of the left, the right and any other mouse button
    static readonly int[] releaseEventTypes = [2, 4, 26];

    readonly uint[] lastCounts = [.. releaseEventTypes.Select(static kind => GetEventCount(kind))];

    static uint GetEventCount(int kind) => CGEventSourceCounterForEventType(CurrentSession, kind);

    [LibraryImport("/System/Library/Frameworks/ApplicationServices.framework/ApplicationServices")]
    private static partial uint CGEventSourceCounterForEventType(int state, int kind);

    public override void UpdateClickCounts()
    {
        for (var button = 0; button < releaseEventTypes.Length; button++)
        {
            var now = GetEventCount(releaseEventTypes[button]);
            clickCounts[button] += (int)(now - lastCounts[button]);
            lastCounts[button] = now;
        }
    }
}
