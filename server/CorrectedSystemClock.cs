using System.Diagnostics;

namespace Vantor.Server;

/// <summary>The system clock, corrected when it is obviously wrong. If the system clock shows a date before 2026, for example after a flat battery, this clock
/// continues from the last plausible time instead.</summary>
sealed class CorrectedSystemClock(TimeProvider systemClock, DateTime? lastSaveTime) : TimeProvider
{
    static readonly DateTime earliestPlausibleTime = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>The time when the machine was switched on, in ticks. At first, it is an estimate, which assumes that no time has passed since the last
    /// save.</summary>
    long bootTicks = (lastSaveTime ?? earliestPlausibleTime).Ticks - TicksSinceBoot;

    static long TicksSinceBoot => Stopwatch.GetElapsedTime(0).Ticks;

    public override DateTimeOffset GetUtcNow()
    {
        var now = systemClock.GetUtcNow();
        if (now < earliestPlausibleTime)
            return new(Volatile.Read(ref bootTicks) + TicksSinceBoot, TimeSpan.Zero);

        Volatile.Write(ref bootTicks, now.UtcTicks - TicksSinceBoot);
        return now;
    }
}
